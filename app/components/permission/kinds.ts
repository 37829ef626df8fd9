import type { ArtName } from '@/components/art/Art.vue'

/** What the rooms may ask the phone for. Pages open an explainer with the place in this list. */
interface PermissionKind {
  name: string
  art: ArtName
  /** Said while the system asks. */
  purpose: string
  /** Said when the answer was no. */
  way: string
}

const camera = '在使用时，可以进行拍照发送照片、拍照上传头像等功能。为保证功能正常使用，需要使用相机权限。'
const files = '在使用时会读取或写入图片到存储空间用于头像设置、发送图片等功能。为保证功能正常使用，需要使用手机存储权限。'

export const permissionKinds: PermissionKind[] = [
  {
    name: '麦克风权限',
    art: 'microphone',
    purpose: '游玩过程中需要请求麦克风权限，来进行发言和结束发言',
    way: '用于正常使用语音对话，发送语音等功能，请点击下方“去设置”按钮，进入应用设置开启权限。',
  },
  { name: '摄像头权限', art: 'camera', purpose: camera, way: camera },
  { name: '文件读取权限', art: 'phone', purpose: files, way: files },
  { name: '文件存储权限', art: 'phone', purpose: files, way: files },
  {
    name: '地理位置授权',
    art: 'house',
    purpose: '用于在个人资料，房间个人展示和附近交友展示位置或计算距离，不授权该权限不影响APP正常使用',
    way: '获取地理位置后，将为您推荐附近玩家，以提供更好的社交体验。为保证功能正常使用，需要地理位置授权。',
  },
]

import { UploadFailed } from '@/api/uploads'
import { toast } from '@/components/kit/toast'

/** Tells the player why their picture can't be used: in the words of the service, or because the phone can't read it. */
export const tellPictureTrouble = (error?: unknown) => toast(error instanceof UploadFailed ? error.message : '图片无法读取，请换一张')

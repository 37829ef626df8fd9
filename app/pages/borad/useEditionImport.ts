import { watch } from 'vue'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import { busy } from '@/components/kit/dialogs'
import { toast, toastDone } from '@/components/kit/toast'
import { documents } from '@/platform/documents'
import { useActivity } from '@/store/activity'
import { useBoard } from '@/store/board'

/** So many milliseconds without a word of an import mean that it was lost on the way. */
const SILENCE = 60_000

async function readJson(): Promise<unknown> {
  const [file] = await documents.choose({ acceptType: '.json,application/json', filetypes: ['.json'] })
  const text = await busy('处理中', documents.read(file!)).catch(() => Promise.reject(new Error('文件读取失败')))
  try {
    return JSON.parse(text)
  } catch {
    throw new Error('JSON格式错误')
  }
}

/** Makes an edition of a JSON file. The service builds it and tells how far it is. */
export function useEditionImport(onDone: () => unknown) {
  const activity = useActivity()

  watch(
    () => activity.json_upload_percent,
    (percent, _before, onCleanup) => {
      if (!percent) return
      const timer = setTimeout(() => activity.set_json_upload_percent(0), SILENCE)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )

  return async function upload() {
    if (activity.json_upload_percent > 0) return toast('已存在上传中的剧本')
    const edition = await readJson().catch((reason: Error) => reason)
    if (edition instanceof Error) return toast(edition.message)
    activity.set_json_upload_percent(1)
    const reply = await API.myCommon.uploadEditionJson({ edition_json: JSON.stringify(edition) }).catch(() => undefined)
    // An edition that is still being built goes on telling how far it is.
    activity.set_json_upload_percent(0)
    if (!isDone(reply)) return toast(`上传失败${reply?.message ?? ''}`)
    toastDone('上传成功')
    void useBoard()
      .fetch_edition_list()
      .catch(() => {})
    await onDone()
  }
}

import { toast } from '@/components/kit/toast'
import { chooseFiles } from './chooseFiles'

interface DocumentWish {
  /** What the chooser offers, as a MIME type. */
  acceptType?: string
  /** Endings that are accepted, with or without their point. */
  filetypes?: string[]
  multiple?: boolean
}

interface ChosenDocument {
  /** Where its text can be read. */
  path: string
  name: string
  size: number
  type: string
}

/** Lets the player choose documents of the phone. Fails with words for the player when none was chosen, or a wrong one. */
interface Documents {
  choose(wish?: DocumentWish): Promise<ChosenDocument[]>
  read(document: ChosenDocument): Promise<string>
}

/** What phones that don't know a file's type make of its ending. */
const types: Record<string, string> = {
  json: 'application/json',
  pdf: 'application/pdf',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  txt: 'text/plain',
}
export const typeOf = (name: string) =>
  name.includes('.') ? (types[name.slice(name.lastIndexOf('.') + 1).toLowerCase()] ?? 'application/octet-stream') : 'unknown'

const common = ['.pdf', '.doc', '.docx', '.xls', '.xlsx', '.ppt', '.pptx', '.txt', '.json']
const ending = (type: string) => `.${type.replace(/^\./, '').toLowerCase()}`

/** Judged by the name that the player sees: an address inside the phone may have no ending at all. */
export const isAccepted = (name: string, filetypes: string[]) =>
  !filetypes.length ||
  filetypes.includes('*/*') ||
  (name.includes('.') && filetypes.some((type) => name.toLowerCase().slice(name.lastIndexOf('.')) === ending(type)))

/** "JSON", "PDF或JSON", "PDF、DOC或JSON" */
export function listed(filetypes: string[]) {
  const names = filetypes.map((type) => type.replace('.', '').toUpperCase())
  return [names.slice(0, -1).join('、'), names.at(-1)].filter(Boolean).join('或')
}

export const documents: Documents = {
  async choose({ acceptType = '*/*', filetypes = common, multiple = false } = {}) {
    const files = await chooseFiles({ accept: acceptType === '*/*' ? filetypes.map(ending).join() : acceptType, multiple })
    if (!files.length) throw new Error('未选择文件')
    if (!files.every(({ name }) => isAccepted(name, filetypes))) {
      const text = `请上传${listed(filetypes)}格式的文件`
      toast(text, 3000)
      throw new Error(text)
    }
    return files.map((file) => ({
      path: URL.createObjectURL(file),
      name: file.name,
      size: file.size,
      type: file.type || typeOf(file.name),
    }))
  },
  async read({ path }) {
    const text = await (await fetch(path)).text()
    URL.revokeObjectURL(path)
    return text
  },
}

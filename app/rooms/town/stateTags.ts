import type { Tag } from '@/rooms/frame/look'

/** What players may note about each other. A note is kept by its place in this list. */
const notes = [
  { name: '醉酒', color: '#f37bfb' },
  { name: '中毒', color: '#3ad533' },
  { name: '克星', color: '#9aa0b5' },
  { name: '善良', color: '#73b0ff' },
  { name: '失效', color: '#b8b8b8' },
  { name: '主人', color: '#b8d3ff' },
  { name: '守护', color: '#ffe70e' },
  { name: '邪恶', color: '#f99999' },
  { name: '恶魔', color: '#e86161' },
]
export const stateTags = notes.map((note): Tag => ({ ...note, isOwn: true }))

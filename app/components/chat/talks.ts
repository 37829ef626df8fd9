import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { storage } from '@/platform/storage'
import { useDialogue } from '@/store/dialogue'
import type { ChatMessage, Conversation } from '../../../protocol/records'
import type { SocketEvents } from '../../../protocol/socket'
import { merged } from './lines'

/** Private talks on this phone. Rows, bubbles and the badge all follow from one list, which changes here alone. */

/** Talks that have a page, by the other's public number, and the one that the player looks at. */
const open: number[] = []
let inSight: number | undefined

/** A talk has a page from now on. The answer ends that, and with its last page the messages go. */
export function openPage(other: number) {
  open.push(other)
  return () => {
    open.splice(open.indexOf(other), 1)
    if (!open.includes(other)) delete useDialogue().chatList[other]
  }
}

/** The newest message of each talk that came by itself: before it, none is missing since the connection stands. */
const heard = new Map<number, number>()
export const lastHeard = (other: number) => heard.get(other) ?? 0

/** What arrives in a talk that is looked at is read. */
const asSeen = (talk: Conversation): Conversation => (talk.receiver_id === inSight ? { ...talk, unread_num: 0 } : talk)

/** How often a push has changed the list: one that was asked for before that is old. */
let changes = 0

/** Loads the list. Answers whether it came; what was there stays otherwise. */
export async function refreshTalks(): Promise<boolean> {
  const before = changes
  const talks = dataOf(await API.chat.serveGetTalkList().catch(() => undefined))
  if (talks && before !== changes) return refreshTalks()
  if (talks) useDialogue().UPDATE_DIALOGUE(talks.map(asSeen))
  return Boolean(talks)
}

export function keepMessages(other: number, messages: readonly ChatMessage[]) {
  const { chatList } = useDialogue()
  if (open.includes(other)) chatList[other] = merged(chatList[other] ?? [], messages)
}

/** The talk as it stands now, on top of the list. */
export function putTalk(talk: Conversation) {
  changes++
  const { records, UPDATE_DIALOGUE } = useDialogue()
  UPDATE_DIALOGUE([asSeen(talk), ...records.filter(({ receiver_id }) => receiver_id !== talk.receiver_id)])
}

export function hearTalk({ data, talk }: SocketEvents['event_talk']) {
  keepMessages(talk.receiver_id, data)
  heard.set(talk.receiver_id, data.at(-1)!.id)
  putTalk(talk)
}

/** A page that closes because its player signs out has nothing more to say. */
const tellRead = async (receiver_id: number) => void (storage.get('uid') && (await API.chat.clearUnread({ receiver_id }).catch(() => {})))

/** The player looks at a talk: nothing in it is new any more. */
export function lookAt(other: number) {
  inSight = other
  const { records, UPDATE_DIALOGUE } = useDialogue()
  UPDATE_DIALOGUE(records.map(asSeen))
  void tellRead(other)
}

/** Whoever goes where a banner has invited them has read the invitation. If more waits in that talk, it stays new. */
export function followedInvitation(from: number) {
  const { records, UPDATE_DIALOGUE } = useDialogue()
  if (records.find(({ receiver_id }) => receiver_id === from)?.unread_num !== 1) return
  UPDATE_DIALOGUE(records.map((talk) => (talk.receiver_id === from ? { ...talk, unread_num: 0 } : talk)))
  void tellRead(from)
}

/** The player looks away. The service hears that what came meanwhile was read, too. */
export function lookAway(other: number) {
  if (inSight === other) inSight = undefined
  void tellRead(other)
}

/** Takes all that was said out of the player's own sight. Answers whether the service did. */
export async function clearTalk(other: number): Promise<boolean> {
  if (!(await granted(API.chat.clearHistory({ receiver_id: other })))) return false
  const { chatList, records, UPDATE_DIALOGUE } = useDialogue()
  if (other in chatList) chatList[other] = []
  UPDATE_DIALOGUE(records.map((talk) => (talk.receiver_id === other ? { ...talk, msg_text: '', unread_num: 0 } : talk)))
  return true
}

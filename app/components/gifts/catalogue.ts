import * as API from '@/api'
import { quietly } from '@/api/granted'
import { useDialogue } from '@/store/dialogue'

/** The gifts that there are: asked for once, for panels and for the talks in which gifts stand. */
export async function loadGifts() {
  const dialogue = useDialogue()
  if (dialogue.giftLists.length) return
  const reply = await quietly(API.game.getGiftList({ page: 1, pageNum: 50 }))
  if (reply?.giftList) dialogue.UPDATE_GIFT(reply.giftList)
}

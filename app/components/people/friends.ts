import * as API from '@/api'
import { dataOf } from '@/api/granted'
import { friendOf, type Person } from './person'

/** People who follow each other. Nothing when the service can't be reached. */
export const loadFriends = async (): Promise<Person[] | undefined> =>
  dataOf(await API.chat.getFriendLists().catch(() => undefined))?.map(friendOf)

/** Asks a friend into the game where the player is. */
export const invite = ({ korvaneId }: Person, gId: number) => API.chat.sendInvitation({ receiver_id: korvaneId, game_id: gId })

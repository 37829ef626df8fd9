import { onScopeDispose } from 'vue'
import { useGame } from '@/store/game'
import { useMyGame } from '@/store/my_game'
import type { RoomRoute } from '../../protocol/rooms'

/** What every room's page begins with: it comes into the room as it opens, and goes out as it closes. */
export function useRoom(gameName: RoomRoute, { gId, zId }: { gId?: string; zId?: string }) {
  const myGame = useMyGame()
  const roomId = Number(zId) || 0
  void myGame.enterRoom({ gameName, gameId: Number(gId) || 0, roomId })
  onScopeDispose(() => {
    // Another room may have taken this one's place, or it stays open behind the other pages.
    if (myGame.roomId === roomId && !useGame().hangRoomBool) void myGame.quitGame(false)
  })
  return myGame
}

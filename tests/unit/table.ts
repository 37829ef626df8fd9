import type { Endpoint } from '../../protocol/endpoint'
import { game } from '../../protocol/endpoints/game'
import { my_game } from '../../protocol/endpoints/my_game'
import { myCommon } from '../../protocol/endpoints/myCommon'
import type { StorytellerStatus } from '../../protocol/status'
import { createAccount } from '../../service/accounts/account'
import { createServer } from '../../service/http/server'
import '../../service/operations'
import { beat } from '../../service/rooms/loop'
import { type Room, roomOfGame } from '../../service/rooms/room'
import { Visitor } from './visitor'
import { DRUNK } from '../../service/games/town/roles'
import type { Town } from '../../service/games/town/town'

/** A table for tests: a storyteller and players with a phone each, who do everything by the operations that the app calls. */

export const server = await createServer({ live: false })

export class Player extends Visitor {
  readonly account = createAccount({ registered: 1, nickName: '玩家' })
  constructor(readonly table: { gId: number }) {
    super(server)
    this.signIn(this.account.uId)
  }
  /** Asks for something in the game, and answers what the service says to it; nothing when it was done. */
  async ask<In>(endpoint: Endpoint<In, unknown>, given: object = {}) {
    return (await this.call(endpoint as Endpoint<object, object>, { gId: this.table.gId, ...given })).says
  }
  act(actionType: string, given: object = {}) {
    return this.ask(game.submitAction, { actionType, ...given })
  }
  /** The `data` of an operation of the IM host. */
  async read<In, Out>({ path, method }: Endpoint<In, Out>, given: object = {}): Promise<Out> {
    const params = new URLSearchParams(
      Object.entries({ uId: this.account.uId, gId: this.table.gId, gameId: this.table.gId, ...given }).map(
        ([key, value]): [string, string] => [key, String(value)],
      ),
    )
    const reply = await server.inject({ method, url: `/${path}?${params}`, headers: { cookie: this.cookie } })
    return reply.json<{ data: Out }>().data
  }
  look = (): Promise<StorytellerStatus> => this.read(my_game.gameDvn, { lastMId: 0 })
}

export interface Table {
  gId: number
  room: Room
  teller: Player
  /** By seat. */
  players: Player[]
  watcher: Player
  /** Lets the time of the present phase run out. */
  wait(): void
}

/** Ready to be told which roles play. */
export async function sitDown(count: number, gameType = 1): Promise<Table> {
  const table = { gId: 0 } as Table
  const [teller, watcher, ...players] = Array.from({ length: count + 2 }, () => new Player(table)) as [Player, Player, ...Player[]]
  const { zroom } = await teller.call(game.quickGame, { actionType: 'createdravel', source: 1, zType: 2, gameType })
  const gId = zroom!.gId
  const room = roomOfGame(gId)!
  Object.assign(table, { gId, room, teller, players, watcher, wait: () => beat(room.round.state.until) })
  for (const player of players) {
    await player.act('draveljoin')
    await player.act('ready')
  }
  await watcher.act('spectate')
  await teller.act('dravelstart')
  table.wait()
  return table
}

/** Deals these roles, one to each seat in turn, and lets everybody look at their card. */
export async function deal({ room, teller, wait }: Table, roles: number[], drunkardShowRoleId = -1) {
  const says = await teller.ask(myCommon.changedravelrealroomrole, { zId: room.zId, roleConfig: JSON.stringify(roles), drunkardShowRoleId })
  if (says) throw new Error(says)
  const state = room.round.state as Town
  // The cards were shuffled; tests like to know who is who.
  const dealt = roles.map((role, seat) => ({ ...state.players[seat]!, role, shown: role === DRUNK ? drunkardShowRoleId : role }))
  room.round.state = { ...state, players: { ...state.players, ...dealt } } as Town
  wait()
}

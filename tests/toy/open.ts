import { games } from '../../service/games'
import '../../service/operations'
import { openCalls } from '../../service/rooms/calls'
import { toy } from './rules'

/** Loaded before the service, it opens the toy game in the liar's rooms. */
games['3_1'] = toy
openCalls(toy)

/*
 * Answers `getVcount` with an `outMsgCount` of zero every time.
 */
import { user } from '../../protocol/endpoints/user'
import { serveAll } from '../api'

serveAll(user.getVcount, () => ({ outMsgCount: 0 }))

import { storage } from '@/platform/storage'
import { HOME, SIGN_IN } from '@/routes'

const PROFILE = '/pages/users/login/perfectInfo'

/** Where the app begins: a stranger signs in, a new player completes the profile. */
export const beginning = () => (!storage.get('uid') ? SIGN_IN : storage.get('needReg') ? PROFILE : HOME)

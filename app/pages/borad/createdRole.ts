import { shallowRef } from 'vue'
import type { Picked } from './edition'

/** The role that was made last: the editor that lies beneath its page takes it in. */
export const createdRole = shallowRef<Picked>()

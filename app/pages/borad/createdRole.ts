import { shallowRef } from 'vue'
import type { Picked } from './edition'

/** The role that was just made for an edition. The editor beneath its page takes it in, also one that had to be opened anew. */
export const createdRole = shallowRef<Picked>()

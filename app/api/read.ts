import { config } from '@/config'

/** Pictures that players added stay with the service: an app that another address served has to say so. */
const whole = (text: string) => (config.musicUrl === location.origin ? text : text.replaceAll('"/uploads/', `"${config.musicUrl}/uploads/`))

/** What the service says, from its JSON text. */
export const read = <Said>(text: string) => JSON.parse(whole(text)) as Said

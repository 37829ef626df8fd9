import type { SignInCalendar } from '../../../protocol/records'

/** What a day of signing in or a gift pack brings. */
export type Bonus = SignInCalendar['signinList'][string]['bonus'][number]

/** How it stands among rewards. */
export const rewardOf = ({ relation_source, relation_name }: Bonus) => ({ relation_thumb: relation_source, name: relation_name })

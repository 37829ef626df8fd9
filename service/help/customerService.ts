import { CUSTOMER_SERVICE } from '../../protocol/people'
import { createAccount, findAccount } from '../accounts/account'

/** Whom players write to for help. It is nobody at a table, and whoever runs the service speaks for it. */
export const customerService =
  findAccount('korvaneId', CUSTOMER_SERVICE) ??
  createAccount({
    korvaneId: CUSTOMER_SERVICE,
    registered: 1,
    nickName: '官方客服',
    portrait: '/static/art/moon.svg',
    signature: '有什么可以帮你的吗？',
  })

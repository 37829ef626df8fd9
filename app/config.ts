/** Settings of the build. Everything is on the address that served the app unless a build names another for the service. */
const env = import.meta.env
const here = location.origin
const host = env.VITE_HOST ?? here

export const config = {
  host,
  imHost: env.VITE_IM_HOST ?? host,
  ws: env.VITE_WS ?? `${host.replace(/^http/, 'ws')}/wss/default.io`,
  /** Pictures that ship with the app. */
  imgUrl: '/static/static1/',
  /** The CDN: pictures, sounds and animations that the app fetches and keeps. */
  musicUrl: env.VITE_CDN ?? host,
  /** Travels with most calls; it says which app asks, not who. */
  sig: env.VITE_SIG ?? 'quelmora001',
  appSource: 2,
  appName: 'Quelmora',
  appWordage: 'Drovask',
  /** What shared links open: a page that everybody can reach, also where the app itself has no address. */
  shareHref: env.VITE_SHARE ?? `${here}/`,
  /** The address of the support chat in WeChat, if there is one. */
  appCustomerUrl: env.VITE_WECHAT_SUPPORT ?? '',
  /** Where players write when the app can't help. */
  mailbox: env.VITE_SUPPORT_MAIL ?? 'help@quelmora.example',
  appVersion: env.VITE_VERSION ?? '1.0.0',
} as const

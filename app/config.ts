/** Settings of the build. Everything is on the address that served the app unless a build says otherwise. */
const env = import.meta.env
const here = location.origin

export const config = {
  host: env.VITE_HOST ?? here,
  imHost: env.VITE_IM_HOST ?? here,
  ws: env.VITE_WS ?? `${here.replace(/^http/, 'ws')}/wss/default.io`,
  /** Pictures that ship with the app. */
  imgUrl: '/static/static1/',
  /** The CDN: pictures, sounds and animations that the app fetches and keeps. */
  musicUrl: env.VITE_CDN ?? here,
  /** Travels with most calls; it says which app asks, not who. */
  sig: env.VITE_SIG ?? 'quelmora001',
  appSource: 2,
  appName: 'Quelmora',
  appWordage: 'Drovask',
  /** The address of the support chat in WeChat, if there is one. */
  wechatSupport: env.VITE_WECHAT_SUPPORT ?? '',
  /** Where players write when the app can't help. */
  supportMail: env.VITE_SUPPORT_MAIL ?? 'help@quelmora.example',
  appVersion: env.VITE_VERSION ?? '1.0.0',
} as const

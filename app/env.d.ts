/** Hears the phone's back key. Browsers that have it are ahead of TypeScript. */
declare class CloseWatcher extends EventTarget {
  destroy(): void
}

interface ImportMetaEnv {
  readonly VITE_HOST?: string
  readonly VITE_IM_HOST?: string
  readonly VITE_WS?: string
  readonly VITE_CDN?: string
  readonly VITE_SHARE?: string
  readonly VITE_SIG?: string
  readonly VITE_VERSION?: string
  readonly VITE_SUPPORT_MAIL?: string
  readonly VITE_WECHAT_SUPPORT?: string
}

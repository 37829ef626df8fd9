interface ImportMetaEnv {
  readonly VITE_HOST?: string
  readonly VITE_IM_HOST?: string
  readonly VITE_WS?: string
  readonly VITE_CDN?: string
  readonly VITE_SIG?: string
  readonly VITE_VERSION?: string
}

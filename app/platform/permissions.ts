import { alert } from '@/components/kit/dialogs'

/** What the player lets the app use. */
interface Permissions {
  /** The system's own word of this moment: an answer from before may have been taken back. */
  microphone(): Promise<'granted' | 'denied' | 'prompt'>
  /** Has the system ask the player, where it still does. */
  requestMicrophone(): Promise<boolean>
  /** Leads to where the player can change their mind. */
  openSettings(): void
}

export const permissions: Permissions = {
  async microphone() {
    if (!navigator.mediaDevices) return 'denied'
    // Some browsers don't tell; asking them shows.
    const status = await navigator.permissions?.query({ name: 'microphone' }).catch(() => undefined)
    return status?.state ?? 'prompt'
  },
  async requestMicrophone() {
    const stream = await navigator.mediaDevices?.getUserMedia({ audio: true }).catch(() => undefined)
    stream?.getTracks().forEach((track) => track.stop())
    return Boolean(stream)
  },
  /** No page may open a browser's settings, so it says where they are. */
  openSettings: () =>
    void alert({
      title: '在浏览器中开启权限',
      text: isSecureContext
        ? '点击地址栏旁的图标，在网站设置里选择“允许”，然后重新载入页面。'
        : '浏览器只在 https 开头的网址上提供这些功能，请换用 https 网址打开。',
    }),
}

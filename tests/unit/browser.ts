/** The little of a browser that the app's stores ask for as they load. A unit test imports this before them. */
const kept = new Map<string, string>()

const browser = {
  location: { origin: 'http://quelmora.test', pathname: '/', search: '' },
  screen: { width: 390, height: 844 },
  navigator: { userAgent: 'Android', language: 'zh-CN' },
  localStorage: {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
    removeItem: (key: string) => void kept.delete(key),
    clear: () => kept.clear(),
  },
}
for (const [name, value] of Object.entries(browser)) Object.defineProperty(globalThis, name, { value, configurable: true, writable: true })

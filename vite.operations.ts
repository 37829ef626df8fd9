import { fileURLToPath } from 'node:url'
import { type Plugin, runnerImport } from 'vite'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** A page carries only the operations that it calls: `API.user.getVersion()` brings that one declaration along, and not its whole area. */
export function operations(): Plugin {
  let areas: Record<string, Record<string, object>> = {}
  return {
    name: 'operations',
    apply: 'build',
    async buildStart() {
      areas = (await runnerImport<typeof areas>(here('./protocol/endpoints/index.ts'))).module
    },
    transform: {
      filter: { code: /["']@\/api["']/ },
      handler(code) {
        const own = code.replace(/\bAPI\s*\.(\w+)\s*\.(\w+)/g, (call, area, name) => {
          const declared = areas[area]?.[name]
          return declared ? `operation(${JSON.stringify(declared)})` : call
        })
        return `import { operation } from ${JSON.stringify(here('./app/api/call.ts'))}\n${own}`
      },
    },
  }
}

import { cpSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** An app that another address than the service's will serve brings along the pictures and sounds that it expects beside itself. */
export function elsewhere(): Plugin {
  let isElsewhere = false
  return {
    name: 'elsewhere',
    apply: 'build',
    configResolved: ({ env }) => void (isElsewhere = Boolean(env.VITE_HOST)),
    closeBundle: () =>
      void (isElsewhere && cpSync(here('./service/files'), here('./dist'), { recursive: true, filter: (path) => !path.endsWith('.ts') })),
  }
}

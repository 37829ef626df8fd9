import { config } from '@/config'

/** The address of one of the service's own pages; nothing for any other, whoever named it. */
export function ours(page: string | undefined): string | undefined {
  if (!page || !URL.canParse(page, config.host)) return undefined
  const { origin, href } = new URL(page, config.host)
  return [new URL(config.host).origin, location.origin].includes(origin) ? href : undefined
}

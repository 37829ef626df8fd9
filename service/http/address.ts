/** Households get so many groups of the newer, longer addresses, and can change the rest of them at will. */
const GROUPS = 4

/**
 * Who counts as one behind an address: what is limited for one must not begin anew with the next.
 * A line that was cut before its call was read has no address any more.
 */
export function householdOf(ip = ''): string {
  const plain = ip.replace(/^::ffff:(?=\d+\.)/, '')
  if (!plain.includes(':')) return plain
  const [head = [], tail = []] = plain.split('::').map((part) => part.split(':').filter(Boolean))
  const gap = Array<string>(8 - head.length - tail.length).fill('0')
  return [...head, ...gap, ...tail].slice(0, GROUPS).join(':')
}

/** What the groups of roles are called, and their colours: good is cool, evil is hot. */
const camp = (name: string, token: string, text = `var(--camp-${token})`) => ({
  name,
  /** The colour as letters, readable by day and by night. */
  text,
  colour: `var(--camp-${token})`,
  wash: `color-mix(in srgb, var(--camp-${token}) 18%, var(--card))`,
})

export const camps = {
  1: camp('镇民', 'townsfolk', 'var(--good-text)'),
  2: camp('外来者', 'outsider', 'var(--outsider-text)'),
  3: camp('爪牙', 'minion', 'var(--minion-text)'),
  4: camp('恶魔', 'demon', 'var(--evil-text)'),
  5: camp('旅行者', 'traveller'),
  6: camp('传奇角色', 'fabled'),
}

/** The heading of a group in lists of roles. */
export const headingOf = <Group extends keyof typeof camps>(id: Group) => ({
  id,
  name: camps[id].name,
  headerColor: camps[id].colour,
  bgColor: camps[id].wash,
})

/** The drunk: an outsider who reads another role on the card, and believes it. */
export const DRUNK = '酒鬼'

export const isDemon = ({ group }: { group: number }) => Number(group) === 4
/** Minions and demons. */
export const isEvilGroup = (group: number | undefined) => group === 3 || group === 4

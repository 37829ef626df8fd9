/** How the badge of an experience level looks: text, ground and, for the highest, a glow. */
export interface LevelBadge {
  name: string
  color: string
  bColor: string
  borColor?: string
}

const DARK = '#101010'
const LIGHT = '#fff'
const GLOW = '#E7FF00'

const badges: [name: string, color: string, bColor: string, borColor?: string][] = [
  ['见习骑士', DARK, '#6FF0C6'],
  ['青铜骑士', DARK, '#6FF0C6'],
  ['白银骑士', DARK, '#FFFFFF'],
  ['黄金骑士', DARK, '#F6E620'],
  ['圣骑士', DARK, '#FF8A31'],
  ['青铜领主', LIGHT, '#FF8A31'],
  ['白银领主', LIGHT, '#AEAEAE'],
  ['黄金领主', LIGHT, '#F3D300'],
  ['钻石领主', LIGHT, '#4F6CFF'],
  ['青铜王者', LIGHT, '#00A156'],
  ['白银王者', LIGHT, '#FA5A5A'],
  ['黄金王者', LIGHT, '#FF9900'],
  ['钻石王者', LIGHT, '#D7431F'],
  ['国王之手', LIGHT, '#A460FE', GLOW],
  ['梅林之眼', LIGHT, '#a3ceff', GLOW],
  ['至尊之王', LIGHT, '#a3ceff', GLOW],
  ['亚瑟王', LIGHT, '#F731BD', GLOW],
  ['神隐', LIGHT, '#A460FE', GLOW],
]

/** By level, from 1 to 18. */
export const levels: Record<number, LevelBadge> = Object.fromEntries(
  badges.map(([name, color, bColor, borColor], at) => [at + 1, { name, color, bColor, borColor }]),
)

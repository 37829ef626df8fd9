import { experienceTitles } from '../../protocol/levels'

/** How the badge of an experience level looks: text, ground and, for the highest, a glow. */
interface LevelBadge {
  name: string
  color: string
  bColor: string
  borColor?: string
}

/** Knights, lords, kings, and who is above them. */
const grounds = [
  ['#6FF0C6', '#6FF0C6', '#FFFFFF', '#F6E620', '#FF8A31'],
  ['#FF8A31', '#AEAEAE', '#F3D300', '#4F6CFF'],
  ['#00A156', '#FA5A5A', '#FF9900', '#D7431F'],
  ['#A460FE', '#a3ceff', '#a3ceff', '#F731BD', '#A460FE'],
].flat()
const LAST_KNIGHT = 5
const FIRST_GLOWING = 14

/** By level, from 1 to 18. */
export const levels: Record<number, LevelBadge> = Object.fromEntries(
  experienceTitles.map((name, at) => {
    const level = at + 1
    const color = level > LAST_KNIGHT ? '#fff' : '#101010'
    return [level, { name, color, bColor: grounds[at]!, ...(level >= FIRST_GLOWING && { borColor: '#E7FF00' }) }]
  }),
)

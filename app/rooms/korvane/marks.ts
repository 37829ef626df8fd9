/** The record of a game marks its words: for the evil side, for the good one, for captains, and whole lines as headings. */

interface Piece {
  text: string
  mark?: 'evil' | 'good' | 'captain'
}
type RecordLine = { heading: string } | { lines: Piece[][] }

const kinds: Readonly<Record<string, Piece['mark']>> = { $: 'evil', '!': 'good', '?': 'captain' }
const HEADING = /<&|&>/g

function piecesOf(line: string): Piece[] {
  let mark: Piece['mark']
  const pieces: Piece[] = []
  for (const text of line.split(/(<[$!?]|[$!?]>)/)) {
    if (/^<[$!?]$/.test(text)) mark = kinds[text[1]!]
    else if (/^[$!?]>$/.test(text)) mark = undefined
    else if (text) pieces.push({ text, mark })
  }
  return pieces
}

export function readLine(content: string): RecordLine {
  if (content.startsWith('<&') && content.endsWith('&>')) return { heading: content.replace(HEADING, '') }
  return { lines: content.replace(HEADING, '').split('<br>').map(piecesOf) }
}

import { Palette } from './drawing'

/** 1.250 → 1.3, 0.5 → .5, `10 -3` → `10-3`: a tenth of a unit can't be seen at the size pictures are shown. */
const tidy = (text: string, places: number) =>
  text
    .replace(/-?\d*\.\d+(?:e-\d+)?/g, (number) => String(Number(Number(number).toFixed(places))).replace(/^(-?)0\./, '$1.'))
    .replace(/ (?=-)/g, '')

const minify = (markup: string, places: number) =>
  markup
    .replaceAll('#ffffff', '#fff')
    .replace(/(\s(?:d|transform|x2|stroke-width|cx|cy|r)=")([^"]*)/g, (_, name: string, value: string) => name + tidy(value, places))

/** A whole picture file. `content` gets the palette that its drawings share. */
export const svg = (width: number, height: number, content: (palette: Palette) => string, places = 1) => {
  const palette = new Palette()
  const drawn = content(palette)
  return minify(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" stroke-linecap="round" stroke-linejoin="round">` +
      `${palette.defs}${drawn}</svg>\n`,
    places,
  )
}

/** What the sample car's manufacturer has published: two views of the front bumper. */
import type { WrittenLanguage } from '../language.ts'

/**
 * Places are in the units of the 800 by 600 view box, whatever the width of the finished picture.
 */
const bolts = (places: number[][]): string =>
  places.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="9" fill="#f5c531"/>`).join('')

/**
 * Later shapes cover earlier ones, so the bolts come last. Their number agrees with the five
 * fixing points in the footnote of part 1010.
 */
const cover = `<path d="M110 250Q400 190 690 250L720 370Q700 430 620 435H180Q100 430 80 370Z" fill="#c9d3db"/>
  <path d="M260 255Q400 232 540 255L520 310H280Z" fill="#56636d"/><path d="M275 274H525M280 292H520"/>
  <path d="M270 355H530L560 410H240Z" fill="#56636d"/>
  <ellipse cx="160" cy="375" rx="36" ry="22" fill="#fff"/><ellipse cx="640" cy="375" rx="36" ry="22" fill="#fff"/>
  ${bolts([
    [135, 265],
    [400, 230],
    [665, 265],
    [210, 420],
    [590, 420],
  ])}`

const beam = `<path d="M170 170H270V330H170ZM530 170H630V330H530Z" fill="#9aa8b3"/>
  <path d="M140 150H300V180H140ZM500 150H660V180H500Z" fill="#c9d3db"/>
  <path d="M170 220H270M170 260H270M530 220H630M530 260H630"/>
  <path d="M80 290Q400 400 720 290V350Q400 470 80 350Z" fill="#c9d3db"/>
  ${bolts([
    [156, 165],
    [284, 165],
    [516, 165],
    [644, 165],
  ])}`

/**
 * The notes refer to these pictures by `id`, so a changed id must be changed there too.
 */
export const makerGraphics = [
  {
    id: '1',
    group: 1,
    shapes: cover,
    desc: { en: 'Fixing points of the cover', de: 'Befestigungspunkte der Verkleidung' },
  },
  { id: '2', group: 1, shapes: beam, desc: { en: 'Beam and crash boxes', de: 'Querträger und Deformationselemente' } },
] satisfies { id: string; group: number; shapes: string; desc: Record<WrittenLanguage, string> }[]

/** A picture as base64. */
export async function makerPicture(
  { shapes }: { shapes: string },
  width: number,
  format: 'jpeg' | 'png' = 'jpeg',
): Promise<string> {
  // The height keeps the 4:3 shape of the view box: a width of 400 gives 300, with everything at
  // half size. The white ground is needed because JPEG has no transparency.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${width * 0.75}" viewBox="0 0 800 600">
    <rect width="800" height="600" fill="#fff"/><g stroke="#22282d" stroke-width="3" stroke-linejoin="round">${shapes}</g></svg>`
  // Loaded on the first call, so that importing the module does not need the image library.
  const { default: sharp } = await import('sharp')
  return (await sharp(Buffer.from(svg)).toFormat(format, { quality: 88 }).toBuffer()).toString('base64')
}

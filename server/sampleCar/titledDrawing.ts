/** A group's drawing for a page that knows nothing else of the parts: each tells its own names and sides. */
import { escape } from '../escape.ts'
import { partAt } from './groups.ts'
import { nameOf } from './records.ts'
import { languages, type Language } from '../handler.ts'

/** The start of a part up to its outline, as `pageMarkup` writes it. */
const partPattern =
  /<g id="(ZAVID_\d{6})"><metadata>(.*?)<\/metadata>(.*?)<polygon points="([^"]*)"[^>]*pointer-events="all"[^>]*\/>/g

/** The polygon of a part with several borders runs from each back to the first. These connections must not be seen. */
function bordersOf(points: string): string[][] {
  const borders: string[][] = []
  const rest = points.split(' ')
  while (rest.length > 0) {
    borders.push(rest.splice(0, rest.indexOf(rest[0]!, 1) + 1 || rest.length))
    if (borders.length > 1) rest.shift()
  }
  return borders
}

/** `codes` are those by which the page names the languages. */
export function titledDrawing(drawing: string, codes: Readonly<Partial<Record<Language, string>>>): string {
  function titled(_found: string, id: string, facts: string, art: string, points: string): string {
    const [left, right] = [...facts.matchAll(/<zav:dvn>(\d+)/g)].map(([, dvn]) => Number(dvn))
    const names = languages.flatMap((language) =>
      codes[language]
        ? `<zav:lang languagecode="${codes[language]}">${escape(nameOf(partAt(left!), language))}</zav:lang>`
        : [],
    )
    const sides = `<zav:dvnleft>${left}</zav:dvnleft>${right ? `<zav:dvnright>${right}</zav:dvnright>` : ''}`
    const metadata = `<metadata>${facts}<zav:title>${names.join('')}</zav:title><zav:objectinfo>${sides}</zav:objectinfo></metadata>`
    const path = bordersOf(points).map((border) => `M${border.join(' ')}Z`)
    // The picture keeps its colours; the outline is a shape of its own, which takes those that the page gives.
    const outline = `<g id="${id}_outline" stroke-width="0.6" stroke-linejoin="round"><path d="${path.join('')}" pointer-events="all" cursor="pointer"/></g>`
    return `<g id="${id}" fill="none" stroke="#000000" stroke-width="0">${metadata}${art}${outline}`
  }
  return drawing.replaceAll(partPattern, titled)
}

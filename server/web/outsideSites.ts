/** The least stand-ins for three sites that the part selection uses: content server, repair tips, portal for repair manuals. */
import type { FastifyInstance } from 'fastify'
import { calculate } from '../calculation/calculate.ts'
import { carPartOf } from '../calculation/catalogue.ts'
import { inputTypes } from '../inputTypes.ts'
import { escape } from '../escape.ts'
import { type Language, languageNamed } from '../handler.ts'
import { page } from '../htmlPage.ts'
import { entryOf } from '../joinTables.ts'
import { carIn } from '../offlineService/contractData.ts'
import type { Contract } from '../offlineService/contracts.ts'
import { isRecord } from '../records.ts'
import { nameOf } from '../sampleCar/records.ts'
import { repairTips } from '../sampleCar/tips.ts'
import { contentPath, portalPath, tipsPath } from '../webAddresses.ts'
import { textIn, writtenIn } from '../language.ts'

/** This server under its other name, which a browser takes for another site. */
export function loaderAddress(origin: string): string {
  // Resolving against the origin keeps its scheme and port, so at most the host name differs from
  // the address the caller came with.
  const address = new URL('/graphicsLoader.html', origin)
  if (address.hostname === 'localhost') address.hostname = '127.0.0.1'
  return address.href
}

/**
 * The path matches the drawings route below: 'zone' leads to the car's zone drawing, a number to
 * the graphics of that group. The language is not part of it; the route reads that from `lang` in
 * the query.
 */
export const drawingReference = (group: number | 'zone'): string => `${contentPath}drawings/${group}.svg`

/**
 * Calculates the contract on each call and keeps the order of the lines. Names may repeat here;
 * `portalAddress` drops the repeats.
 */
export const calculatedNames = (contract: Contract, language: Language): string[] =>
  calculate(contract).lines.map(({ name }) => textIn(language, name))

/** `entries` are the parts of a dialog as the page sends them. */
export const listedNames = (entries: unknown, language: Language): string[] =>
  [entries].flat().flatMap((entry) => {
    // The page may send one entry, a list or nothing. The flattening above makes a list of each,
    // and whatever is no record is dropped here.
    if (!isRecord(entry)) return []
    // With `||` an empty text or 0 in `dvn` also falls through to `dvn2`, which `??` would not do.
    const part = carPartOf({ type: inputTypes.GRAPHICAL, processNumber: Number(entry.dvn || entry.dvn2) })
    // An empty array adds nothing to a flatMap, so entries without a known part vanish instead of
    // leaving gaps.
    return part ? nameOf(part, language) : []
  })

/** "-1" tells the page that there is nothing to look for. */
export function portalAddress(names: readonly string[], origin: string, language: Language): string {
  if (names.length === 0) return '-1'
  // An address has its limits.
  const search = [...new Set(names)].slice(0, 40).map((name) => ['search', name])
  // Repeats go before the cut: 50 names of which 15 are repeats give 35 `search` pairs, and 60
  // different ones give 40.
  return `${origin}${portalPath}?${new URLSearchParams([['lang', language], ...search])}`
}

const portalTitle = { en: 'Repair manual portal', de: 'Portal für Reparaturanleitungen' }
const portalNote = {
  en: 'This page stands in for the portal. It was asked for the manuals of:',
  de: 'Diese Seite vertritt das Portal. Gefragt wurde nach Anleitungen zu:',
}

interface Request {
  Params: { group: string }
  Querystring: Record<string, string | string[] | undefined>
}
/**
 * A missing `lang` becomes the text "undefined" and a repeated one a text with commas, so
 * `languageNamed` has to cope with any text.
 */
const languageIn = (query: Request['Querystring']): Language => languageNamed(String(query.lang))

export function mountOutsideSites(app: FastifyInstance): void {
  app.get<Request>(`${contentPath}drawings/:group.svg`, ({ params: { group }, query }, reply) => {
    const car = carIn(languageIn(query))
    const drawing = group === 'zone' ? car.zone : entryOf(car.groups, group)?.graphics
    // An unknown group and a group without graphics end in the same 404.
    return drawing ? reply.type('image/svg+xml').send(drawing) : reply.code(404).send({ message: 'No such drawing' })
  })

  app.get<Request>(tipsPath, ({ query }, reply) => {
    const language = languageIn(query)
    // The query holds text, so the key is compared as text. A `tipnr` given twice arrives as an
    // array and matches no tip.
    const tip = repairTips.find(({ key }) => String(key) === query.tipnr)?.[writtenIn(language)]
    if (!tip) return reply.code(404).send({ message: 'No such tip' })
    return reply.type('text/html').send(page(escape(tip[0]), `<p>${escape(tip[1])}</p>`, language))
  })

  app.get<Request>(portalPath, ({ query }, reply) => {
    const language = languageIn(query)
    const [title, note] = [textIn(language, portalTitle), textIn(language, portalNote)]
    // One `search` arrives as a text, several as an array, none as undefined; all three become a
    // list. The names come from the address, hence the escaping.
    const items = [query.search ?? []].flat().map((name) => `<li>${escape(name)}</li>`)
    return reply.type('text/html').send(page(title, `<p>${note}</p><ul>${items.join('')}</ul>`, language))
  })
}

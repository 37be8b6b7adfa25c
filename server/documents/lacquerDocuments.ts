/** Stands in for the store of documents on the lacquer methods. They tell how this server calculates. */
import type { FastifyInstance } from 'fastify'
import type { Language } from '../handler.ts'
import { heading, paragraph } from '../pdf/blocks.ts'
import { writePdf } from '../pdf/document.ts'
import { carMake } from '../sampleCar/vehicle.ts'
import { lacquerInfoPath } from '../webAddresses.ts'
import type { Text } from '../language.ts'

/**
 * Both halves hold each language. The route picks one of them only when it prints, as a heading
 * with a paragraph below.
 */
type Passage = [heading: Text, text: Text]

/**
 * Shared by all entries of `methods`, so a change to the wording shows in each of their documents.
 */
const wage: Passage = [
  { en: 'Labour', de: 'Lohn' },
  {
    en: 'Each part has a painting time for each level. It is paid at the labour rate of the method, unless one lump sum stands for all painting.',
    de: 'Jedes Teil hat je Lackstufe eine Lackierzeit. Sie wird mit dem Lohn der Methode bezahlt, sofern nicht eine Pauschale für die ganze Lackierung gilt.',
  },
]
/**
 * Gives each text on material the same heading.
 */
const material = (text: Text): Passage => [{ en: 'Material', de: 'Material' }, text]
/**
 * For Eurolack and AZT. By this text, material listed at 200 counts as 220 with an index of 110.
 */
const byIndex = material({
  en: 'The listed material counts by the material index: 100 leaves it as listed, 110 adds a tenth. A share of the labour or a lump sum can take its place. Special paint and disposal are added before the discount.',
  de: 'Das gelistete Material zählt nach dem Materialindex: Bei 100 bleibt es unverändert, bei 110 kommt ein Zehntel hinzu. An seine Stelle kann ein Anteil vom Lohn oder eine Pauschale treten. Sonderlack und Entsorgung kommen vor dem Rabatt hinzu.',
})
const byMaker = material({
  en: 'The manufacturer lists the material for each part and level. A share of the labour or a lump sum can take its place.',
  de: 'Der Hersteller listet das Material je Teil und Lackstufe. An seine Stelle kann ein Anteil vom Lohn oder eine Pauschale treten.',
})

/** `number` is part of the file's name. */
const methods: { intKey: number; number: string; title: Text; passages: Passage[] }[] = [
  { intKey: 1, number: '00-EUL', title: { en: 'Eurolack', de: 'Eurolack' }, passages: [wage, byIndex] },
  {
    intKey: 5,
    number: '00-AZT',
    title: { en: 'Painting by AZT', de: 'Lackierung nach AZT' },
    passages: [wage, byIndex],
  },
  {
    intKey: 2,
    number: `00-${carMake.manufacturer}`,
    title: { en: 'Painting by the manufacturer', de: 'Lackierung nach Hersteller' },
    passages: [wage, byMaker],
  },
]

/**
 * Kept apart from `methods` because it has no `intKey` and no `number`: `lacquerDocumentLink`
 * can't lead here, only the fixed file name in `documentNamed` does.
 */
const tintedClear = {
  title: { en: 'Tinted clear coat', de: 'Eingefärbter Klarlack' },
  passages: [
    material({
      en: 'A tinted clear coat needs more material than a plain one. Enter what it costs as the surcharge for special paint.',
      de: 'Eingefärbter Klarlack braucht mehr Material als farbloser. Tragen Sie die Mehrkosten als Zuschlag für Sonderlack ein.',
    }),
  ],
}

/**
 * Builds the name that `documentNamed` takes apart again, so the two must change together. Key 5
 * with 'de' gives `LIF_00-AZT_DE_DE.pdf`, where the first DE is fixed and the second is the
 * language. An unknown key gives undefined.
 */
export function lacquerDocumentLink(intKey: number, language: Language): string | undefined {
  const method = methods.find((one) => one.intKey === intKey)
  return method && `${lacquerInfoPath}LIF_${method.number}_DE_${language.toUpperCase()}.pdf`
}

function documentNamed(file: string) {
  if (file === 'Axalta_100720.pdf') return tintedClear
  // Only the number is captured. The country must be one of three but makes no difference:
  // `LIF_00-EUL_AT_EN.pdf` finds the same document as with DE. The pattern wants exactly three
  // word characters after the hyphen, which the manufacturer's code has to meet as well. For any
  // other name `number` is undefined, no method matches, and the route answers 404.
  const number = /^LIF_(\d\d-\w{3})_(DE|AT|CH)_(DE|EN)\.pdf$/.exec(file)?.[1]
  return methods.find((method) => method.number === number)
}

export function mountLacquerDocuments(app: FastifyInstance): void {
  app.get<{ Params: { file: string } }>(`${lacquerInfoPath}:file`, async ({ params: { file }, headers }, reply) => {
    const found = documentNamed(file)
    if (!found) return reply.code(404).send('There is no such document')
    // The name of the tinted clear coat document carries no language, so the browser's first
    // preference decides: "de-AT,en" gives German, "en,de" or no header gives English. The other
    // names end in their language. The comparison works because `documentNamed` returns the very
    // object.
    const isGerman = found === tintedClear ? headers['accept-language']?.startsWith('de') : file.endsWith('_DE.pdf')
    const language = isGerman ? 'de' : 'en'
    const content = found.passages.flatMap(([title, text]) => [heading(title[language]), paragraph(text[language])])
    const sections = [{ title: found.title[language], content }]
    const sender = isGerman ? 'Musterdokument' : 'Sample document'
    return reply
      .type('application/pdf')
      .send(Buffer.from(await writePdf({ language, sender, reference: '', sections })))
  })
}

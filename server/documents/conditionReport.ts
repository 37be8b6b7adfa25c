/** The condition report on paper: each position with its light, its amounts and its photos. */
import { createHash } from 'node:crypto'
import type { Content } from 'pdfmake'
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { hasAmount, lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Amount, CoverSheet, LightState, PrintFlag } from '../../www/app/conditionReport/types.ts'
import {
  fullTemplateKey,
  groupsOf,
  hasOpenPositions,
  imagesOf,
  reportsIn,
  schemeOf,
  totalOf,
  wasChecked,
  type Position,
  type Report,
} from '../conditionReport/report.ts'
import { doubtsAboutPosition } from '../conditionReport/repair.ts'
import { languageIn, localeKeys } from '../conditionReport/schemes.ts'
import type { DocumentTemplate } from './template.ts'
import { chapter, facts, heading, notice, paragraph, passages, sums } from '../pdf/blocks.ts'
import type { PdfSection } from '../pdf/document.ts'
import { colours, contentWidth } from '../pdf/look.ts'
import { optionLists } from '../samples/settings.ts'
import { lastResultsOf, leftOutOfReplacementValue, outdatedValuesIn } from '../valuation/caseResults.ts'
import { wordingIn, type Wording } from '../vehicleCatalogue/types.ts'
import { claimFacts } from './caseFacts.ts'
import { photoToPrint } from './casePhotos.ts'
import { earlierDamageOf, inspectionsOf, vehicleOf } from './findings.ts'
import { outdatedValuationNotice } from './outdatedNotice.ts'
import { inOwnLanguage, wordingOf, type AboutCase } from './wording.ts'
import { joined } from '../joined.ts'

/**
 * What the printing functions hand on: the case, the language and the report, which is looked up
 * and checked once in print.
 */
interface Printing extends AboutCase {
  report: Report
}

/**
 * The order of the keys is the order of the counts in the overview. UNRATED is no stored state;
 * lightOf derives it for a position that was checked but given no light.
 */
const lights: Record<LightState | 'UNRATED', { name: Wording; colour: string }> = {
  GREEN: { name: ['All right', 'In Ordnung'], colour: '#4cc27a' },
  YELLOW: { name: ['Signs of use', 'Gebrauchsspuren'], colour: '#f5c531' },
  RED: { name: ['Defect', 'Mangel'], colour: '#b3261e' },
  UNRATED: { name: ['Not rated', 'Nicht eingestuft'], colour: 'white' },
  NONE: { name: ['Not checked', 'Nicht geprüft'], colour: 'white' },
}

/**
 * Each column ties an amount of the positions to the setting that prints it. The shorter
 * atPosition is used beside a position, where a column is only 84 wide; without it the full name
 * stands there.
 */
const columns: { amount: Amount; flag: PrintFlag; name: Wording; atPosition?: Wording }[] = [
  { amount: 'repair_cost_total', flag: 'print_repair_cost_total', name: ['Repair costs', 'Reparaturkosten'] },
  {
    amount: 'value_red_there_of_above_average',
    flag: 'print_red_there_of_above_average',
    name: ['Loss of value', 'Minderwert'],
  },
  {
    amount: 'dealer_proc_price_considered',
    flag: 'print_proc_price_considered',
    name: ['Off the purchase price', 'Abzug vom Einkaufspreis'],
    atPosition: ['Off the price', 'Abzug'],
  },
]

/**
 * Groups the kinds of doubt under the wording for the reader. The flag is that of the amount in
 * doubt, so nobody is warned about a figure that the report does not print.
 */
const doubtNames: { flag: PrintFlag; about: Doubt['kind'][]; name: Wording }[] = [
  {
    flag: 'print_repair_cost_total',
    about: ['outdated', 'otherModel'],
    name: ['Repair costs out of date', 'Reparaturkosten nicht mehr aktuell'],
  },
  {
    flag: 'print_repair_cost_total',
    about: ['lacksAmounts'],
    name: ['Repair costs lack a price or time', 'In den Reparaturkosten fehlt ein Preis oder eine Zeit'],
  },
  {
    flag: 'print_repair_cost_total',
    about: ['noPaintType'],
    name: ['Paint costs only estimated, without a paint type', 'Lackkosten ohne Lackart nur geschätzt'],
  },
  {
    flag: 'print_red_there_of_above_average',
    about: ['oldLoss'],
    name: ['Losses of value out of date', 'Minderwerte nicht mehr aktuell'],
  },
  {
    flag: 'print_proc_price_considered',
    about: ['noPrice'],
    name: ['Missing in the purchase price', 'Im Einkaufspreis fehlt'],
  },
]

const coverTitles: Record<Exclude<CoverSheet, 'NONE'>, Wording> = {
  DAMAGE_INSPECTION: ['Damage inspection', 'Schadenfeststellung'],
  REPAIR_COST_REPORT: ['Repair cost report', 'Reparaturkostenbericht'],
  ABOVE_AVERAGE_COSTS: ['Loss of value report', 'Minderwertbericht'],
}

/** A defect counts by its loss of value or in the purchase price. Where one of them is stated, nobody misses the other. */
function printedColumns({ report }: Printing) {
  // The settings decide first; the totals can only take columns away, never add one that was not
  // chosen.
  const chosen = columns.filter(({ flag }) => report.settings[flag])
  const isStated = ({ amount }: (typeof columns)[number]): boolean => totalOf(report, amount) !== null
  const counting = chosen.filter(({ amount }) => amount !== 'repair_cost_total')
  // With all three chosen, a total loss of value of 300 and no total off the price, the repair
  // costs and the loss remain. If neither of the two has a total, both stay, and the overview can
  // say that they are not stated. Repair costs are never dropped here.
  return counting.some(isStated) ? chosen.filter((column) => !counting.includes(column) || isStated(column)) : chosen
}

/** A finding that was written in one language only is better read there than not at all. */
const textIn = ({ language }: Printing, texts: Position['title']): string =>
  texts[localeKeys[language]] || (Object.values(texts).find(Boolean) ?? '')

/**
 * Use this and not position.state wherever a light is shown or counted, or a checked position
 * without a light would pass for one that nobody looked at.
 */
const lightOf = ({ record }: AboutCase, position: Position): keyof typeof lights =>
  position.state === 'NONE' && wasChecked(record, position) ? 'UNRATED' : position.state

/**
 * One position as a line of columns: the coloured dot, the title with its finding, then the
 * amounts.
 */
function row(printing: Printing, position: Position): Content {
  const { language } = printing
  const { money } = wordingOf(printing)
  const { name, colour } = lights[lightOf(printing, position)]
  // A position that can have no amount gets no figure columns, and its text takes their room. In
  // one that can, a null amount leaves an empty column, so that the other figures stay beneath
  // those of the rows above.
  const figures = (hasAmount(position) ? printedColumns(printing) : []).map(
    ({ amount, name: whole, atPosition: label = whole }): Content => ({
      stack:
        position[amount] === null
          ? []
          : [{ text: wordingIn(language, label), style: 'label' }, money(position[amount])],
      alignment: 'right',
    }),
  )
  const finding = joined([wordingIn(language, name), textIn(printing, position.comment)], ': ')
  // The text is as wide as the rest allows: 12 for the dot and a gap of 8 make 20, and each figure
  // takes 84 and a gap of 8, together 92. Two figures thus cost it 184. Whoever changes a width or
  // the gap must change these sums too.
  return {
    // Of an unbreakable block that is higher than a sheet, the rest would be dropped.
    unbreakable: finding.length < 600 && finding.split('\n').length < 20,
    columnGap: 8,
    marginTop: 4,
    columns: [
      {
        width: 12,
        canvas: [
          { type: 'ellipse', x: 6, y: 6, r1: 5, r2: 5, color: colour, lineColor: colours.muted, lineWidth: 0.5 },
        ],
      },
      {
        width: contentWidth - 20 - 92 * figures.length,
        stack: [{ text: textIn(printing, position.title), bold: true }, finding],
      },
      ...figures.map((figure) => ({ width: 84, stack: [figure] })),
    ],
  }
}

const rule = (): Content => ({
  marginTop: 4,
  canvas: [{ type: 'line', x1: 0, y1: 0, x2: contentWidth, y2: 0, lineWidth: 0.5, lineColor: colours.line }],
})

/**
 * Two functions have this shape: printPhotos loads the pictures, namePhotos only names them for
 * the digest in documentsBasis.
 */
type PrintPhotos = (printing: Printing, positions: Position[]) => Promise<Content[]>

/**
 * Captions join the position's title and the photo's description, as in "Door: Scratch". Order
 * follows the positions, then the photos within each, and Promise.all keeps it.
 */
const printPhotos: PrintPhotos = async (printing, positions) => {
  const photos = positions.flatMap((position) =>
    imagesOf(printing.record, position).map((file) =>
      photoToPrint(printing, file, joined([textIn(printing, position.title), file.description], ': ')),
    ),
  )
  const loaded = await Promise.all(photos)
  const { photoPages } = await import('../pdf/photos.ts')
  // Without photos the list is empty, which lets print leave out the photo section instead of
  // printing a bare title.
  return loaded.length > 0 ? [{ marginTop: 6, stack: await photoPages(loaded) }] : []
}

/**
 * The summary of the report: facts, counts by light, doubts and totals. It fills the cover sheet,
 * or opens the report itself if there is none.
 */
function overview(printing: Printing): Content[] {
  const { report, record, language } = printing
  const { say, money, measure } = wordingOf(printing)
  const { settings, positions } = report
  // Lights without a position are left out, so 12 green and 2 red positions give "All right: 12 ·
  // Defect: 2". Every position counts, also in the edition that lists findings only.
  const counts = Object.entries(lights).flatMap(([light, { name }]) => {
    const count = positions.filter((position) => lightOf(printing, position) === light).length
    return count > 0 ? `${wordingIn(language, name)}: ${count}` : []
  })
  // Without any defect the total is nothing; with one, nobody has said yet how much it is.
  const ifNotGiven = positions.some(hasAmount) ? say('not stated', 'nicht angegeben') : money(0)
  // The columns are those of the rows, so each total belongs to figures that the reader can find
  // below.
  const totals = printedColumns(printing).map(({ amount, name }) => ({
    name: `${wordingIn(language, name)}, ${say('net', 'netto')}`,
    amount: money(totalOf(report, amount)) || ifNotGiven,
    isTotal: true,
  }))
  // Names the positions a remark applies to. With the flag off it names none, and an empty text
  // leaves the remark out further down.
  function titlesOf(flag: PrintFlag, isNamed: (position: Position) => boolean): string {
    const named = settings[flag] ? positions.filter(isNamed) : []
    const titles = named.map((position) => textIn(printing, position.title))
    return joined(titles, ', ')
  }
  // Where nobody has stated any, the total says so.
  const isLossStated = totalOf(report, 'value_red_there_of_above_average') !== null
  // A price of 0 counts as stated; only null means that nobody entered one. It matters only while
  // the price column is chosen.
  const isTakenOff = ({ dealer_proc_price_considered: price }: Position): boolean =>
    Boolean(settings.print_proc_price_considered) && price !== null
  // Positions that lack a loss of value are named only where others have one. Those already taken
  // off the printed price are spared, since the defect counts there.
  const withoutLoss =
    isLossStated &&
    titlesOf('print_red_there_of_above_average', (position) => lacksLoss(position) && !isTakenOff(position))
  const { store } = printing.world
  // The doubts are worked out once for each position and then read for every entry of doubtNames.
  // The key is the position object itself, so the lookup below must go through the same list.
  const kinds = new Map(
    positions.map((position) => [
      position,
      doubtsAboutPosition(store, record, report, position).map(({ kind }) => kind),
    ]),
  )
  const doubts = doubtNames.map(({ flag, about, name }) => [
    wordingIn(language, name),
    titlesOf(flag, (position) => kinds.get(position)!.some((kind) => about.includes(kind))),
  ])
  // An unknown or unset code finds nothing, and the fact gets no value. Where the list has no
  // German name, the English one stands in.
  const reduction = optionLists.state_assessment_valuation_values?.find(([code]) => code === settings.valuation_code)
  // The replacement value is told only on a cover sheet and only if the case has valuation
  // results. The notice about an outdated value hangs on the same condition, so it never appears
  // without the value.
  const isValueTold = settings.cover_sheet !== 'NONE' && lastResultsOf(record) !== undefined
  return [
    claimFacts(printing),
    ...(isValueTold && outdatedValuesIn(record).includes('replacement_value_gross')
      ? [outdatedValuationNotice(language)]
      : []),
    facts([
      [say('Scheme', 'Schema'), wordingIn(language, schemeOf(report).title)],
      [say('Contract number', 'Vertragsnummer'), settings.contract_number],
      [say('Customer number', 'Kundennummer'), settings.customer_number],
      [
        say('Relative vehicle value', 'Relativer Fahrzeugwert'),
        settings.print_red_there_of_above_average ? measure(settings.relative_vehicle_value, '%') : '',
      ],
      [
        say('Replacement value, gross', 'Wiederbeschaffungswert, brutto'),
        isValueTold ? money(record.result.valuation.replacement_value_gross) : '',
      ],
      [
        say('Not included in the value', 'Nicht mitbewertet'),
        isValueTold ? leftOutOfReplacementValue(record, say) : '',
      ],
      [say('Reduction for defects', 'Abzug für Mängel'), reduction && say(reduction[1], reduction[2] ?? reduction[1])],
    ]),
    heading(say('Result', 'Ergebnis')),
    paragraph(counts.join(' · ')),
    ...doubts.flatMap(([name, titles]) => (titles ? notice(`${name}: ${titles}`) : [])),
    ...(totals.length > 0 ? [sums(totals)] : []),
    ...(withoutLoss
      ? [paragraph(`${say('Without a stated loss of value', 'Ohne Angabe eines Minderwerts')}: ${withoutLoss}`)]
      : []),
  ]
}

function certificate(printing: Printing): Content {
  const { say, company } = wordingOf(printing)
  const text = say(
    'We certify that the vehicle was in the condition described here when it was inspected. It was checked by sight, without taking it apart.',
    'Wir bescheinigen, dass das Fahrzeug bei der Besichtigung in dem hier beschriebenen Zustand war. Geprüft wurde durch Augenschein, ohne Zerlegung.',
  )
  // Unlike the assessment report, the certificate is signed without place and date.
  const signed = joined([printing.record.admin_data.assessor, company], '\n')
  return {
    unbreakable: true,
    marginTop: 12,
    stack: [heading(say('Condition certificate', 'Zustandsbescheinigung')), paragraph(text), paragraph(signed)],
  }
}

/**
 * The gate for printing: it returns a report only if one exists and no mandatory position is open.
 * Both errors are worded for the user in the language of the print.
 */
function printableReport(about: AboutCase): Report {
  const { say } = wordingOf(about)
  const report = reportsIn(about.world.store).get(about.record.id)
  if (!report)
    throw new Error(say('The case has no condition report yet.', 'Der Fall hat noch keinen Zustandsbericht.'))
  if (hasOpenPositions(about.record, report))
    throw new Error(
      say('Mandatory positions of the condition report are open.', 'Im Zustandsbericht sind Pflichtpositionen offen.'),
    )
  return report
}

/**
 * Decides which positions an edition lists. It affects rows, group headings and photos, but not
 * the counts and totals of the overview.
 */
type Listing = (about: AboutCase, position: Position) => boolean

/**
 * Puts the sections together: an optional cover, the report, and optionally the photos. Without
 * photosOf no pictures are printed, whatever the settings say.
 */
async function print(about: AboutCase, listing: Listing, photosOf?: PrintPhotos): Promise<PdfSection[]> {
  const { language } = about
  const { say } = wordingOf(about)
  const report = printableReport(about)
  const printing = { ...about, report }
  const { cover_sheet: cover, print_image_destination: destination, print_condition_certificate } = report.settings
  const isListed = (position: Position): boolean => listing(about, position)
  // Yields an empty list if the settings do not name this place or no photosOf was given, so
  // callers can spread the result. The two places are tested separately.
  const photosAt = async (place: string, positions: Position[]): Promise<Content[]> =>
    (destination.includes(place) && (await photosOf?.(printing, positions))) || []

  // With a cover sheet the overview becomes a section of its own below; without one it stands
  // here, so it is printed exactly once.
  const content = [
    ...(cover === 'NONE' ? overview(printing) : []),
    heading(say('Vehicle', 'Fahrzeug')),
    ...vehicleOf(about),
    ...passages(earlierDamageOf(about)),
    ...chapter(say('Inspection', 'Besichtigung'), inspectionsOf(about)),
  ]
  // Said only if there is a column to print and a position that can have an amount; otherwise the
  // remark would refer to nothing.
  if (printedColumns(printing).length > 0 && report.positions.some(hasAmount))
    content.push(
      paragraph(say('The amounts of the positions are without tax.', 'Die Beträge der Positionen sind ohne MwSt.')),
    )
  // A group of which no position is listed loses its heading too. The photos are awaited one
  // position at a time, which keeps each beneath its own row and above the rule that closes it.
  for (const { title, positions } of groupsOf(report)) {
    if (positions.some(isListed)) content.push(heading(wordingIn(language, title)))
    for (const position of positions.filter(isListed))
      content.push(row(printing, position), ...(await photosAt('POSITION', [position])), rule())
  }
  // Comes after the last position, as it certifies what is described above it, and before the
  // photos, which form a section of their own.
  if (print_condition_certificate) content.push(certificate(printing))
  const enclosure = await photosAt('ATTACHMENT', report.positions.filter(isListed))
  // The order here is the order on paper. A cover's title comes from the setting, and the photo
  // section exists only if there is something in it.
  return [
    ...(cover === 'NONE' ? [] : [{ title: wordingIn(language, coverTitles[cover]), content: overview(printing) }]),
    { title: say('Condition report', 'Zustandsbericht'), content },
    ...(enclosure.length > 0 ? [{ title: say('Photos', 'Fotos'), content: enclosure }] : []),
  ]
}

/**
 * Makes an edition of the report from its listing rule. Because of satisfies, the extra print
 * stays visible in the type, and documentsBasis can call it with its own way of handling photos.
 */
const template = (key: string, name: DocumentTemplate['name'], listing: Listing) =>
  ({
    key,
    name,
    category: 'STATE_ASSESSMENT',
    // The print called here and in the next member is the function above, not the member of the
    // same name. Undefined is passed on as it is and means no pictures.
    sections: (order) => print(order, listing, order.job.print_remove_pictures ? undefined : printPhotos),
    // Here a missing photosOf means printPhotos, so leaving it out does not suppress the pictures
    // as it does in the function above.
    print: (about: AboutCase, photosOf = printPhotos) => print(about, listing, photosOf),
  }) satisfies DocumentTemplate & { print: unknown }

/** Each language of a report has one of these. */
export const conditionReportTemplates = [
  template(fullTemplateKey, { en: 'Condition report', de: 'Zustandsbericht' }, () => true),
  template(
    'condition-report-findings',
    { en: 'Condition report, findings only', de: 'Zustandsbericht, nur Befunde' },
    // Every amount stands there, or the totals would not add up.
    (about, position) => hasAmount(position) || !['GREEN', 'NONE'].includes(lightOf(about, position)),
  ),
]

/** Each photo by what tells it from others, since making its picture takes long. */
const namePhotos: PrintPhotos = async ({ record }, positions) =>
  positions.flatMap((position) =>
    imagesOf(record, position).map(({ id, version, description }) => joined([id, version, description])),
  )

/** Changes with whatever the report's documents would say if they were made now. */
export async function documentsBasis({ world, record }: Omit<AboutCase, 'language'>, report: Report): Promise<string> {
  // Prints each selected language with its own template, but with namePhotos in place of the
  // pictures. A print that throws, say for an open mandatory position, becomes its error text, so
  // the digest can still be made and changes once the position is filled. A template code that
  // matches nothing counts as null.
  const printed = report.locales
    .filter(({ selected }) => selected)
    .map(({ key: locale, template_code }) =>
      conditionReportTemplates
        .find(({ key }) => key === template_code)
        ?.print(inOwnLanguage({ world, record, language: languageIn(locale) }), namePhotos)
        .catch(String),
    )
  // The digest covers the content and order of all these prints. A photo enters by id, version and
  // description, so a replaced picture shows only through a changed id or version.
  return createHash('sha256')
    .update(JSON.stringify(await Promise.all(printed)))
    .digest('hex')
}

/** The app lets nobody pick those for a job, so a case with a report has it among its main documents, too. */
export const conditionReportForJobs: DocumentTemplate = {
  key: 'condition-report-of-case',
  name: { en: 'Condition report', de: 'Zustandsbericht' },
  category: 'ASSESSMENT',
  // An existing report is enough for the offer. One with open mandatory positions is offered as
  // well, and printing it then fails with the message from printableReport.
  isOfferedFor: ({ store }, { id }) => reportsIn(store).get(id) !== undefined,
  async sections(order) {
    // Looks for the report's settings in the language of the order, whether or not that language
    // is selected there.
    const locale = printableReport(order).locales.find(({ key }) => key === localeKeys[order.language])
    const chosen = conditionReportTemplates.find(({ key }) => key === locale?.template_code)
    // If the language has no entry or its code matches no template, the first template is used.
    // That must remain the full report, or findings would be left out unasked.
    const sections = await (chosen ?? conditionReportTemplates[0]!).sections(order)
    // Every section gets the mark, the cover and the photos too, since each has its own title. The
    // sections are copied, not changed.
    const mark = order.document.copy ? wordingOf(order).say(' (copy)', ' (Kopie)') : ''
    return sections.map((section) => ({ ...section, title: section.title + mark }))
  },
}

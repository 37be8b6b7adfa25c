/** The short documents beside a calculation, which the contract page offers. */
import type { Content } from 'pdfmake'
import type { CostLine, Costs } from '../calculation/costs.ts'
import { cents } from '../calculation/money.ts'
import { makersCostsOf } from '../calculation/optimisation.ts'
import { formatted, lineTable, localeFor, reportTexts, sumRows } from '../calculation/reportTables.ts'
import { costsOfType } from '../calculation/resultTypes.ts'
import { toldApart } from '../calculation/sameNames.ts'
import { sayIn, textIn } from '../language.ts'
import type { ContractParty, PartyRole } from '../contracts/contract.ts'
import { carIn } from '../offlineService/contractData.ts'
import { addressLinesOf } from '../contracts/partyAddress.ts'
import { roleNames } from '../contracts/roleNames.ts'
import { facts, heading, paragraph, passages, sums, table } from '../pdf/blocks.ts'
import { colourIn } from '../vehicleCatalogue/wordings.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'
import { noticesOfCalculation } from './notices.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

/** Of a third party perhaps only the plate is known. */
function addressRows({ contract, language }: PrintJob): string[][] {
  // A way that is missing or empty is dropped, so that the joined cell has no blank lines.
  const ways = ({ phone, officePhone, mobile, email }: ContractParty) =>
    [phone, officePhone, mobile, email].filter(Boolean)
  // The rows come in the order in which roleNames lists the roles, whatever the order of the
  // contract's parties.
  return (Object.keys(roleNames) as PartyRole[]).flatMap((role) => {
    const party = contract.parties[role]
    const known = party ? [addressLinesOf(party, contract, language).join('\n'), ways(party).join('\n')] : []
    // A role without a party has an empty list and gives no row, and so does a party of which both
    // address and contact are blank. If one of the two is known, both cells are kept, since the
    // table has three columns and a phone number must not slip under the address.
    return known.some(Boolean) ? [[roleNames[role][language], ...known]] : []
  })
}

function addressList(job: PrintJob): Content[] {
  const say = sayIn(job.language)
  const columns = [
    { title: say('Party', 'Beteiligter') },
    { title: say('Address', 'Anschrift'), isWide: true },
    { title: say('Contact', 'Kontakt') },
  ]
  // The order of the columns has to match that of the cells which addressRows builds: role,
  // address, contact.
  return [table(columns, addressRows(job))]
}

/** Without amounts, so that it can be printed while the result is out of date. */
function inspectionReport({ contract, costs, language }: PrintJob): Content[] {
  const say = sayIn(language)
  const { colour, generalInspection, condition } = contract.vehicleDetails
  // A position without a repair code still gets its row, with an empty second cell.
  const rows = toldApart(costs.lines).map(({ name, position }) => [name[language], position.repairCode ?? ''])
  const columns = [{ title: say('Part or work', 'Teil oder Arbeit'), isWide: true }, { title: say('Code', 'Code') }]
  // The date of the general inspection is cut to year and month and turned round: '2026-05-31'
  // gives ['2026', '05'] and is printed as 05/2026. Without a date the value stays undefined. This
  // document has no hasContent, so it has to cope with a contract on which nothing is marked, and
  // says so in a sentence instead of an empty table.
  return [
    facts([
      [say('Colour', 'Farbe'), colourIn(language, colour)],
      [say('General inspection', 'Hauptuntersuchung'), generalInspection?.split('-', 2).toReversed().join('/')],
    ]),
    ...passages([
      [say('Condition', 'Zustand'), condition],
      [say('Notes', 'Hinweise'), contract.orderComment],
    ]),
    heading(say('Damage found', 'Festgestellte Schäden')),
    rows.length > 0 ? table(columns, rows) : paragraph(say('None is marked yet.', 'Es ist noch keiner markiert.')),
  ]
}

/**
 * Serves both as the test whether there is a notification and as its content, so the two cannot
 * disagree. The process number is made a number first, because includes compares without
 * converting: '1234' would not be found among numbers.
 */
function iflLinesOf({ costs, language }: PrintJob) {
  const listed = carIn(language).addDialogData.iflPositions.map(({ dvn }) => dvn)
  return costs.lines.filter(({ position }) => listed.includes(Number(position.processNumber)))
}

/** Both results have the same lines in the same order. A price is that of all pieces, and one of a used part is no bargain for a new one. */
function optimisationReport({ contract, language }: PrintJob): Content[] {
  const say = sayIn(language)
  // The second result has to exist here. The product's hasContent checks that, so it must be asked
  // before the content is made.
  const [costs, optimised] = [makersCostsOf(contract), costsOfType(contract, 'spo')!]
  const money = (amount: number): string => formatted(amount, language, costs.currency)
  const partIn = ({ partNumber = '', remark }: CostLine): string =>
    remark ? `${partNumber}\n${textIn(language, remark)}` : partNumber
  // The index leads from a line to its counterpart in the other result. This holds only as long as
  // toldApart, too, returns as many lines as it gets and in the same order.
  const rows = toldApart(costs.lines).flatMap((line, index) => {
    const other = optimised.lines[index]!
    // A line whose part number is the same in both results was not replaced. That also leaves out
    // lines which have no part number in either.
    if (other.partNumber === line.partNumber) return []
    const quantity = line.quantity.toLocaleString(localeFor(language, costs.currency))
    // Six cells, in the order of the columns below: name, quantity, original part and its price,
    // alternative part and its price.
    return [[line.name[language], quantity, partIn(line), money(line.parts), partIn(other), money(other.parts)]]
  })
  // One column object stands for both prices, so a change to it affects the two alike.
  const price = { title: `${say('Price', 'Preis')} ${costs.currency}`, isNumber: true }
  const columns = [
    { title: say('Part', 'Teil'), isWide: true },
    { title: say('Quantity', 'Menge'), isNumber: true },
    { title: 'Original' },
    price,
    { title: 'Alternative' },
    price,
  ]
  // The difference of two decimal amounts can carry a tail, as 0.3 - 0.1 gives 0.19999999999999998
  // in JavaScript, so it goes through cents before it is formatted. It is negative if the
  // alternative comes out dearer.
  const saved = money(cents(costs.net - optimised.net))
  // What goes by the price of the parts is saved, too, such as small parts.
  const total = (parts: string, { net }: Costs) => ({
    name: `${reportTexts.net[language]}, ${parts}`,
    amount: money(net),
  })
  return [
    table(columns, rows),
    sums([
      total(say('original parts', 'Originalteile'), costs),
      total(say('alternative parts', 'Alternativteile'), optimised),
      { name: say('Saved without tax', 'Ersparnis ohne MwSt.'), amount: saved, isTotal: true },
    ]),
  ]
}

const acts = ['CalculationOtherPrintActs']

/**
 * With satisfies, each entry is checked against PrintProduct while the exact keys stay known to
 * the type system.
 */
export const sideProducts = {
  PartsOptimisationReport: {
    lnr: 51,
    title: { en: 'Report on the alternative parts', de: 'Bericht über die Alternativteile' },
    acts,
    // Keeps optimisationReport from reading a second result that is not there.
    hasContent: ({ contract }) => costsOfType(contract, 'spo') !== null,
    content: optimisationReport,
  },
  IFLNotificationReportPP: {
    lnr: 52,
    title: { en: 'IFL notification', de: 'IFL-Meldung' },
    acts,
    hasContent: (job) => iflLinesOf(job).length > 0,
    content(job) {
      // Only the lines are exchanged in the copy. Its sums are still those of the whole
      // calculation, which is why just the table is taken from it and no total is printed.
      const { columns, rows } = lineTable({ ...job.costs, lines: iflLinesOf(job) }, job.language, true)
      return [table(columns, rows)]
    },
  },
  CostConsolidationReportPP: {
    lnr: 53,
    title: { en: 'Summary of costs', de: 'Kostenzusammenstellung' },
    acts,
    follows: 'result',
    hasContent: ({ costs }) => costs.lines.length > 0,
    content: (job) => [
      ...noticesOfCalculation(job),
      paragraph(`${reportTexts.currency[job.language]} ${job.costs.currency}.`),
      sums(sumRows(job.costs, job.language)),
    ],
  },
  AddressListPP: {
    lnr: 54,
    title: { en: 'Address list', de: 'Adressliste' },
    acts,
    hasContent: (job) => addressRows(job).length > 0,
    content: addressList,
  },
  InspectionReport: {
    lnr: 55,
    title: { en: 'Inspection report', de: 'Besichtigungsbericht' },
    acts,
    content: inspectionReport,
  },
  CompromiseDeclarationPP,
} satisfies Record<string, PrintProduct>

/** The Italian calculation as the part selection shows it: the table of positions and the four tables of the summary. */
import type { ResultBlock, ResultRow, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import {
  rowIds,
  type Discount,
  type TotalLine,
} from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import { partOf } from '../catalogue.ts'
import { sum } from '../money.ts'
import { present, type Writer } from '../result/writer.ts'
import { hoursIn, priceOf, type ItalianCalculation } from './calculation.ts'
import { trades, type ItalianRow } from './rows.ts'
import { textIn } from '../../language.ts'

export const italiaPositionsHeader = ({ say }: Writer): ResultBlock => ({
  lblPartNo: say('Part number', 'Teilenummer'),
  lblAmount: say('Qty', 'Menge'),
  lblDescription: say('Description', 'Bezeichnung'),
  lblLevel: say('Level', 'Stufe'),
  lblSR: say('SR refit', 'SR Aus/Ein'),
  lblLA: say('LA panel', 'LA Blech'),
  lblVE: say('VE paint', 'VE Lack'),
  lblME: say('ME mech.', 'ME Mech.'),
  lblPartPrice: say('Price', 'Preis'),
  lblDiscountAsterisk: '*',
  lblDiscountType: say('Type', 'Art'),
  lblDiscountPercentage: say('Disc. %', 'Rabatt %'),
  lblPartPriceCorrected: say('Final price', 'Endpreis'),
})

/**
 * The keys are the three words that the pattern in levelText can match, which is why its lookup
 * needs no fallback. A new range must be added in both places.
 */
const rangeNames: Record<string, [english: string, german: string]> = {
  min: ['min', 'min'],
  avg: ['avg', 'Ø'],
  max: ['max', 'max'],
}

/** Positions keep the level of an insurers' time as a code, such as "2avg". */
export const levelText = (level: string | undefined, { say }: Writer): string | undefined =>
  level?.replace(/min|avg|max/, (range) => say(...rangeNames[range]!))

/**
 * The row comes with the user's overwrites already applied. Numbers that exist once, such as the
 * parent process, are taken from its first position, while the repair codes of all positions are
 * strung together: "E" and "L" give "EL".
 */
function positionRow(row: ItalianRow, writer: Writer): ResultRow {
  const { contract, language, money, number } = writer
  const { kind, dvn, positions, price, discount, levels } = row
  const [first] = positions
  // A trade with no hours gets neither time nor level, so a time typed over with 0 loses its "#"
  // here as well. The negative hours of a deduction are not zero and do show.
  const times = trades
    .filter((trade) => row.times[trade])
    .flatMap((trade) => [
      [`time${trade}`, number(row.times[trade], 2)],
      [`level${trade}`, levelText(levels[trade], writer)],
    ])
  // A price that the user has typed has "#" as its level, and the row then no longer counts as a
  // chosen alternative, even if its part number is among them.
  const isAlternative = contract.chosenAlternatives?.includes(row.partNo ?? '') && !levels.PartPrice
  return present({
    aggregateComponentType: kind,
    processNo: dvn?.toString(),
    processNoParent: first!.parentProcessNumber?.toString(),
    descId: first!.processNameTextNumber?.toString(),
    repairCodes: positions.map(({ repairCode }) => repairCode).join(''),
    partNoItalia: row.partNoItalia,
    positionInternal: row.partNoItalia && (partOf(first!)?.side ?? 'C'),
    partNo: row.partNo,
    amount: number(row.quantity),
    description: textIn(language, row.name),
    ...Object.fromEntries(times),
    // A price that the user has set to nothing is none of the catalogue's.
    ...((price || levels.PartPrice) && {
      levelPartPrice: levels.PartPrice,
      partPrice: money(price),
      discountAsterisk: row.discountAsterisk,
      discountType: discount ? row.discountType || 'S' : '',
      discountPercentage: discount ? `${number(discount, 2)} %` : undefined,
      partPriceCorrected: money(priceOf(row)),
    }),
    hasDetails: dvn && times.length > 0 ? 1 : undefined,
    optimizedPart: isAlternative ? 'common.lbl.yes' : undefined,
  })
}

/**
 * Every identifier that reaches named in summaryOf needs an entry here: a missing one is spread as
 * undefined, which throws and leaves no result at all.
 */
const rowNames: Record<string, [english: string, german: string]> = {
  [rowIds.multiLayer]: ['Several layers', 'Mehrschichtlack'],
  [rowIds.allLayers]: ['Finish, at most 3 hours', 'Finish, höchstens 3 Std.'],
  [rowIds.body]: ['Bodywork (SR, LA)', 'Karosserie (SR, LA)'],
  [rowIds.paint]: ['Painting (VE)', 'Lackierung (VE)'],
  [rowIds.mechanic]: ['Mechanical (ME)', 'Mechanik (ME)'],
  [rowIds.work]: ['Labour', 'Arbeitslohn'],
  [rowIds.parts]: ['Parts', 'Ersatzteile'],
  [rowIds.material]: ['Paint material', 'Lackmaterial'],
  [rowIds.consumables]: ['Consumables, extras', 'Kleinersatzteile, Nebenkosten'],
  [rowIds.bench]: ['Straightening bench', 'Richtbank'],
  [rowIds.waste]: ['Waste disposal', 'Entsorgung'],
  [rowIds.subtotal]: ['Subtotal', 'Zwischensumme'],
  [rowIds.total]: ['Total', 'Gesamt'],
}

/**
 * The lists in input and those in figures belong together by index: entry 2 of input.totals gets
 * its amounts from entry 2 of figures.totals, and likewise for work and lacquer. Filtering or
 * sorting one without the other would put amounts beside the wrong names.
 */
function summaryOf(calculation: ItalianCalculation, writer: Writer): ResultBlock {
  const { rows, paintSupplements, input, figures, lines, isLabourCharged } = calculation
  const { language, money, say } = writer
  // Null means that there is nothing to show, such as the hourly wage of a flat line. Passing it
  // on keeps it from looking like an amount of 0.
  const optional = (value: number | null): string | null => (value === null ? null : money(value))
  // The unit follows the number after one space, which withFurther relies on when it replaces the
  // first space in this text.
  const discountText = ({ disc, type }: Discount): string | null => (disc === null ? null : `${money(disc)} ${type}`)
  const named = (identifier: string): ResultRow => ({ identifier, description: say(...rowNames[identifier]!) })
  /** The summary takes it off after the discount that the user can type, and so must say it. */
  const withFurther = (identifier: string, further: Discount | undefined): ResultRow => {
    const text = further && discountText(further)
    // A negative discount is a surcharge. With a disc of -5 in percent the text starts with "-",
    // so the hyphen is cut off and the note gets "+" instead; a disc of 5 gets the minus sign. The
    // no-break space keeps number and unit on one line.
    const [isSurcharge, shown] = [Boolean(text?.startsWith('-')), text?.replace(/^-/, '').replace(' ', '\u00A0')]
    const ofPaint = identifier === rowIds.paint || identifier === rowIds.material
    const kind = ofPaint ? say('common discount', 'gemeinsamer Rabatt') : say('graduated rate', 'Staffel')
    // Without a further discount this text is meaningless, but it is used only where text is set.
    const note = `${kind} ${isSurcharge ? '+' : '−'}${shown}`
    const { description } = named(identifier)
    // The note goes into the description for the reader, and the bare text is kept in further with
    // its original sign.
    return { identifier, description: text ? `${description}, ${note}` : description, further: text ?? undefined }
  }
  const amounts = ({ net, netCorrected, vat, gross }: TotalLine): ResultRow => ({
    net: money(net),
    netCorrected: money(netCorrected),
    vat: money(vat),
    gross: money(gross),
  })
  const bold = { row_bold: 'true' }
  const labels = {
    lblDescription: say('Description', 'Bezeichnung'),
    lblHours: say('Hours', 'Stunden'),
    lblDiscount: say('Discount', 'Rabatt'),
  }
  // Rows of input.lacquer without an identifier find their name here by position. They must
  // therefore come first, the base time before the supplements, in the order of paintSupplements.
  // With two supplements, indexes 0 to 2 are named here and the rows with identifiers start at 3.
  const fixedTimes = [say('Base time', 'Grundzeit'), ...paintSupplements.map(({ name }) => textIn(language, name))]
  const lacquer = input.lacquer.map(({ identifier, percentage }, index) => ({
    ...(identifier ? { ...named(identifier), percentage: optional(percentage) } : { description: fixedTimes[index] }),
    hours: money(figures.lacquer[index]!),
  }))
  // It is shown only below at least one row; without any, the list of the painting table stays
  // empty.
  const lacquerSum = { description: say('Sum', 'Summe'), hours: money(figures.lacquerTotal), ...bold }
  // In the rows below, later spreads win. In the labour table the description of a lump sum
  // replaces the one from withFurther, whose further field remains, and the text for labour that
  // is not charged replaces both for the bodywork.
  return {
    Totals: {
      ...labels,
      lblSubBlockTitle: say('Totals', 'Summen'),
      lblNet: say('Net', 'Netto'),
      lblNetCorrected: say('After discount', 'Nach Rabatt'),
      lblVat: say('VAT', 'MwSt.'),
      lblGross: say('Gross', 'Brutto'),
      // The rates may have changed it since the page was opened.
      vatRate: input.vat,
      listData: [
        ...input.totals.map(({ identifier, discount, further }, index) => ({
          ...withFurther(identifier, further),
          ...amounts(figures.totals[index]!),
          discount: discountText(discount),
        })),
        { ...named(rowIds.subtotal), ...amounts(figures.subtotal), ...bold },
        {
          ...withFurther(rowIds.total, input.further),
          ...amounts(figures.total),
          discount: discountText(input.discount),
          ...bold,
        },
      ],
    },
    Base: {
      lblSubBlockTitle: say('Sums of the positions', 'Summen der Positionen'),
      lblDismount: 'SR',
      lblRepair: 'LA',
      lblLacquer: 'VE',
      lblMechanical: 'ME',
      lblParts: say('Parts', 'Ersatzteile'),
      dismountTime: money(hoursIn(rows, 'SR')),
      repairTime: money(hoursIn(rows, 'LA')),
      lacquerTime: money(hoursIn(rows, 'VE')),
      mechanicalTime: money(hoursIn(rows, 'ME')),
      parts: money(sum(lines.map(({ parts }) => parts))),
    },
    Lacquer: {
      ...labels,
      lblSubBlockTitle: say('Painting time', 'Lackierzeit'),
      lblPercentage: say('Percent', 'Prozent'),
      listData: lacquer.length > 0 ? [...lacquer, lacquerSum] : [],
    },
    Work: {
      ...labels,
      lblSubBlockTitle: say('Labour', 'Arbeitslohn'),
      lblWagePerHour: say('Per hour', 'Je Stunde'),
      lblTotalCorrected: say('Amount', 'Betrag'),
      listData: [
        ...input.work.map(({ identifier, wage, flat, discount, further }, index) => ({
          ...withFurther(identifier, further),
          ...(flat !== undefined && {
            flat: money(flat),
            description:
              identifier === rowIds.paint
                ? say('Painting, lump sum', 'Lackierung, pauschal')
                : say('Labour, lump sum', 'Arbeitslohn, pauschal'),
          }),
          ...(identifier === rowIds.body &&
            !isLabourCharged && { description: say('Labour, not charged', 'Arbeitslohn, nicht berechnet') }),
          hours: money(figures.work[index]!.hours),
          wagePerHour: flat === undefined ? optional(wage) : null,
          discount: discountText(discount),
          total: optional(figures.work[index]!.total),
        })),
        { identifier: rowIds.work, description: say('Sum', 'Summe'), total: money(figures.workTotal), ...bold },
      ],
    },
  }
}

/** Null when nothing was calculated. */
export function italianTreeOf(calculation: ItalianCalculation, writer: Writer): ResultTree | null {
  // This check comes first so that no summary of zeros is built for an empty calculation.
  if (calculation.rows.length === 0) return null
  // The order of the rows is kept, so the corrections that italianRowsOf has put last stay at the
  // end of the table.
  const listData = calculation.rows.map((row) => positionRow(row, writer))
  return {
    ItaliaPositions: { ...italiaPositionsHeader(writer), listData },
    ItaliaSummary: summaryOf(calculation, writer),
  }
}

/** The blocks that list what counts: parts, additional costs, work and painting. A line may stand in several of them. */
import type { ResultBlock, ResultRow, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import { isPrePress } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/variantFormula.ts'
import { lacquerFactorName } from '../../costRates/rates.ts'
import { nameOf, partOf, partsWithin } from '../catalogue.ts'
import type { Block, CostLine, Costs } from '../costs.ts'
import { dentMethodOf, isPressingPriced } from '../hail.ts'
import { countedDentsOf, isHailRepair } from '../hail/dentWork.ts'
import { lacksPrice, lacksTime, lacksTypedPrice } from '../invalidProcesses.ts'
import { sum, sumOfHours } from '../money.ts'
import { isPainting, materialModes, paintRatesOf } from '../paint.ts'
import { paidAs } from '../trade.ts'
import { discountOf } from '../work.ts'
import { deductedFrom } from '../lineDeductions.ts'
import { catalogueLevelOf, levelCodeOf, withShownLevel } from '../paintLevels.ts'
import { rowOf, totalOf, tradeOf } from './rows.ts'
import { group, type Writer } from './writer.ts'
import { textIn } from '../../language.ts'

const GRAPHICAL = 1

/**
 * Keeps the order of the lines, not that of the blocks named. A line of a block that isn't named
 * drops out without a trace.
 */
const inBlocks = (lines: CostLine[], ...blocks: Block[]): CostLine[] =>
  lines.filter(({ block }) => blocks.includes(block))

const subTitles = ({ say }: Writer) => ({
  maintenance: { lblSubBlockTitle: say('Maintenance', 'Wartung') },
  hail: { lblSubBlockTitle: say('Hail damage', 'Hagelschaden') },
})

/** A part that is given away, or whose price is not known, is still a part. The further lines of an Italian one have no part number. */
const isPartForNothing = ({ position, partNumber, unitPrice, additional }: CostLine): boolean =>
  !additional &&
  (unitPrice !== 0 ||
    lacksTypedPrice(position) ||
    (partNumber !== undefined &&
      position.type === GRAPHICAL &&
      position.repairCode === 'E' &&
      Boolean(partOf(position))))

/**
 * The amount alone won't do as a test: a part with a unit price of 40 and an amount of 0 must
 * still be listed.
 */
export const partLinesOf = ({ lines }: Pick<Costs, 'lines'>): CostLine[] =>
  lines.filter((line) => line.parts !== 0 || isPartForNothing(line))

/** Follows the name of goods whose amount is not quantity times price, and of painting that is not its time and material. */
export function discountNote({ position }: CostLine, { number }: Pick<Writer, 'number'>): string {
  // The sign is turned round, as a discount lowers the price: 10 gives " (−10 %)", and −5, a
  // surcharge, gives " (+5 %)". Zero or no discount gives an empty string, so callers can append
  // the note unchecked.
  const discount = discountOf(position)
  return discount ? ` (${discount > 0 ? '−' : '+'}${number(Math.abs(discount))} %)` : ''
}

/**
 * The kind is also the name of the field on the line that holds the amount. It picks the lines as
 * well as filling the total, so a line with both amounts stands in both blocks, each time with its
 * own.
 */
function goodsBlock(lines: CostLine[], kind: 'parts' | 'additional', title: string, writer: Writer) {
  const { contract, money, number, say, table } = writer
  // Parts that cost nothing are kept by partLinesOf; additional costs of zero are dropped.
  const own = kind === 'parts' ? partLinesOf({ lines }) : lines.filter(({ additional }) => additional !== 0)
  const rows = (...blocks: Block[]): ResultRow[] =>
    inBlocks(own, ...blocks).map((line) => {
      // The fields for a lacking price are spread last, so they override both the unit price and
      // the total set before them.
      const row = rowOf(line, writer)
      return {
        ...row,
        description: row.description + discountNote(line, writer),
        partNo: line.partNumber,
        partNoInternal: line.partNumber?.replaceAll(' ', ''),
        amount: number(line.quantity),
        // An outside firm may be paid a flat price or by the hour.
        pricePerUnit: line.unitPrice === 0 && line[kind] !== 0 ? undefined : money(line.unitPrice),
        total: money(line[kind]),
        // The app shows no messages, so the row itself says what the total lacks.
        ...(lacksPrice(line.position, contract) && { pricePerUnit: undefined, total: say('No price', 'Preis fehlt') }),
      }
    })
  const { maintenance, hail } = subTitles(writer)
  // Only the parts block shows wear; otherwise the same deduction would be listed a second time
  // under the additional costs. It is taken from all lines, not from those picked above.
  const worn = kind === 'parts' ? deductedFrom(lines, 'wear') : []
  // These rows are built without rowOf and carry the amount deducted, not the price that is left.
  // They count on each wear deduction having a percentage.
  const wearRows = worn.map(({ line, deduction }) => ({
    repairCode: line.position.repairCode,
    processNo: line.position.processNumber?.toString(),
    description: textIn(writer.language, line.name),
    partNo: line.partNumber,
    pricePerUnit: money(line.unitPrice),
    wearPercent: number(deduction.percent!),
    wearApplied: money(deduction.amount),
  }))
  return group(
    {
      Common: table(rows('common', 'goodwill')),
      CommonWithWear: table(wearRows, {
        lblSubBlockTitle: writer.say('Wear, deducted after the total', 'Abnutzung, nach der Endsumme abgezogen'),
      }),
      Maintenance: table(rows('maintenance'), maintenance),
      Hail: table(rows('hail'), hail),
    },
    { lblBlockTitle: title },
  )
}

/**
 * A position that is painting itself counts even at zero, unless it carries an additional cost.
 * Any other counts as soon as it has paint time or a paint amount: with 2 hours of work and 0.5 of
 * painting, it stands under both labour and painting.
 */
export const isPaintWork = (line: CostLine): boolean =>
  isPainting(line.position) ? !line.additional : Boolean(line.paintHours || line.paintLabor || line.paintMaterial)

/** A position that costs nothing yet stands here too, so that the user sees it. */
export const isWork = (line: CostLine): boolean =>
  Boolean(line.hours || line.labor) || (totalOf(line) === 0 && !line.unitPrice && !isPaintWork(line))

/**
 * The text replaces the amount only when it is zero and the time is lacking. A zero for any other
 * reason is printed as money.
 */
const workAmount = ({ position }: CostLine, amount: number, { contract, money, say }: Writer): string =>
  amount === 0 && lacksTime(position, contract) ? say('No time', 'Zeit fehlt') : money(amount)

/**
 * Trade and level belong to the time, so a line with labour but no hours, such as a flat wage,
 * shows neither. The total is the labour alone; parts and paint of the same line stand in their
 * own blocks.
 */
const workRow = (line: CostLine, writer: Writer): ResultRow => ({
  ...rowOf(line, writer),
  workType: line.hours ? tradeOf(line, writer) : undefined,
  workLevel: line.hours ? String(paidAs(line.position).workLevel) : undefined,
  ...writer.time(line.hours),
  total: workAmount(line, line.labor, writer),
})

export function optionalRow(line: CostLine, writer: Writer): ResultRow {
  // The total must follow the spread, since it replaces the one of workRow: the whole line rather
  // than its labour, and in brackets because it doesn't count.
  return {
    ...workRow(line, writer),
    optional: 1,
    parentProcessNo: line.position.parentProcessNumber ?? undefined,
    total: `(${writer.money(totalOf(line))})`,
  }
}

export const dentsOf = ({ position }: Pick<CostLine, 'position'>): number => countedDentsOf(position)

export function hailRow(line: CostLine, writer: Writer): ResultRow {
  const { position } = line
  // A replacement gets a plain row without a count of dents, which later puts it in the table
  // without dents.
  if (!isHailRepair(position)) return workRow(line, writer)
  // A count of zero becomes undefined, and hailBlocks sorts the rows by whether the count is
  // there.
  const dents = dentsOf(line)
  return {
    ...workRow(line, writer),
    dentsCount: dents ? writer.number(dents) : undefined,
    ...(!isPressingPriced(position, writer.contract) && { total: writer.say('No price', 'Preis fehlt') }),
  }
}

/** The Commission's rows show no time; it is added up below them, by the kind of work. A flat wage has none. */
function commissionSums(lines: CostLine[], writer: Writer): ResultRow[] {
  // Lines without hours are left out before grouping, so their dents are missing from the sums as
  // well. The key is a boolean, which makes two sums at most.
  const timed = Map.groupBy(
    lines.filter(({ hours }) => hours),
    ({ position }) => isPrePress(position),
  )
  // The sums stand in the order in which the kinds first occur. If no line of a kind has dents,
  // the count stays undefined and the sum goes to the table without dents.
  return [...timed].map(([isPulled, own]) => ({
    description: isPulled ? writer.say('Pulling', 'Vorziehen') : writer.say('Pressing', 'Drücken'),
    dentsCount: own.some(dentsOf) ? writer.number(sum(own.map(dentsOf))) : undefined,
    ...writer.time(sumOfHours(own.map(({ hours }) => hours))),
  }))
}

/** Each method has a block of its own. A replacement stands with those that have none. */
function hailBlocks(lines: CostLine[], writer: Writer): Record<string, ResultBlock | undefined> {
  const { contract, say, table, timeSystem } = writer
  const hail = subTitles(writer).hail.lblSubBlockTitle
  // The keys must match the block names that dentMethodOf gives; a name that isn't here would
  // leave its block with an undefined title.
  const titles = {
    HailPrePress: hail,
    HailGerComm: `${hail}, ${say('German Commission', 'Deutsche Kommission')}`,
    HailBvat: `${hail}, BVAT`,
  }
  const byBlock = Map.groupBy(lines, ({ position }) =>
    isHailRepair(position) ? dentMethodOf(position, contract).block : 'HailPrePress',
  )
  // Builds the two table names around the start and the end: "Sum" and the time system give
  // SumWithDents and SumWithoutDents, each followed by the time system. The Commission's own rows
  // pass an empty end, as they show no time.
  const byDents = (rows: ResultRow[], start: string, end: string, members?: ResultBlock) => ({
    [`${start}WithDents${end}`]: table(
      rows.filter(({ dentsCount }) => dentsCount),
      members,
    ),
    [`${start}WithoutDents${end}`]: table(
      rows.filter(({ dentsCount }) => !dentsCount),
      members,
    ),
  })
  const sumTitle = { lblSubBlockTitle: say('Times added up', 'Summe der Zeiten') }
  const blocks = [...byBlock].map(([name, own]) => {
    const rows = own.map((line) => hailRow(line, writer))
    const tables =
      name === 'HailGerComm'
        ? { ...byDents(rows, '', ''), ...byDents(commissionSums(own, writer), 'Sum', timeSystem, sumTitle) }
        : byDents(rows, '', timeSystem)
    return [name, group(tables, { lblSubBlockTitle: titles[name] })] as const
  })
  // A method without lines has no key here, so workBlock can spread the result beside its own
  // tables.
  return Object.fromEntries(blocks)
}

function workBlock({ lines, possibleLines }: Costs, writer: Writer) {
  const { say, table, timeSystem } = writer
  const rows = (...blocks: Block[]): ResultRow[] =>
    inBlocks(lines.filter(isWork), ...blocks).map((line) => workRow(line, writer))
  // Optional rows come from the possible lines and are added after the common ones. They skip the
  // isWork test, so each optional line is shown.
  const optional = inBlocks(possibleLines, 'optional').map((line) => optionalRow(line, writer))
  const { maintenance } = subTitles(writer)
  return group(
    {
      Common: group({ [timeSystem]: table([...rows('common', 'goodwill'), ...optional]) }),
      Maintenance: group({ [timeSystem]: table(rows('maintenance')) }, maintenance),
      ...hailBlocks(inBlocks(lines.filter(isWork), 'hail'), writer),
    },
    { lblBlockTitle: say('Labour', 'Arbeitslohn') },
  )
}

/**
 * The place in this list is the level that catalogueLevelOf returns: 0 finds "No paint" and 4
 * finds "New part". Changing the order would put the wrong text on every level.
 */
const lacquerLevels: [string, string][] = [
  ['No paint', 'Keine Lackierung'],
  ['Surface', 'Oberfläche'],
  ['Repair up to 50 %', 'Reparatur bis 50 %'],
  ['Repair over 50 %', 'Reparatur über 50 %'],
  ['New part', 'Neuteil'],
  ['Bare plastic', 'Kunststoff roh'],
]

/**
 * Used for common, hail and spot repair alike. The wage per unit is the hourly wage divided by the
 * units of an hour: a wage of 120 at 10 units gives 12. The total is paint labour plus material,
 * without other work on the same line.
 */
export function lacquerRow(line: CostLine, writer: Writer): ResultRow {
  const { money, say } = writer
  const painted = withShownLevel(line.position, writer.contract)
  // Spot repairs have no level. Where the catalogue gives none, −1 finds nothing in the list, and
  // both level fields stay undefined. The test must be for null, not for falsy, because 0 is a
  // level of its own.
  const level = painted.repairCode === 'C' ? undefined : lacquerLevels[catalogueLevelOf(painted, writer.contract) ?? -1]
  const row = rowOf(line, writer)
  return {
    ...row,
    description: row.description + discountNote(line, writer),
    lacquerLevel: level && levelCodeOf(painted, writer.contract),
    lacquerLevelDesc: level && say(...level),
    ...writer.time(line.paintHours),
    wagePerHour: money(line.paintWage),
    wagePerUnit: money(line.paintWage / writer.unitsPerHour),
    wageLacquerAndMaterialHours: money(line.paintWage),
    wageCosts: money(line.paintLabor),
    materialCosts: money(line.paintMaterial),
    total: workAmount(line, sum([line.paintLabor, line.paintMaterial]), writer),
  }
}

/** The block of the chosen method, with its rows in the table that fits how the material is paid. */
function methodBlock(lines: CostLine[], writer: Writer): Record<string, ResultBlock | undefined> {
  const { contract, say, table, timeSystem } = writer
  const rows = lines.map((line) => lacquerRow(line, writer))
  const { materialMode } = paintRatesOf(contract.costRateFactors)
  const apart = materialMode === materialModes.shareOfWage ? 'SeparateMatPercent' : 'SeparateMaterial'
  // The time system is appended in each case, hence the brackets. No mode means that the material
  // is included, a share of the wage gives SeparateMatPercent, and any other mode
  // SeparateMaterial.
  const byMaterial = (materialMode === undefined ? 'IncludedMaterial' : apart) + timeSystem
  // Only the first two methods distinguish how the material is paid. The table of Centro Zaragoza
  // doesn't depend on the time system either.
  const methods: Record<string, [block: string, table: string, title: string]> = {
    EuroLacquerFactor: ['EuroLacquer', byMaterial, say('Eurolack', 'Eurolack')],
    ManufacturerLacquerFactor: ['ManufacturerSpecific', byMaterial, say('Manufacturer’s method', 'Herstellerlack')],
    AztLacquerFactor: ['AZT', timeSystem, 'AZT'],
    CzLacquerFactor: ['CentroZaragoza', 'Common', 'Centro Zaragoza'],
    CesvimapLacquerFactor: ['Cesvimap', timeSystem, 'Cesvimap'],
  }
  // A factor name that isn't in the list means that no method applies, and the rows go to the flat
  // block instead.
  const method = methods[lacquerFactorName(contract.costRateFactors)]
  if (!method) return { LacquerFlat: table(rows, { lblSubBlockTitle: say('Entered by hand', 'Manuell erfasst') }) }
  const [block, name, lblSubBlockTitle] = method
  return { [block]: group({ [name]: table(rows) }, { lblSubBlockTitle }) }
}

function lacquerBlock({ lines }: Costs, writer: Writer) {
  const { say, table, timeSystem } = writer
  // Hail is tested first, so a spot repair within the hail block stays with the hail. Painting
  // from maintenance or goodwill has no group of its own and lands in the common one.
  const kindOf = ({ block, position }: CostLine) =>
    block === 'hail' ? 'hail' : position.repairCode === 'C' ? 'spot' : 'common'
  // groupBy leaves out a kind that has no lines, so each needs its empty default.
  const { common = [], hail = [], spot = [] } = Object.groupBy(lines.filter(isPaintWork), kindOf)
  return group(
    {
      ...methodBlock(common, writer),
      HailPrePress: group(methodBlock(hail, writer), subTitles(writer).hail),
      SpotRepair: group(
        { [timeSystem]: table(spot.map((line) => lacquerRow(line, writer))) },
        { lblSubBlockTitle: say('Spot repair', 'Spot-Repair') },
      ),
    },
    { lblBlockTitle: say('Painting', 'Lackierung') },
  )
}

/** By the new part: the smaller ones that come with it. */
export function combinationsOf({ lines }: Costs, { language, say }: Writer): ResultTree['partCombinations'] {
  const entries = lines.flatMap(({ position: { processNumber, repairCode } }) => {
    // Only a replacement brings smaller parts along; any other repair code gives an empty list and
    // so no entry.
    const contained = repairCode === 'E' ? partsWithin(Number(processNumber)) : []
    const listData = contained.map((number) => ({
      processNo: String(number),
      description: textIn(language, nameOf({ type: 1, processNumber: number })),
      total: say('included', 'enthalten'),
    }))
    // The key is the process number followed by the repair code, such as 1234E. Two replacements
    // with the same number share it, and the later one stands. The outer brackets are needed
    // because flatMap removes one level.
    return listData.length > 0 ? [[`${processNumber}E`, { listData }] as const] : []
  })
  return Object.fromEntries(entries)
}

/**
 * Each block gets all the lines and picks its own, which is how one line comes to stand in
 * several. Adding up the blocks' rows is therefore no way to check a total.
 */
export const positionBlocks = (costs: Costs, writer: Writer): ResultTree => ({
  Parts: goodsBlock(costs.lines, 'parts', writer.say('Parts', 'Ersatzteile'), writer),
  AdditionalCosts: goodsBlock(costs.lines, 'additional', writer.say('Additional costs', 'Nebenkosten'), writer),
  Work: workBlock(costs, writer),
  Lacquer: lacquerBlock(costs, writer),
  partCombinations: combinationsOf(costs, writer),
})

/** The amounts of a contract, from everything that shows them: what the pages get, through the functions that arrange it there. */
import type { ResultData, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import { asBlock, blockAt, treeOf } from '../../../www/zod/calcResult/util/calcResultHelper/blocks.ts'
import type { ResultPageData } from '../../../www/zod/mervalo/calcResultMain/records.ts'
import type { OlderResultData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import type { ContractListData } from '../../../www/zod/standIn/records.ts'
import { calculationResultData } from '../../../www/zod/zaziduvarureriv/model/calculationResultData.ts'
import { existingRows } from '../../../www/zod/zaziduvarureriv/presenter/calcResultSticky/rows.ts'
import { rowIds } from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { centsListed, centsOf, sumOfRows } from '../../web/testing/olderResult.ts'
import { isItalian } from '../calculate.ts'
import type { Adjustment, Costs } from '../costs.ts'
import { calcTypeIds, resultsOf, type ResultType } from '../resultTypes.ts'
import { askPartSelection, type Desk } from './desk.ts'
import { openPartSelectionOnDevice, type PartSelection } from './partSelection.ts'
import { wrongOrders, wrongPrices, wrongReplacements } from './parts.ts'
import { rowsIn, type ResultPage } from './rows.ts'

/**
 * In cents, so that they can be compared. `listed` is what the positions add up to, `rows` the same with surcharges and discounts, but
 * for what only the summary shows.
 */
function amountsOf(costs: Costs) {
  const { adjustments } = costs
  const adjusted = (counted: Adjustment[]): number => sumOfRows([counted], ({ amount }) => amount)
  // `listed` takes all adjustments back out of the net, `rows` only the rounding. With a net of
  // 100.00, a surcharge of 10.00 and a rounding of 0.02, `listed` is 8998 and `rows` is 9998.
  return {
    parts: centsOf(costs.parts),
    additional: centsOf(costs.additional),
    labor: centsOf(costs.labor),
    paint: centsOf(costs.paint),
    onAll: centsOf(costs.totalDiscount),
    net: centsOf(costs.net),
    gross: centsOf(costs.gross),
    claim: centsOf(costs.claim.gross),
    listed: centsOf(costs.net) - adjusted(adjustments),
    rows: centsOf(costs.net) - adjusted(adjustments.filter(({ kind }) => kind === 'rounding')),
  }
}
type Amounts = ReturnType<typeof amountsOf>
/**
 * A view leaves out what it does not show, and `differingAmounts` compares only the keys that are
 * there. A key whose value is undefined is still compared, and so reported.
 */
type Shown = Partial<Record<ResultType, Partial<Amounts>>>
type View = (desk: Desk, page: ResultPage) => Promise<Shown>

const typesOf = ({ contract }: Desk): ResultType[] => resultsOf(contract()).map(({ type }) => type)

/**
 * Reads one type after the other, not all at once, since `read` may switch the type on the desk
 * and then read what depends on it.
 */
async function byType(desk: Desk, read: (type: ResultType) => Promise<Partial<Amounts>>): Promise<Shown> {
  const shown: Shown = {}
  // The older page ends with the type that it begins with, so that a check leaves no trace.
  for (const type of typesOf(desk).toReversed()) shown[type] = await read(type)
  return shown
}

/**
 * Keyed by the English descriptions of the rows, so the tree has to be in English. A row with any
 * other description is skipped. Two descriptions lead to `claim`; if both have a row, the later
 * one counts.
 */
const totalNames: Record<string, keyof Amounts | undefined> = {
  Parts: 'parts',
  'Additional costs': 'additional',
  Labour: 'labor',
  Painting: 'paint',
  'Surcharges and discounts': 'onAll',
  'Repair cost without tax': 'net',
  'Repair cost': 'gross',
  'After deductions': 'claim',
  'After the excess': 'claim',
}

/** An amount of 0 has no row. */
function amountsInTree(tree: ResultTree): Partial<Amounts> {
  const totals = rowsIn(blockAt(tree, ['Summary', 'Totals'])).flatMap(({ description, total }) => {
    const name = totalNames[description!]
    return name ? [[name, centsOf(total)] as const] : []
  })
  // The zeros come first, so that a row that exists replaces its zero and a missing one is
  // compared as 0.
  const shown: Partial<Amounts> = {
    parts: 0,
    additional: 0,
    labor: 0,
    paint: 0,
    onAll: 0,
    ...Object.fromEntries(totals),
  }
  const positions = ['Parts', 'AdditionalCosts', 'Work', 'Lacquer'].flatMap((name) => rowsIn(asBlock(tree[name])))
  // Optional rows and those with wear applied are listed among the positions, but counting them
  // would keep the sum from matching `listed` of `amountsOf`.
  const counted = positions.filter(({ optional, wearApplied }) => !optional && !wearApplied)
  // `claim` starts as the gross and is replaced if the totals have a row for it: a gross of
  // 1500.00 with 1350.00 after the excess gives 135000, without that row 150000.
  return { claim: shown.gross, ...shown, listed: sumOfRows([counted], ({ total }) => total) }
}

/**
 * `calculationResultData` is shared by all callers, and `existingRows` takes its rows from there.
 * So it is reset before it is filled, lest values of an earlier record remain, and nothing is
 * awaited between filling and reading.
 */
function floatingAmounts(record: object): Partial<Amounts> {
  calculationResultData.resetToDefaults()
  calculationResultData.initializeData(record)
  const rows = Object.fromEntries(existingRows().map(({ id, amount }) => [id, centsOf(amount)]))
  // Painting may be split over several rows, and those that are missing count as 0: work of 234.60
  // and material of 85.16 give 23460 + 8516 = 31976.
  const { lacquerWork = 0, lacquerWorkInclMat = 0, lacquerMaterial = 0 } = rows
  return {
    parts: rows.parts ?? 0,
    additional: rows.addCosts ?? 0,
    labor: rows.work ?? 0,
    paint: lacquerWork + lacquerWorkInclMat + lacquerMaterial,
    net: rows.totalNet,
    gross: rows.totalGross,
    claim: rows.totalGrossDisc ?? rows.totalGross,
  }
}

/**
 * This page keeps wages and goodwill apart, while `Costs` has one sum for labour, so they are
 * added here. `rows` comes from the single lines of the page instead of its summary, which checks
 * the two against each other.
 */
function amountsOnOlderPage(data: OlderResultData): Partial<Amounts> {
  const { summary = {} } = data
  return {
    parts: centsOf(summary.summaryMaterialTotal),
    additional: centsOf(summary.summaryAdditionalCostsTotal),
    labor: centsOf(summary.summaryWageTotal) + centsOf(summary.summaryGoodwillSystemTotal),
    paint: centsOf(summary.summaryLacquerTotal),
    onAll: centsOf(summary.summarySurchargesDiscountsTotal),
    net: centsOf(summary.summaryTotalNet),
    gross: centsOf(summary.summaryTotalGross),
    claim: centsOf(summary.franchiseTotalGross ?? summary.summaryTotalGross),
    rows: centsListed(data),
  }
}

const resultOf = (desk: Desk) => askPartSelection<{ calculationResultData: ResultData }>(desk, 'reload')

const resultPageOf = async ({ web }: Desk): Promise<ResultPage> =>
  (await web.page<ResultPageData>('calculationResultPage')).data.calculationResult

/** Nothing for a contract without a case. */
export async function ownCalculation({ app, contract, id }: Desk): Promise<Calculation | undefined> {
  const { caseId } = contract()
  if (!caseId) return undefined
  const { content } = await app<{ content: Calculation[] }>('GET', `cases/${caseId}/calculations`)
  // The id of the desk is a string, so the number is turned into one before the strict comparison.
  // A case without a calculation for this contract gives undefined, too.
  return content.find((own) => String(own.zav_contract_number) === id)
}

/**
 * Loads the list anew on each call, so that it shows the effect of a call made just before. The
 * contract has to be in the list, or reading its total throws.
 */
export const rowInList = async ({ web, id }: Desk) =>
  (await web.page<ContractListData>('contractListPage')).data.contracts.find((own) => own.id === id)!

const printed: Record<ResultType, string> = {
  common: 'CalculationResultCommonReportPP',
  glass: 'CalculationResultGlassReportPP',
  spo: 'CalculationResultCommonReportSPO',
}

/**
 * The key of a view begins each message about it. A view that does not apply to the contract
 * returns an empty object, and nothing is compared for it.
 */
const views: Record<string, View> = {
  async 'the floating sum'(desk) {
    const { calculationResultData: shown } = await resultOf(desk)
    // The floating sum shows a single type. If its default is none of the types of this contract,
    // the amounts are compared with those of `common`.
    const type = typesOf(desk).find((own) => own === shown.defaultCalculationResult) ?? 'common'
    return { [type]: floatingAmounts(shown) }
  },

  'the sum on a device': async ({ device }) => ({
    common: floatingAmounts(device('getCalculationPreview', { modifications: {} })),
  }),

  'the result page': (desk, page) => byType(desk, async (type) => amountsInTree(treeOf(page, type)!)),

  async 'the Italian summary'(desk) {
    if (!isItalian(desk.contract())) return {}
    const { italyCommon } = (await resultOf(desk)).calculationResultData as { italyCommon?: ResultTree }
    const rows = rowsIn(blockAt(italyCommon, ['ItaliaSummary', 'Totals']))
    const total = rows.find(({ identifier }) => identifier === rowIds.total)!
    return { common: { net: centsOf(total.netCorrected), gross: centsOf(total.gross) } }
  },

  'the older result page': (desk) =>
    byType(desk, async (type) => {
      // The call switches the type and its answer already holds the data for it, so the page need
      // not be loaded again.
      const fields = { calcType: String(calcTypeIds[type]) }
      const answer = await desk.older.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcType', fields)
      return amountsOnOlderPage(((await answer.json()) as { updData: OlderResultData }).updData)
    }),

  async 'the older protocol'({ older, contract }) {
    const { protocol } = (await older.page<OlderResultData>('calculationResultPage')).data
    // Grouped by the id of the type, so that each result finds its own entry. A type without an
    // entry in the protocol is left out of the comparison.
    const totals = Object.groupBy(protocol?.summaryCalcType ?? [], ({ calcType }) => calcType)
    const shown = resultsOf(contract()).flatMap(({ id, type }) => {
      const own = totals[id]?.[0]
      const gross = centsOf(own?.summaryTotalGrossForCalcType)
      const claim = own?.summaryTotalGrossAfterDiscounts
      return own ? [[type, { gross, claim: claim ? centsOf(claim) : gross }] as const] : []
    })
    return Object.fromEntries(shown)
  },

  async 'the case'(desk) {
    const own = await ownCalculation(desk)
    if (!own) return {}
    const { casedata } = await desk.app<{ casedata: CaseRecord }>('GET', `cases/${desk.contract().caseId}`)
    const { calculations, result } = casedata
    const isSelected = calculations.selected === own.id
    // The selected calculation is read from the result of the case, any other from its own record,
    // and the two name their fields differently: `costs_parts` becomes `costs_parts_zav` in the
    // first and `result_costs_parts` in the second.
    const amount = (name: string): number =>
      centsOf(isSelected ? result.calculation[`${name}_zav`] : own[`result_${name}`])
    return {
      common: {
        parts: amount('costs_parts'),
        labor: amount('costs_labor'),
        paint: amount('costs_paint'),
        net: amount('costs_repair_net'),
        gross: amount('costs_repair_gross'),
        claim: amount('claims_amount_gross'),
      },
    }
  },

  /** It names what is billed. The glass may be only a part of that. */
  'the list of contracts': (desk) =>
    byType(desk, async (type) => {
      if (type === 'glass') return {}
      const fields = { calcTypeName: type }
      // The row has one total and the list is not asked for a type, so the switch has to be
      // finished before the list is loaded.
      await desk.web.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', fields)
      return { gross: centsOf((await rowInList(desk)).total) }
    }),

  async 'the print'(desk) {
    const type = typesOf(desk).at(-1)
    if (!type) return {}
    const fields = { selectedPP: printed[type] }
    const answer = await desk.web.call('vehicleRepair.calculationPrintDlgHelper', 'print', fields)
    const text = (await readPdf(await answer.arrayBuffer())).join(' ')
    // The pages were joined by spaces, so the pattern also matches across a page break. From
    // "Repair cost without tax 100.00 Tax 20.00 Repair cost 120.00" it takes 100.00 as net and
    // 120.00 as gross.
    const [, net, gross] = /Repair cost without tax (\S+) Tax .*? Repair cost (\S+)/.exec(text) ?? []
    return { [type]: { net: centsOf(net), gross: centsOf(gross) } }
  },
}

async function differingAmounts(desk: Desk, page: ResultPage): Promise<string[]> {
  // The right amounts are worked out once, before any view runs. A view may only return types that
  // are found here, or the lookup below throws.
  const paid = Object.fromEntries(resultsOf(desk.contract()).map(({ type, costs }) => [type, amountsOf(costs)]))
  const found: string[] = []
  for (const [name, read] of Object.entries(views))
    for (const [type, amounts] of Object.entries(await read(desk, page)))
      for (const [amount, cents] of Object.entries(amounts)) {
        const right = paid[type]![amount as keyof Amounts]
        // Cents are compared exactly and turned back for the message: 61200 against 61224 reads
        // "parts is 612 instead of 612.24".
        if (cents !== right) found.push(`${name}, ${type}: ${amount} is ${cents / 100} instead of ${right / 100}`)
      }
  return found
}

/**
 * The caller brings the part dialog already opened; the one on a device is opened by
 * `differencesOf` itself.
 */
export type DeskWithParts = Desk & { partSelection: PartSelection }

/** Each says which view shows what, and what it ought to show. */
export async function differencesOf(desk: DeskWithParts): Promise<string[]> {
  // Loaded once, before any view switches the type, and handed to all checks, so that they judge
  // the same state of the page.
  const page = await resultPageOf(desk)
  const selections = {
    'the part dialog': desk.partSelection,
    'the part dialog on a device': openPartSelectionOnDevice(desk),
  }
  const parts = Object.entries(selections).flatMap(([name, selection]) =>
    selection
      .differences(desk.contract(), rowsIn(asBlock(treeOf(page, 'common')?.Parts)))
      .map((part) => `${name}: ${part}`),
  )
  const others = [wrongOrders, wrongReplacements, wrongPrices]
  // The part dialogs have been compared by now, before the views switch types on the desk. An
  // empty list at the end means that no check found a difference.
  const found = [...(await differingAmounts(desk, page)), ...parts]
  for (const find of others) found.push(...(await find(desk, page)))
  return found
}

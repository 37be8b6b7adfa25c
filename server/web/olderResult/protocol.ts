/** The last chapters: the legend, and the record of who has calculated what. */
import packageInfo from '../../../package.json' with { type: 'json' }
import type {
  LegendRecord,
  ProtocolRecord,
  Tip,
  TypeSummary,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/protocol/records.ts'
import type { CostLine, Costs } from '../../calculation/costs.ts'
import { inputTypes } from '../../inputTypes.ts'
import { invalidLinesOf } from '../../calculation/invalidProcesses.ts'
import { equipmentListOf } from '../../calculation/result/equipment.ts'
import { hintsOf } from '../../calculation/result/protocol.ts'
import type { TypedResult } from '../../calculation/resultTypes.ts'
import { nameOf } from '../../handlers/cases/access.ts'
import { monthOfConstructionTime } from '../../contracts/constructionTime.ts'
import { carMake, carVersion } from '../../sampleCar/vehicle.ts'
import type { ServerClient } from '../../samples/users.ts'
import { dayText } from '../contactRecords.ts'
import { enteredPositionsOf } from './protocol/positions.ts'
import { protocolRatesOf } from './protocol/rates.ts'
import { unlessEmpty } from './rows.ts'
import type { ResultView } from './view.ts'
import { colonIn, textIn } from '../../language.ts'

export const legendOf = ({ say }: ResultView): LegendRecord => ({
  disclaimer: say(
    'Prices and times are sample data. Amounts in brackets are not in the total.',
    'Preise und Zeiten sind Beispieldaten. Beträge in Klammern sind nicht in der Summe enthalten.',
  ),
})

/**
 * One column of the table of totals, for one calculated type. The amounts come from that type's
 * own costs, and the view only lends its language and its way of writing money.
 */
function summaryOf({ id, name, costs }: TypedResult, { language, money }: ResultView): TypeSummary {
  const { claim } = costs
  // `claim` holds the totals after deductions, and the discount is the difference: a net of 795.06
  // with a claim of 695.06 gives 100. The gross amounts alone decide whether the six members are
  // there, and they come or go together.
  return {
    calcType: id,
    calcTypeInfoProtocol: textIn(language, name),
    summaryMaterialTotalForCalcType: money(costs.parts),
    summaryAdditionalCostsTotalForCalcType: money(costs.additional),
    summaryWageTotalForCalcType: money(costs.labor),
    summaryLacquerTotalForCalcType: money(costs.paint),
    summaryTotalNetForCalcType: money(costs.net),
    summaryTotalVatForCalcType: money(costs.tax),
    summaryTotalGrossForCalcType: money(costs.gross),
    // With the excess, as everywhere else: there is one amount after deductions.
    ...(claim.gross !== costs.gross && {
      summaryDiscountsTotalNet: money(costs.net - claim.net),
      summaryDiscountsTotalVat: money(costs.tax - claim.tax),
      summaryDiscountsTotalGross: money(costs.gross - claim.gross),
      summaryTotalNetAfterDiscounts: money(claim.net),
      summaryTotalVatAfterDiscounts: money(claim.tax),
      summaryTotalGrossAfterDiscounts: money(claim.gross),
    }),
  }
}

/**
 * A position without a process number is shown by its name alone, with no space in front.
 */
const named = ({ position, name }: CostLine, { language }: ResultView): string =>
  [position.processNumber, textIn(language, name)].filter(Boolean).join(' ')

/**
 * Gathers the remarks on one result. It is called for each result with that result's costs, which
 * need not be those the view shows, so amounts and lines must be taken from `costs` and not from
 * `view`.
 */
function tipsOf(costs: Costs, view: ResultView): Tip[] {
  const { money, say } = view
  // Looked up with `includes` further down, which compares by identity. It works only as long as
  // these are the same line objects as in `costs.lines`.
  const invalid = invalidLinesOf(costs, view.contract)
  // Gives a list of one tip or none, ready to be spread, so a message never appears without the
  // positions it is about.
  const about = (message: string, applies: (line: CostLine) => boolean): Tip[] => {
    const details = costs.lines.filter(applies).map((line) => named(line, view))
    return details.length > 0 ? [{ message, details }] : []
  }
  // The table of totals has no place for it.
  const overall = say('The total includes an overall discount', 'Die Summe enthält einen Gesamtrabatt')
  // The tips are shown in this order. A total discount of 0 gives no tip, just like a missing one.
  return [
    ...hintsOf(costs, view).map((message) => ({ message })),
    ...(costs.totalDiscount
      ? [{ message: `${overall}${colonIn(view.language)}${money(costs.totalDiscount)} ${costs.currency}` }]
      : []),
    ...about(say('No price or no time is known', 'Preis oder Zeit nicht bekannt'), (line) => invalid.includes(line)),
    ...about(
      say('Added by the calculation', 'Von der Kalkulation ergänzt'),
      ({ position }) => position.type === inputTypes.AUTOMATIC,
    ),
  ]
}

/**
 * Joins the head data, the rates, the entered positions and the totals into one record. `costs`
 * belongs to the result on show, whereas the last two members cover all results. Both are mapped
 * from `results`, so the entries at the same index belong to the same type and neither list may be
 * filtered on its own.
 */
export function protocolOf(view: ResultView): ProtocolRecord {
  const { call, contract, costs, results } = view
  const { manufacturer, mainType, subType } = contract.vehicle
  const extras = equipmentListOf(view).filter(({ type }) => type === 'X')
  const offered = costs.possibleLines.filter(({ block }) => block === 'optional')
  // Without a signed-in user `userName` is undefined. The price date falls back to the day the
  // contract was created, also when it is an empty text or 0, because of the `||`.
  return {
    customerNumber: call.store.collection<ServerClient>('client').get(contract.clientId)?.companyname,
    userName: call.user && nameOf(call, call.user.id),
    serviceVersion: packageInfo.version,
    dataVersion: String(carVersion),
    // The page joins these pairs with nothing between them.
    manufacturer: `${manufacturer} `,
    manufacturerNo: String(carMake.manufacturer),
    modelMainType: `${mainType} `,
    modelSubType: subType,
    priceDate: dayText(String(contract.costRateFactors.SparePartFactor?.priceDate || contract.created)),
    cafhBz: monthOfConstructionTime(contract.constructionTime),
    protocolEquipments: unlessEmpty(extras.map(({ av, desc }) => `${av} ${desc}`)),
    optionalParts: unlessEmpty(offered.map((line) => named(line, view))),
    ...protocolRatesOf(view),
    ...enteredPositionsOf(view),
    summaryCalcType: results.map((result) => summaryOf(result, view)),
    tipsCalcType: results.map((result) => tipsOf(result.costs, view)),
  }
}

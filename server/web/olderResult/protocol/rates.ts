/** The rates that the calculation was made with. Wages are those of the contract's unit of time. */
import type {
  LacquerRates,
  ProtocolRecord,
} from '../../../../www/zod/mervalo/calculationResult/older/chapters/protocol/records.ts'
import { isOptional } from '../../../calculation/adjustments.ts'
import { materialModes, paintRatesOf } from '../../../calculation/paint.ts'
import { adjustmentLabel } from '../../../calculation/reportTables.ts'
import { wageOf } from '../../../calculation/work.ts'
import { additionNames } from '../../../costRates/lacquerLists.ts'
import { lacquerFactorName, valueOf } from '../../../costRates/rates.ts'
import { entryOf } from '../../../joinTables.ts'
import { paintTypes } from '../../../samples/paintMethods.ts'
import type { ResultView } from '../view.ts'

/**
 * With ten units an hour, 118 an hour is written as 11,80.
 */
const perUnit = (hourly: number, { money, unitsPerHour }: ResultView): string => money(hourly / unitsPerHour)

/**
 * Every name that `lacquerFactorName` can return needs an entry here. The label below relies on it
 * and would throw on a missing one.
 */
const methodNames: Record<string, [english: string, german: string]> = {
  EuroLacquerFactor: ['Eurolack', 'Eurolack'],
  ManufacturerLacquerFactor: ['Manufacturer', 'Hersteller'],
  CzLacquerFactor: ['Centro Zaragoza', 'Centro Zaragoza'],
  CesvimapLacquerFactor: ['Cesvimap', 'Cesvimap'],
  AztLacquerFactor: ['AZT', 'AZT'],
  FullyManualLacquerFactor: ['Entered by hand', 'Manuell'],
}

export const lacquerMethodLabelOf = ({ contract, say }: ResultView): string =>
  say(...methodNames[lacquerFactorName(contract.costRateFactors)]!)

/**
 * Gives the paint wage for a unit of time, and up to two constants: the lump sum for labour and
 * the way material is charged.
 */
export function lacquerRatesOf(view: ResultView): LacquerRates {
  const { contract, costs, money, number, say } = view
  const { factor, wage, flatWage, materialMode } = paintRatesOf(contract.costRateFactors)
  // `usual` stands in only for a missing rate. An entered 0 stays 0 %.
  const inPercent = (rate: unknown, usual: number): string => `${number(valueOf(rate) ?? usual)} %`
  const amount = (rate: unknown): string => `${money(valueOf(rate) ?? 0)} ${costs.currency}`
  const material: Record<number, [key: string, value: string] | undefined> = {
    [materialModes.byCatalogue]: [say('Material index', 'Materialindex'), inPercent(factor.materialIndex, 100)],
    [materialModes.shareOfWage]: [
      say('Material, of the labour', 'Material, vom Lohn'),
      inPercent(factor.materialFlatRatePercent, 0),
    ],
    [materialModes.flat]: [say('Material, flat', 'Material, pauschal'), amount(factor.materialFlatRateAbsolute)],
  }
  // Without a material mode the material is part of the labour, which is said in words. A missing
  // lump sum, or a mode that `material` does not know, leaves an undefined entry that is dropped
  // below.
  const constants = [
    flatWage === undefined ? undefined : [say('Labour lump sum', 'Lohnpauschale'), amount(flatWage)],
    materialMode === undefined
      ? [say('Material', 'Material'), say('in the labour', 'im Lohn')]
      : material[materialMode],
  ]
  // With a lump sum there is no wage per unit, and the member is `false` instead of a text.
  return {
    summaryLacquerWagePerHour: flatWage === undefined && perUnit(wage, view),
    summaryLacquerConstants: constants.flatMap((entry) => (entry ? { key: entry[0]!, value: entry[1] } : [])),
  }
}

function paintOf({ contract, say }: ResultView): ProtocolRecord {
  const { factor } = paintRatesOf(contract.costRateFactors)
  // Compared as text, since the codes in `paintTypes` are strings. If none fits, the empty list
  // leaves both code and name undefined.
  const [code, name] = paintTypes.find(([own]) => own === String(factor.type)) ?? []
  // Only `true` itself is a yes. A missing flag reads as No.
  const yesOrNo = (flag: unknown): string => (flag === true ? say('Yes', 'Ja') : say('No', 'Nein'))
  // The code is filled up to two digits, so '3' becomes '03'. `addition` may be missing, a single
  // key or a list, and wrapping and flattening it makes a list of each.
  return {
    // Without a type the wage counts all the same, so its table is not taken away by the code for none.
    caffLackartId: code?.padStart(2, '0'),
    caffLackart: name && say(...name),
    lacquerCalcWithouthConstants: yesOrNo(factor.isCalculationWithoutConstant),
    lacquerScratchProofCesvimap: yesOrNo(factor.isScratchResistant),
    protocolLacquerAddtionalUnit: [factor.addition ?? []].flat().map((key) => {
      // A key without a name is shown as it stands, so that no addition disappears from the
      // protocol.
      const text = entryOf(additionNames, String(key))
      return text ? say(text[0], text[1]) : String(key)
    }),
  }
}

const dentRemoval = 60

/**
 * Collects the paint settings, the wages and the optional adjustments. The wages are keyed by work
 * type, and each list runs from level 1 to level 3, so index 0 is level 1. Dent removal has a work
 * type of its own and is asked for at level 1 only.
 */
export function protocolRatesOf(view: ResultView): ProtocolRecord {
  const { contract, costs, language, money } = view
  const wage = (workType: number, workLevel: number): string =>
    perUnit(wageOf({ workType, workLevel }, contract.costRateFactors), view)
  const wagesOf = (workType: number): string[] => [1, 2, 3].map((level) => wage(workType, level))
  return {
    ...paintOf(view),
    isVvdEventOwnBrand: true,
    repairWorkWages: { 1: wagesOf(1), 2: wagesOf(2), 3: wagesOf(3) },
    repairWageDent: wage(dentRemoval, 1),
    surchargeSettingsForProtocol: costs.adjustments
      .filter(isOptional)
      .map((own) => ({ designation: adjustmentLabel(own, language, costs.currency), price: money(own.amount) })),
  }
}

/** The small tables of what the calculation was made with. */
import type { Markup } from '../../../../../global/markup.ts'
import { message } from '../../../../../global/zavInstance.ts'
import { resultData } from '../../page.ts'
import { cells, tableOf, titleCell, type Row } from '../plainTable.ts'

const rateTable = (rows: Row[]): Markup => tableOf(rows, { class: 'protocolRates', width: '50%' })

/**
 * Gives 'Mechanical (EUR/AW)' for the currency EUR and the unit AW. An empty unit name falls back
 * to the abbreviation for hours, just as none does.
 */
function wageTitle(key: string): string {
  const { currency = '', summary } = resultData()
  return `${message(key)} (${currency}/${summary?.timeUnitName || message('vehicleRepair.lbl.hourAbbr')})`
}

/**
 * The number is the key under which `repairWorkWages` holds the trade's wages, and the order here
 * is that of the rows.
 */
const trades = [
  [1, 'mervalo.lbl.repairWageMechanicShort'],
  [2, 'mervalo.lbl.repairWageBodyShort'],
  [3, 'mervalo.lbl.repairWageElectricShort'],
] as const

/**
 * Without wages there is no table, not even for dents, though the caller's row stays. The empty
 * first heading cell is above the names of the trades.
 */
export function renderWorkLevelsData(): Markup | undefined {
  const { repairWorkWages: wages, repairWageDent } = resultData().protocol ?? {}
  if (!wages) return undefined
  const level = message('vehicleRepair.lbl.workingLevel')
  // A trade without an entry gives undefined, which `tableOf` drops. The row for dents has one
  // value, as its wage does not depend on the level.
  return rateTable([
    [{}, ...[1, 2, 3].map((number) => ({ html: `${level}\u00A0${number}`, class: 'iceZavTblCol1' }))],
    ...trades.map(([entry, key]) => wages[entry] && cells(wageTitle(key), ...wages[entry])),
    cells(wageTitle('mervalo.lbl.repairWageDentShort'), repairWageDent),
  ])
}

export function renderProtocolLacquer(): Markup {
  const { summary = {}, protocol, currency = '' } = resultData()
  // Austria and Switzerland get no material groups, even when the record has some.
  const groups = summary.isAustriaSwitzerlandProcess ? [] : (summary.summaryLacquerMaterialGroups ?? [])
  const perPoint = message('vehicleRepair.lbl.calculationResultPageSummaryBlockLacquerMaterialPricePerPoint')
  // Constants come before the additional factors, so 'Index' is listed above 'Matt'.
  const factors = [...(summary.summaryLacquerConstants ?? []), ...(protocol?.lacquerFactorAdditonal ?? [])]
  const { summaryLacquerMaterialSpotRepairRecord: spot, summaryLacquerMaterialIndexLine: index } = summary
  // The hourly wage has its row in any case. A group priced 0 is left out, and the price for spot
  // repair needs its label to be shown. The index line is one ready text and fills a single cell.
  return rateTable([
    cells(wageTitle('vehicleRepair.lbl.calculationResultPageProtocolLacquerWage'), summary.summaryLacquerWagePerHour),
    ...groups.map(({ title, pricePerUnit }) => !!pricePerUnit && cells(`${title} (${perPoint})\u00A0`, pricePerUnit)),
    ...factors.map(({ key, value }) => cells(`${key}\u00A0`, value)),
    !!spot && cells(`${spot}/${currency}`, summary.summaryLacquerMaterialSpotRepairPrice),
    !!index && cells(index),
  ])
}

/**
 * Without settings there is no table. An empty list gives the row of headings alone, since that
 * row does not depend on the entries.
 */
export function renderSurchargeDiscountTbl(): Markup | undefined {
  const { summary, protocol } = resultData()
  const settings = protocol?.surchargeSettingsForProtocol
  if (!settings) return undefined
  const priceKey = summary?.isNetherlandsProcess ? 'vehicleRepair.lbl.priceAE' : 'vehicleRepair.lbl.priceSTD'
  return rateTable([
    ['vehicleRepair.lbl.designation', 'vehicleRepair.lbl.repairCode', priceKey].map((key) => titleCell(message(key))),
    ...settings.map(({ designation, workType, price }) => cells(designation, workType, price)),
  ])
}

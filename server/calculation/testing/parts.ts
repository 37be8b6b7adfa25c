/** What is said of single parts beside the result: in the fields of a position, and in the parts order. */
import type { ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import { asBlock, treeOf } from '../../../www/zod/calcResult/util/calcResultHelper/blocks.ts'
import { isSet } from '../../../www/zod/global/values.ts'
import type { Basket } from '../../../www/zod/mervalo/orderBridge/records.ts'
import type {
  ReplacementCosts,
  WorkInformation,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/commonPosDetails/lookUps.ts'
import { profileOf } from '../../samples/profiles.ts'
import { centsOf, sumOfRows } from '../../web/testing/olderResult.ts'
import { isItalian } from '../calculate.ts'
import { lacksTime } from '../invalidProcesses.ts'
import { comesWithAnother, isReachedWithAnother } from '../relatedWork.ts'
import { resultsOf } from '../resultTypes.ts'
import { askPartSelection, type Desk } from './desk.ts'
import { rowsIn, type ResultPage } from './rows.ts'

/** Parts that would be ordered beside a result which doesn't have them at that price. */
export async function wrongOrders({ web, contract }: Desk, page: ResultPage): Promise<string[]> {
  const { positions } = contract()
  const found: string[] = []
  for (const { type } of resultsOf(contract())) {
    const fields = { calculationType: type }
    const answer = await web.call('vehicleRepair.calculationResultPage', 'showOrderBridge', fields)
    const { partsItems = [] } = (await answer.json()) as Basket
    const rows = rowsIn(asBlock(treeOf(page, type)?.Parts))
    for (const { partNumber, listPrice, workPosition } of partsItems) {
      const hasOwnPrice = positions.some((own) => own.processNumber === workPosition && isSet(own.price))
      // A used part has no list price.
      const isPrice = (row: ResultRow) => hasOwnPrice || row.pricePerUnit === listPrice || row.total === listPrice
      const isPaid = rows.some((row) => row.partNo === partNumber && isPrice(row))
      if (!isPaid) found.push(`the parts order, ${type}: ${partNumber} at ${listPrice} is not in the result`)
    }
  }
  return found
}

/** What a dialog tells of a replacement, before the user has entered anything for it. An Italian one has times of its own. */
export async function wrongReplacements(desk: Desk, page: ResultPage): Promise<string[]> {
  const contract = desk.contract()
  if (isItalian(contract)) return []
  const found: string[] = []
  const tree = treeOf(page, 'common')
  const untouched = contract.positions
    .filter(
      ({ type, repairCode, price, amount, discountPercentage, manualWorkTime, partNumber }) =>
        type === 1 &&
        repairCode === 'E' &&
        ![price, amount, discountPercentage, manualWorkTime, partNumber].some((entered) => isSet(entered)),
    )
    // The fields keep back the time of another model series.
    .filter((position) => !lacksTime(position, contract))
  for (const position of untouched) {
    const { processNumber, crossSeries } = position
    const isMeant = ({ processNo, repairCode }: ResultRow) => processNo === String(processNumber) && repairCode === 'E'
    const [parts, work] = ['Parts', 'Work'].map((name) => rowsIn(asBlock(tree?.[name])).filter(isMeant))
    const replacement = { type: 1, processNumber, repairCode: 'E', crossSeries }
    const costs = await askPartSelection<ReplacementCosts>(desk, 'costComparePrePress', {
      prepressWorkPos: JSON.stringify(replacement),
    })
    const { workTime } = await askPartSelection<WorkInformation>(desk, 'getWorkInformation', {
      dvn: String(processNumber),
      rc: 'E',
    })
    // The maker's time is told also of a part that has come with another, or is reached with it.
    const isPaid = !comesWithAnother(position, contract) && !isReachedWithAnother(position, contract)
    const hours = isPaid ? (workTime ?? 0) / profileOf(contract).timeUnitsPerHour : 0
    const told = [costs.parts, costs.work, hours].map(centsOf)
    const paid = [
      sumOfRows([parts], ({ total }) => total),
      sumOfRows([work], ({ total }) => total),
      sumOfRows([work], ({ timeHours }) => timeHours),
    ]
    if (String(told) !== String(paid))
      found.push(`the fields of ${processNumber}: part, work and time are ${told.join()} instead of ${paid.join()}`)
  }
  return found
}

interface PartPrice {
  price?: number
}

/** The dialogs that search, exchange or explain a part. They have the catalogue's price, also of one that comes with another. */
export async function wrongPrices(desk: Desk, page: ResultPage): Promise<string[]> {
  const contract = desk.contract()
  const { positions, chosenAlternatives = [] } = contract
  const found: string[] = []
  for (const { repairCode, processNo, partNo, pricePerUnit } of rowsIn(asBlock(treeOf(page, 'common')?.Parts))) {
    const own = positions.find(
      (position) => String(position.processNumber) === processNo && position.repairCode === 'E',
    )
    const isCatalogues =
      own?.type === 1 && !isSet(own.price) && !isSet(own.partNumber) && !comesWithAnother(own, contract)
    if (repairCode !== 'E' || !isCatalogues || !pricePerUnit || chosenAlternatives.includes(partNo!)) continue
    const prices = await askPartSelection<Record<string, number>>(desk, 'getPricesForParts', { parts: partNo! })
    const exchange = await desk.web.call('vehicleRepair.alternativePartRemoteHelper', 'loadPartData', {
      dvn: processNo!,
    })
    const older = await desk.older.call('zaziduvarureriv.graphicalPartSelectionPage', 'readPartPrice', {
      dvns: `[${processNo}]`,
    })
    const told = {
      'the part search': prices[partNo!],
      'the exchange of a part': ((await exchange.json()) as { defaultPrice: number }).defaultPrice,
      'the older part dialog': ((await older.json()) as { prices: PartPrice[] }).prices[0]!.price,
    }
    for (const [name, price] of Object.entries(told))
      if (centsOf(price) !== centsOf(pricePerUnit))
        found.push(`${name}: ${partNo} is ${price} instead of ${pricePerUnit}`)
  }
  return found
}

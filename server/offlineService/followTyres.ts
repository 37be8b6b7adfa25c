/** What becomes of the tyres of a calculation when its case or its rims tell others. */
import { isDeepStrictEqual } from 'node:util'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import type { Store } from '../store.ts'
import { chosenRimSize } from '../vehicleCatalogue/equipment.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import type { Contract } from '../contracts/contract.ts'
import { tyresIn } from '../contracts/fromCase.ts'
import { caseOfContract } from '../contracts/toCase.ts'

type Tyres = Contract['tires']

const choiceOf = (tire: AxleTire | undefined) => [
  Number(tire?.brand) > 0 && Number(tire?.brand),
  tire?.priceMan ?? null,
]

/**
 * A make or a price that the calculation has of its own stays, unless it is for another size than that of the case. So does a size of its
 * own while the case knows none.
 */
function tireAfter(own?: AxleTire, old?: AxleTire, now?: AxleTire): AxleTire | undefined {
  const hasOwnSize = Boolean(own?.mreiLnr) && Number(own!.mreiLnr) !== Number(old?.mreiLnr)
  const isOwn = (hasOwnSize && !now) || !isDeepStrictEqual(choiceOf(own), choiceOf(old))
  return isOwn && (!now || Number(own?.mreiLnr) === Number(now.mreiLnr)) ? own : now
}

/** `old` and `now` are what the case tells. */
export function tyresAfter(own: Tyres, old: Tyres, now: Tyres): Tyres {
  const tires = changesBetween(old, now)
  for (const axle of Object.keys(tires)) tires[axle] = tireAfter(own[axle], old[axle], now[axle])
  return { ...own, ...tires }
}

/** Rims that are chosen in the calculation itself can have other tyres than those of the series, too. */
export function followRims(store: Store, before: Contract, contract: Contract): void {
  if (chosenRimSize(before.equipment) === chosenRimSize(contract.equipment)) return
  const record = caseOfContract(store, contract)
  if (!record) return
  const [old, now] = [before, contract].map(({ equipment }) => tyresIn(record.vehicle_data, equipment))
  contract.tires = tyresAfter(contract.tires, old!, now!)
}

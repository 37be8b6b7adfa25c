import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { brandsOf, tyreDvns, tyreSizes } from '../sampleCar/tyres.ts'

export interface TyreWork {
  /** Absent while the axle has no size. */
  price?: number
  /** By repair code, beside those of the part. */
  hours: Record<string, number | undefined>
}

const hours = { W: 0.2, P: 0.1 }

const wheelOf = ({ processNumber }: RepairPosition): string | undefined =>
  Object.entries(tyreDvns).find(([, dvn]) => dvn === Number(processNumber))?.[0]

export const isTyre = (position: RepairPosition): boolean => wheelOf(position) !== undefined

/** A tyre costs the price typed for its axle, else that of the brand, else the average of the size. */
export function tyreWorkOf(position: RepairPosition, { tires }: Contract): TyreWork | undefined {
  const wheel = wheelOf(position)
  if (!wheel) return undefined
  const { mreiLnr, brand, priceMan } = tires[wheel.split('_')[1]!] ?? {}
  const listed =
    brandsOf(mreiLnr).find(({ lnr }) => lnr === Number(brand)) ?? tyreSizes.find(({ lnr }) => lnr === Number(mreiLnr))
  return { price: valueOf(priceMan) ?? listed?.price ?? undefined, hours }
}

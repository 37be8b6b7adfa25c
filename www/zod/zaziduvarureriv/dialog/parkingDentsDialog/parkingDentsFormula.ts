import type { Lookup, ParkingDent } from '../../model/records.ts'
import type { ParkingDentOption } from '../../model/vehicleDependentData.ts'

interface DentTables {
  parkingDentTime: Lookup<number>
  parkingDentOptions: readonly ParkingDentOption[]
}

const preparation = 1
const firstExtra = 10

/** What the user can tick for a dent. */
export const extrasOf = ({ parkingDentOptions }: DentTables): ParkingDentOption[] =>
  parkingDentOptions.filter(({ id }) => id >= firstExtra)

/** In the vehicle's units. Every dent is prepared on its own; a size or an option that the tables lack counts nothing. */
export function parkingDentsTime(dents: readonly ParkingDent[], tables: DentTables): number {
  const optionTimes = new Map(tables.parkingDentOptions.map(({ id, time }) => [id, time]))
  return dents
    .flatMap(({ size, options }) => [
      tables.parkingDentTime[size],
      ...[preparation, ...options].map((id) => optionTimes.get(id)),
    ])
    .reduce<number>((total, time) => total + (time ?? 0), 0)
}

/** What the catalogue offers next, going by what a case holds. */
import type { VehicleData } from '../samples/caseRecord.ts'
import { groups, levels, type CatalogueVehicle, type Choice, type Group, type Level } from './types.ts'
import { catalogue, isDrawn, vehicleTypes } from './vehicles.ts'

/** Whose identification is meant; it is also how the names of its members end. */
export type Subject = '' | '_phantom' | '_uvt'

const distinct = (choices: Choice[]): Choice[] => [...new Map(choices.map((one) => [one.code, one])).values()]

export const levelsOf = (subject: Subject): readonly Level[] => (subject === '_uvt' ? levels.slice(2) : levels)

/** Its names are typed in, so the catalogue goes by the type alone. */
export const isSpecial = (data: VehicleData): boolean => data.vehicle_type_code === vehicleTypes.motorhome.code

/** The vehicles that fit the choices before a level, or all choices; none while one of them is open. */
function narrow(data: VehicleData, subject: Subject, before?: Level): readonly CatalogueVehicle[] {
  // A reference vehicle is there for its drawings.
  let fitting = subject ? catalogue.filter(isDrawn) : catalogue
  for (const level of levelsOf(subject)) {
    if (level === before) break
    const offered = distinct(fitting.map((vehicle) => vehicle[level]))
    // The app shows an only option as chosen before it has stored it.
    const code = data[`${level}${subject}_code`] ?? (offered.length === 1 ? offered[0]!.code : undefined)
    fitting = fitting.filter((vehicle) => vehicle[level].code === Number(code))
  }
  return fitting
}

/** The catalogue's vehicle behind the codes of a case; none for one that was typed in. */
export function vehicleIn(data: VehicleData, subject: Subject = ''): CatalogueVehicle | undefined {
  const isTyped = !subject && (data.vehicle_manual || (isSpecial(data) && !data.vehicle_submodel_code))
  return isTyped ? undefined : narrow(data, subject)[0]
}

function classified(data: VehicleData, subject: Subject): readonly CatalogueVehicle[] {
  if (subject === '_uvt' || (!subject && data.vehicle_manual)) return []
  return narrow(data, subject, !subject && isSpecial(data) ? 'vehicle_manufacturer' : undefined)
}

export const groupsFor = (data: VehicleData, subject: Subject): Group[] => [
  ...new Set(classified(data, subject).flatMap(({ classification }) => Object.keys(classification) as Group[])),
]

const isGroup = (field: string): field is Group => groups.includes(field as Group)

export function choicesFor(data: VehicleData, subject: Subject, field: Level | Group): Choice[] {
  if (isGroup(field)) return distinct(classified(data, subject).flatMap((one) => one.classification[field] ?? []))
  return distinct(narrow(data, subject, field).map((vehicle) => vehicle[field]))
}

/** Whether damage can be marked on drawings: those of the vehicle itself, or of its reference vehicle. */
export function hasDrawings(data: VehicleData): boolean {
  const vehicle = vehicleIn(data)
  return Boolean((vehicle && isDrawn(vehicle)) || data.vehicle_locked_phantom || data.vehicle_locked_uvt)
}

const widths = [2, 3, 3, 3]

/** Eleven digits for the vehicle, and four for its variant. */
export const eCodeOf = (vehicle: CatalogueVehicle): string =>
  levels.map((level, index) => String(vehicle[level].code).padStart(widths[index]!, '0')).join('') + '0001'

export function vehicleOfECode(eCode: string): CatalogueVehicle | undefined {
  const digits = eCode.replaceAll(/\s/g, '').slice(0, 11)
  return catalogue.find((vehicle) => eCodeOf(vehicle).slice(0, 11) === digits)
}

/** Looking a vehicle up by its VIN or its type-approval number. */
import type { KbaData, KbaEntry } from '../../www/app/vehicle/identification/types.ts'
import type { Language } from '../handler.ts'
import type { VehicleData } from '../samples/caseRecord.ts'
import { vehicleIn } from './searchTree.ts'
import { groupNumbers, groups, wordingIn, type CatalogueVehicle, type Choice } from './types.ts'
import { catalogue, faridBusiness, isDrawn } from './vehicles.ts'

/** VINs that name no single vehicle, by how they begin. */
export const oddVins = {
  several: { start: 'WNVAL00X', fitting: catalogue.filter(({ vinStart }) => vinStart.startsWith('WNVAL')) },
  modelOnly: { start: 'LVRFD00X', vehicle: faridBusiness },
  locked: { start: 'WNVGESPE' },
}

/** Only a whole VIN names one. */
export const vehicleOfVin = (vin: string): CatalogueVehicle | undefined =>
  vin.length === 17 ? catalogue.find(({ vinStart }) => vin.startsWith(vinStart)) : undefined

/** What the VIN names, where the vehicle was identified as another one, such as by a VIN that was misread. */
export function otherModelByVin(data: VehicleData, language: Language): string | undefined {
  const [named, own] = [vehicleOfVin(data.vehicle_vin ?? ''), vehicleIn(data)]
  if (!data.vehicle_locked || !named || !own || named === own) return undefined
  const { vehicle_manufacturer, vehicle_model, vehicle_submodel } = named
  return [vehicle_manufacturer, vehicle_model, vehicle_submodel].map(({ name }) => wordingIn(language, name)).join(' ')
}

/** The tenth sign is the year, from A for 2010; the last digits give the month. */
export function builtOn(vin: string): string {
  const year = 2010 + Math.max(0, 'ABCDEFGHJKLMNPRSTVWXY'.indexOf(vin[9] ?? ''))
  const month = 1 + ((Number(vin.slice(-2)) || 0) % 12)
  return `${year}-${String(month).padStart(2, '0')}-01`
}

const bare = (number: string): string => number.toUpperCase().replaceAll(/[^A-Z\d]/g, '')

/** `numbers` are separated by commas. Candidates are of one type and manufacturer: those of the first that is found. */
export function vehiclesOfKba(numbers: string): CatalogueVehicle[] {
  const found = numbers.split(',').flatMap((number) => catalogue.filter(({ kba }) => bare(kba) === bare(number)))
  return [...new Set(found)].filter(
    (one) => one.vehicle_type === found[0]!.vehicle_type && one.vehicle_manufacturer === found[0]!.vehicle_manufacturer,
  )
}

/** The candidates as lists to choose from, each entry with what it does not go with. */
export function kbaDataOf(candidates: readonly CatalogueVehicle[], language: Language): KbaData {
  type Read = (vehicle: CatalogueVehicle) => Choice<string | number>[]
  const entryOf = ({ code, name }: Choice<string | number>): KbaEntry => ({
    key: code,
    value: wordingIn(language, name),
  })
  const all = (read: Read, vehicles = candidates) => [...new Set(vehicles.flatMap(read))]
  const lacking = (read: Read, vehicles: CatalogueVehicle[]) =>
    all(read)
      .filter((choice) => !all(read, vehicles).includes(choice))
      .map(entryOf)

  const models: Read = (vehicle) => [vehicle.vehicle_model]
  const submodels: Read = (vehicle) => [vehicle.vehicle_submodel]
  const ofGroups = groups
    .map((group): [number, Read] => [groupNumbers[group], (vehicle) => vehicle.classification[group] ?? []])
    .filter(([, read]) => all(read).length > 0)

  const list = (read: Read) =>
    all(read).map((choice) => {
      const having = candidates.filter((vehicle) => read(vehicle).includes(choice))
      const entry = {
        ...entryOf(choice),
        notAllowedModels: read === models ? [] : lacking(models, having),
        notAllowedSubModels: read === submodels ? [] : lacking(submodels, having),
        notAllowedEquipments: Object.fromEntries(ofGroups.map(([number, group]) => [number, lacking(group, having)])),
      }
      return { entry, vehicle: having[0]! }
    })

  return {
    vehicleTypes: all((vehicle) => [vehicle.vehicle_type]).map(entryOf),
    manufacturers: all((vehicle) => [vehicle.vehicle_manufacturer]).map(entryOf),
    models: list(models).map(({ entry }) => entry),
    submodels: list(submodels).map(({ entry, vehicle }) => ({
      ...entry,
      construction_time_from: `${vehicle.built.from}-01`,
      construction_time_to: vehicle.built.to ? `${vehicle.built.to}-01` : '9999',
      restriction_available_repair: isDrawn(vehicle),
      restriction_available_appraisal: vehicle.markets.length > 0,
    })),
    equipments: Object.fromEntries(
      ofGroups.map(([number, read]) => [
        number,
        list(read).map(({ entry }) => ({ ...entry, classificationGroup: number })),
      ]),
    ),
    marketIndexes: list(({ markets }) => markets).map(({ entry }) => ({ ...entry, market_index: entry.key })),
  }
}

/** For whoever tries the app. */
export const codesToTry = [
  ['VIN', 'WNVAL15C7N2055301', 'a car with drawings'],
  ['VIN', 'WBKTT26L4M0310017', 'a lorry'],
  ['VIN', 'WWDFJ68M2P0068004', 'a motorhome'],
  ['VIN', `${oddVins.several.start}5M2000417`, 'several vehicles fit'],
  ['VIN', `${oddVins.modelOnly.start}3N1200088`, 'tells only the model'],
  ['VIN', `${oddVins.locked.start}1N2000001`, 'is locked'],
  ['HSN/TSN', '0005/BFD', 'one vehicle'],
  ['HSN/TSN', '0910/AAB', 'several vehicles fit'],
  ['E-code', '01130025007', 'an electric car'],
] as const

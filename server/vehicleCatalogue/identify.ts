/** What identifying a vehicle writes into its case, and how it is taken back. What a person has entered stays. */
import { sayIn } from '../language.ts'
import dayjs from 'dayjs'
import type { Language } from '../handler.ts'
import { correspondingPower } from '../../www/app/vehicle/powerFormula.ts'
import type { CaseRecord, SeenExtra, VehicleData } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import { addMissingAxles, axlesOf, hasTyreEntries } from './axles.ts'
import { equipmentOf, type EquipmentByKind, type EquipmentRecord } from './equipment.ts'
import { eCodeOf, levelsOf, vehicleIn, type Subject } from './searchTree.ts'
import { groups, levels, wordingIn, type CatalogueVehicle, type Choice } from './types.ts'
import { gearboxTypes, isDrawn } from './vehicles.ts'

type Members = Record<string, unknown>

/** A choice as cases keep it; the catalogue's own text stays beside the one that a user may change. */
export function choiceMembers(field: string, { code, name }: Choice<unknown>, language: Language): Members {
  const text = wordingIn(language, name)
  return { [field]: text, [`${field}_code`]: code, [`${field}_zav`]: text }
}

/** Type, manufacturer, model, submodel and e-code. */
export function nameVehicle(data: VehicleData, vehicle: CatalogueVehicle, language: Language): void {
  for (const level of levels) Object.assign(data, choiceMembers(level, vehicle[level], language))
  data.vehicle_zav_e_code = eCodeOf(vehicle)
}

/** Takes the usual variant and market. */
export function classifyVehicle(data: VehicleData, vehicle: CatalogueVehicle, language: Language): void {
  for (const [group, choices] of Object.entries({ ...vehicle.classification, vehicle_marketindex: vehicle.markets })) {
    if (choices[0]) Object.assign(data, choiceMembers(group, choices[0], language))
  }
}

/** The first and the last day that a construction time can be. */
export function constructionPeriod(vehicle: CatalogueVehicle | undefined): { from: string; to: string } {
  const { from = '1900-01', to = dayjs().format('YYYY-MM') } = vehicle?.built ?? {}
  return { from: `${from}-01`, to: `${to}-01` }
}

/** The month of a day, or the nearest in which the vehicle was built. */
export function monthBuilt(vehicle: CatalogueVehicle | undefined, day: string): string {
  const { from, to } = constructionPeriod(vehicle)
  return [from, dayjs(day).format('YYYY-MM-01'), to].toSorted()[1]!
}

export function setConstructionTime(data: VehicleData, day: string): void {
  data.vehicle_construction_time = data.vehicle_construction_time_valuation = monthBuilt(vehicleIn(data), day)
}

/** The technical data in sets of members that belong together; the first of a set tells what it holds. */
function technicalData(vehicle: CatalogueVehicle, data: VehicleData, language: Language): Members[] {
  const gearbox = gearboxTypes[Number(data.vehicle_gear_code)]
  function option(field: string, list: string, code: string): Members {
    const entry = optionLists[list]?.find(([known]) => known === code)
    return { [`${field}_code`]: code, [`${field}_value`]: entry && sayIn(language)(entry[1], entry[2]) }
  }
  return [
    {
      vehicle_power: vehicle.power,
      ...option('vehicle_power_unit', 'power_unit', 'kW'),
      ...correspondingPower({ vehicle_power: vehicle.power, vehicle_power_unit_code: 'kW' }),
    },
    option('vehicle_fuel', 'fuel_type', vehicle.fuel),
    option('vehicle_engine_type', 'engine_type', vehicle.engineType),
    option('vehicle_emission', 'emission_type', vehicle.emission),
    { vehicle_number_of_axles_driven: vehicle.tyres.driven },
    ...(gearbox
      ? [{ vehicle_gearbox_type_code: gearbox.code, vehicle_gearbox_type_value: wordingIn(language, gearbox.name) }]
      : []),
  ]
}

/** Replaces the catalogue's equipment; what users have entered stays under its kind. */
function setEquipment(data: VehicleData, listed: EquipmentByKind): void {
  const kinds: EquipmentByKind = { ...listed, additional: [] }
  for (const item of Object.values(data.vehicle_equipment ?? {}).flat())
    if (item.user_input || item.kind === 'additional') (kinds[item.kind] ??= []).push(item)
  data.vehicle_equipment = kinds
}

const isCatalogueExtra = ({ kind, user_input }: EquipmentRecord): boolean =>
  !user_input && kind !== 'serial' && kind !== 'additional'

/** An extra is there, and has cost what it has cost, whichever model the vehicle proves to be. */
function rememberExtras(record: CaseRecord): void {
  const ticked = Object.values(record.vehicle_data.vehicle_equipment ?? {})
    .flat()
    .filter((item) => item.selected && isCatalogueExtra(item))
  const seen = ticked.map((item): SeenExtra => {
    const valued = Object.entries(item).filter(([name]) => name.startsWith('valuation_'))
    return { zav_id: item.zav_id, selected: true, ...Object.fromEntries(valued) }
  })
  // Many choose the vehicle from the catalogue, and enter its VIN afterwards.
  const vin = record.seen_extras?.vin ?? (record.vehicle_data.vehicle_vin || undefined)
  record.seen_extras = { vin, items: seen }
}

/** Under another VIN it may be another vehicle. */
function recallExtras(record: CaseRecord, listed: EquipmentByKind): void {
  const { vin, items } = record.seen_extras ?? { items: [] }
  const now = record.vehicle_data.vehicle_vin || undefined
  if (!vin || vin === now)
    for (const item of Object.values(listed).flat().filter(isCatalogueExtra))
      Object.assign(
        item,
        items.find(({ zav_id }) => zav_id === item.zav_id),
      )
  record.seen_extras = { vin: now, items: [] }
}

/** Locks the vehicle that the codes name, and gives the case all that the catalogue knows of it. */
export function lockVehicle(record: CaseRecord, language: Language, byVin = false): void {
  const data = record.vehicle_data
  const vehicle = vehicleIn(data)
  data.vehicle_locked = true
  record.restriction_available_repair = vehicle !== undefined && isDrawn(vehicle)
  record.restriction_available_appraisal = vehicle !== undefined && vehicle.markets.length > 0
  // Cars and vans have a like model among the drawn ones.
  data.vehicle_uvt_possible = !record.restriction_available_repair && [1, 2].includes(Number(data.vehicle_type_code))
  const main = record.sub_vehicles.find(({ main_vehicle }) => main_vehicle)
  const display_name = [data.vehicle_manufacturer, data.vehicle_model].filter(Boolean).join(' ')
  if (main) Object.assign(main, { display_name, vehicle_identification_source: 'ZAV' })
  if (!vehicle) return

  for (const members of technicalData(vehicle, data, language)) {
    if (!data[Object.keys(members)[0]!]) Object.assign(data, members)
  }
  const { from, to } = constructionPeriod(vehicle)
  data.vehicle_construction_time_from = from
  data.vehicle_construction_time_to = vehicle.built.to ? to : null
  const equipment = equipmentOf(vehicle, { caseId: record.id, language, byVin })
  recallExtras(record, equipment)
  setEquipment(data, equipment)
  const axles = axlesOf(record, vehicle.tyres)
  const entered = hasTyreEntries(record) ? data.vehicle_axle : undefined
  // A spare wheel can be entered before there is any axle.
  const own = entered?.mounted.length ? entered : { ...axles, spare: entered?.spare ?? axles.spare }
  data.vehicle_axle = { ...axles, ...own, serial: axles.serial }
  if (own === entered) addMissingAxles(record, vehicle.tyres.axles)
  else data.vehicle_number_of_axles_total = vehicle.tyres.axles
}

const forget = (data: VehicleData, names: string[]): void => names.forEach((name) => delete data[name])

export function forgetChoices(data: VehicleData, fields: readonly string[]): void {
  for (const field of fields) forget(data, [field, `${field}_code`, `${field}_zav`])
}

export function forgetConstructionTime(data: VehicleData): void {
  for (const end of ['', '_valuation', '_by', '_vin', '_from', '_to']) delete data[`vehicle_construction_time${end}`]
}

function takeBackCatalogueData(record: CaseRecord, vehicle: CatalogueVehicle): void {
  const data = record.vehicle_data
  for (const members of technicalData(vehicle, data, 'en')) {
    const [name, value] = Object.entries(members)[0]!
    if (data[name] === value) forget(data, Object.keys(members))
  }
  rememberExtras(record)
  setEquipment(data, {})
  if (hasTyreEntries(record)) for (const axle of data.vehicle_axle?.serial ?? []) delete axle.dimension
  else forget(data, ['vehicle_axle', 'vehicle_number_of_axles_total'])
}

/** VIN, type-approval number, plate and first registration stay. */
export function removeVehicle(record: CaseRecord, subject: Subject): void {
  const data = record.vehicle_data
  const vehicle = vehicleIn(data)
  if (!subject && vehicle && data.vehicle_locked) takeBackCatalogueData(record, vehicle)
  const fields = [...levelsOf(subject), ...groups, 'vehicle_marketindex'].map((field) => field + subject)
  forgetChoices(data, fields)
  forget(data, [`vehicle_zav_e_code${subject}`, `vehicle_construction_time${subject}`])
  data[`vehicle_locked${subject}`] = false
  if (subject) {
    data[`vehicle${subject}`] = false
    data.vehicle_reference = Boolean(data.vehicle_locked_phantom || data.vehicle_locked_uvt)
    return
  }
  // It was a likeness of this very vehicle.
  removeVehicle(record, '_uvt')
  forgetConstructionTime(data)
  delete data.vehicle_model_by_vin
  data.vehicle_uvt_possible = record.restriction_available_repair = record.restriction_available_appraisal = false
}

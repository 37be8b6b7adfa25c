/*
 * Turns the short description of a sample case into a full case record, and the same description
 * into the drawings of its photos. buildCase starts from a new record of the client and hands it
 * from step to step, each of which changes it in place. The order therefore counts, as later steps
 * read what earlier ones wrote, such as the assessor. All ids are worked out from the number of
 * the case, so that the record and buildPhotos, which are called separately, arrive at the same
 * ones.
 */
import { partOf } from '../../www/app/results/resultsFormula.ts'
import { membersOf, wholeBlock } from '../../www/app/results/taxationFormula.ts'
import { caseAmountsOf } from '../calculation/caseAmounts.ts'
import { fillParameters, takeTimeUnits } from '../costRates/caseRates.ts'
import { repairWages } from '../costRates/caseWages.ts'
import { useCalculation } from '../contracts/toCase.ts'
import { classifyVehicle, lockVehicle, nameVehicle, setConstructionTime } from '../vehicleCatalogue/identify.ts'
import { frozenGoodsBody } from '../samples/bodies.ts'
import { newCaseRecord, type Calculation, type CaseRecord, type FileRecord } from '../samples/caseRecord.ts'
import { caseStateOf } from '../samples/caseStates.ts'
import type { Car } from '../samples/cars.ts'
import { buildContracts } from './contracts.ts'
import { damageAreasOf } from './damageAreas.ts'
import { participantOf, type ParticipantType, type PartyName } from '../samples/parties.ts'
import { photosOf, type Damage } from '../samples/photos.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { offices, optionLists } from '../samples/settings.ts'
import { clients, sampleUsers } from '../samples/users.ts'

/** What differs from case to case. Days count back from the day on which the data are made, so that they never look old. */
export interface SampleCase {
  number: string
  /**
   * Id of the client, "nordlicht" if left out.
   */
  client?: string
  /**
   * Counts only if the office belongs to the client; otherwise the case has none. Left out, it is
   * "office-hamburg".
   */
  office?: string
  /** First name of the user. */
  assessor?: string
  state: string
  /**
   * With 0 the case is of today, and times still to come are cut back to the present moment.
   */
  daysAgo: number
  /** The order came with a time of day, before the inspection. */
  orderTime?: string
  /**
   * The age is in years, counted as 365 days each. The colour is a key of the list
   * "vehicle_colors".
   */
  car?: Car & { plate: string; vin: string; colour: string; mileage: number; age: number }
  /** The vehicle carries a deep-freeze box. */
  hasBody?: true
  /**
   * The type is a key of the list "claim_types". Without a number the claim gets no date either.
   */
  claim?: { type: string; number?: string; location?: string }
  course?: string
  comment?: string
  damage?: Damage
  /**
   * Each entry is a party followed by the parts it plays. Its place in the list goes into its id,
   * so new parties belong at the end.
   */
  parties: [PartyName, ...ParticipantType[]][]
  /** They repair the damage, each under a name of its own or without one of the parts, by default with the profile of the client's country. */
  calculations?: { name?: string; without?: number; profile?: ProfileName }[]
  replacementValue?: number
  reducedValue?: number
  /**
   * Gross amounts in any order, at least one if the list is given. The highest is selected and
   * becomes the salvage price.
   */
  salvageBids?: number[]
  notes?: string[]
  /** State of the order in the order network. */
  orderState?: string
}

/** Ids that stay the same each time the data are made, so that tests and links can name them. */
const guid = (kind: number, number: number, item = 0): string =>
  `5a3c0de0-${String(kind).padStart(4, '0')}-4000-8${String(item).padStart(3, '0')}-${String(number).padStart(12, '0')}`

/**
 * The one source of photo ids for the record and the drawings. Photo 1 of case 3 is
 * 5a3c0de0-0005-4000-8001-000000000003.
 */
const photoId = (number: number, index: number): string => guid(5, number, index)
/**
 * The first argument of guid keeps the kinds apart: 1 cases, 2 notes, 3 participants, 4
 * calculations, 5 photos, 6 bids. A new kind needs a number of its own.
 */
export const sampleCaseId = (number: number): string => guid(1, number)

/**
 * Goes back by calendar days and sets the time of day in the local zone; the result is an ISO
 * string in UTC. setDate copes with days below 1: on 3 March, 5 days back is setDate(-2), which is
 * 26 February in a year without a leap day.
 */
function daysBefore(days: number, time = '10:00'): string {
  const date = new Date()
  date.setDate(date.getDate() - days)
  const [hour, minute] = time.split(':').map(Number)
  date.setHours(hour!, minute, 0, 0)
  // Whoever starts early in the morning gets no cases from the future.
  return new Date(Math.min(date.getTime(), Date.now())).toISOString()
}

/** A choice as cases keep it: the text under the field's name, the key under the same name with "_code". */
function choice(field: string, list: string, code: string): Record<string, string> {
  // Entries begin with key and text. An unknown list, an unknown key and an empty text all end in
  // the error below, so a mistyped sample stops at once.
  const value = optionLists[list]?.find(([known]) => known === code)?.[1]
  if (!value) throw new Error(`"${code}" is no entry of the list "${list}"`)
  return { [field]: value, [`${field}_code`]: code }
}

/**
 * The number goes into every id made here, so no two cases may share one, and a case that changes
 * its number changes all its ids.
 */
export function buildCase(sample: SampleCase, number: number): CaseRecord {
  const client = clients.find(({ id }) => id === (sample.client ?? 'nordlicht'))!
  const id = sampleCaseId(number)
  const created = daysBefore(sample.daysAgo, '07:50')
  const record = newCaseRecord(id, client, new Date(created))
  const user = assessorOf(sample.assessor ?? 'anna')
  const state = caseStateOf(sample.state)!
  // Both the office and its client must match. A case of another client that names no office ends
  // up with empty office fields.
  const office = offices.find(
    (entry) => entry.id === (sample.office ?? 'office-hamburg') && entry.clientId === client.id,
  )

  record.office_id = office?.id ?? ''
  record.case_state = state.state_code
  record.case_state_value = state.state_value
  record.dorozodu = sample.orderState ? { order_state: sample.orderState, provider_id: 'nvubiduf4A' } : {}
  record.notes = (sample.notes ?? []).map((note, index) => ({
    id: guid(2, number, index),
    vehicle_id: id,
    note,
    created,
    modified: created,
    created_by: user.value,
    created_by_id: user.code,
  }))
  record.participants.participants = sample.parties.map(([name, ...types], index) =>
    participantOf(id, guid(3, number, index), name, types),
  )
  // Has to come before addVehicle, which copies the assessor from here into the inspection.
  Object.assign(record.admin_data, {
    case_no: sample.number,
    case_last_modification_username: user.value,
    office: office?.officeName ?? '',
    assessor: user.value,
    assessor_id: user.code,
    case_comment: sample.comment ?? '',
    course_of_damage: sample.course ?? '',
  })
  if (sample.claim) addClaim(record, sample)
  if (sample.car) addVehicle(record, sample.car)
  // The box is as old as the car in whole years, and slice keeps only the date. At age 3 it is
  // dated 1095 days back, 40 days after the first registration.
  if (sample.car && sample.hasBody)
    record.vehicle_data.vehicle_truck_bodies = [frozenGoodsBody(id, daysBefore(sample.car.age * 365).slice(0, 10))]
  if (sample.car && sample.damage) addPhotos(record, sample.damage, number)
  if (sample.damage) record.vehicle_damage = damageAreasOf(sample.damage)
  addCalculations(record, sample, number)
  // Comes last, so that wholeBlock is given a record that already holds vehicle and calculations.
  addValues(record, sample, number)
  return record
}

/**
 * Matches the part of the e-mail address before the @, so the name must be written as it is there.
 * With the @ in the search, "ann" does not find "anna@".
 */
function assessorOf(firstName: string): { code: string; value: string } {
  const user = sampleUsers.find(({ email }) => email.startsWith(`${firstName}@`))!
  return { code: `user-${firstName}`, value: user.name }
}

/**
 * Called only if the sample has a claim. The damage is dated two days before the order: with
 * daysAgo 10 it happened 12 days back at 17:20. An order without a time is set to 10:00, the
 * default of daysBefore, and case_date_of_order_usertime is then false.
 */
function addClaim({ admin_data }: CaseRecord, { claim, daysAgo, orderTime }: SampleCase): void {
  Object.assign(admin_data, choice('claim_type', 'claim_types', claim!.type), {
    claim_type_id: claim!.type,
    claim_number: claim!.number ?? '',
    claim_location: claim!.location ?? '',
    claim_date: claim!.number ? daysBefore(daysAgo + 2, '17:20') : null,
    claim_date_usertime: Boolean(claim!.number),
    case_date_of_order: daysBefore(daysAgo, orderTime),
    case_date_of_order_usertime: orderTime !== undefined,
  })
}

/**
 * Type, construction time and VIN are written before lockVehicle is called, and the axles are read
 * only after it. The plain fields follow at the end and win over whatever the calls before have
 * put there.
 */
function addVehicle(record: CaseRecord, car: NonNullable<SampleCase['car']>): void {
  const registered = new Date(daysBefore(car.age * 365 + 40)).toISOString()
  nameVehicle(record.vehicle_data, car.vehicle, 'en')
  classifyVehicle(record.vehicle_data, car.vehicle, 'en')
  setConstructionTime(record.vehicle_data, registered)
  record.vehicle_data.vehicle_vin = car.vin
  lockVehicle(record, 'en', true)
  // The first axle gets a depth of 5 mm, the second 6 mm, alike on left and right. Without mounted
  // axles nothing is done.
  for (const [index, axle] of (record.vehicle_data.vehicle_axle?.mounted ?? []).entries()) {
    const depth = 5 + index
    Object.assign(axle, {
      dimension: car.vehicle.tyres.dimension,
      ...choice('manufacturer', 'tire_manufacturers', '1'),
      tread_depth_left_outer: depth,
      tread_depth_right_outer: depth,
    })
  }
  // The second previous owner comes with an age above 4: a car of 4 years has one, a car of 5 has
  // two.
  Object.assign(record.vehicle_data, {
    vehicle_kba_numbers: car.vehicle.kba,
    vehicle_plate_number: car.plate,
    vehicle_first_registration: registered,
    vehicle_construction_time_by: 'first_registration',
    vehicle_tread_depth_unit_code: 'mm',
    vehicle_tread_depth_unit_value: 'mm',
    ...choice('vehicle_color', 'vehicle_colors', car.colour),
    vehicle_mileage_read: car.mileage,
    vehicle_mileage_read_unit_code: 'km',
    vehicle_mileage_read_unit_value: 'km',
    vehicle_count_previous_owner: car.age > 4 ? 2 : 1,
    vehicle_inspection: [
      {
        id: `${record.id}-inspection`,
        date: record.admin_data.creation_date,
        inspector_code: record.admin_data.assessor_id,
        inspector_value: record.admin_data.assessor,
      },
    ],
  })
}

/**
 * The order numbers count from 1 by the place in the whole list, for salvage too. If only the
 * first and third photo show the car, their salvage order is 1 and 3, with a gap.
 */
function addPhotos(record: CaseRecord, damage: Damage, number: number): void {
  record.media.files = photosOf(damage).map(({ name, description, shows }, index): FileRecord => {
    const id = photoId(number, index)
    return {
      id,
      filename: `${name}.jpg`,
      category: 'PHOTO',
      type: 'image/jpeg',
      link: `/api/vehicles/${record.id}/files/${id}`,
      version: 1,
      description,
      lastmodified: record.admin_data.creation_date,
      assessment: true,
      salvage: shows === 'car',
      repair_confirmation: false,
      followup_inspection: false,
      order: index + 1,
      order_assessment: index + 1,
      order_salvage: shows === 'car' ? index + 1 : null,
      order_repair_confirmation: null,
      order_followup_inspection: null,
    }
  })
  // The first photo stands for the vehicle, so photosOf has to give at least one for every damage.
  record.vehicle_data.vehicle_foto = record.media.files[0]!.link
}

function addCalculations(record: CaseRecord, sample: SampleCase, number: number): void {
  const contracts = buildContracts(record, sample, number)
  // Without a contract the calculations stay as they were, since the selection below needs a first
  // entry.
  if (contracts.length === 0) return
  record.calculations.calculations = contracts.map((contract, index): Calculation => {
    const { id, costRateFactors, result } = contract
    // Names are matched by place, so the contracts must come in the order of the sample's
    // calculations.
    const name = sample.calculations?.[index]?.name
    const calculation = {
      id: guid(4, number, index),
      sort_order: index + 1,
      ...(name && { displayname: name }),
      zav_contract_number: Number(id),
      calculated: record.admin_data.creation_date,
      repair_parameters: { lacquerType: { code: '2', value: 'Metallic' } },
      repair_wages: repairWages(costRateFactors),
      additional_parameters: {},
      ...caseAmountsOf(result),
    }
    // Called for what it does to the calculation, whereas the list keeps what fillParameters
    // returns. Both need the object above to be complete.
    takeTimeUnits(calculation, contract)
    return fillParameters(calculation, costRateFactors, result.vat)
  })
  record.calculations.selected = record.calculations.calculations[0]!.id
  // It is handed nothing but the record, so the list and the selection must be in place by now.
  useCalculation(record)
}

function addValues(record: CaseRecord, sample: SampleCase, number: number): void {
  const { replacementValue, reducedValue, salvageBids } = sample
  if (reducedValue) record.result.calculation.reduced_market_value = reducedValue
  if (replacementValue)
    Object.assign(record.result.valuation, {
      replacement_value_tax_type: 'differential',
      replacement_value_gross: replacementValue,
    })
  if (salvageBids) record.result.vehicle.price_salvage_gross = Math.max(...salvageBids)
  // The gross values reach wholeBlock only through the record, so they are written above first. A
  // block for which it returns nothing is left alone.
  for (const block of ['replacement_value', 'price_salvage'] as const) {
    const whole = wholeBlock(record, block)
    if (whole) Object.assign(record.result[partOf(block)], membersOf(block, whole))
  }
  if (!salvageBids) return
  // The selected id is made from the place of the highest bid: 900, 1400 and 1200 select item 1.
  // Of equal bids the first wins. From the fourth bid on, all bidders have the same general name.
  record.salvage = {
    salvage_last_modification_date: record.admin_data.creation_date,
    bids_selected: guid(6, number, salvageBids.indexOf(Math.max(...salvageBids))),
    rr_available: true,
    rr_sent: true,
    rr_received: true,
    bids: salvageBids.map((amount, index) => ({
      id: guid(6, number, index),
      vehicle_id: record.id,
      client_id: record.client_id,
      provider: 'regional',
      local_bid: true,
      amount,
      bidder_name:
        ['Autoverwertung Harburg', 'Export-Center Süd', 'Fahrzeughandel Lorenz'][index] ?? 'Regionaler Aufkäufer',
      date_of_bid: record.admin_data.creation_date,
    })),
  }
}

/** The photos themselves, as drawings of which the file store makes JPEG pictures. */
export function buildPhotos({ car, damage }: SampleCase, number: number): { id: string; type: string; text: string }[] {
  // The same condition as for addPhotos in buildCase, so that drawings exist just where the record
  // lists files.
  if (!car || !damage) return []
  // Walks photosOf in the same order as addPhotos, because the index alone ties a drawing to its
  // entry.
  return photosOf(damage).map((photo, index) => ({
    id: photoId(number, index),
    type: 'image/svg+xml',
    text: photo.draw(car),
  }))
}

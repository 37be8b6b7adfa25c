/** What a contract takes from the case that it is made for. */
import dayjs from 'dayjs'
import { answerIn, ownerDeductsTax } from '../../www/app/results/taxationFormula.ts'
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import { valueOf } from '../costRates/rates.ts'
import { entryOf } from '../joinTables.ts'
import { isMoment, storedDay } from '../localTime.ts'
import { carKey, carNames } from '../sampleCar/vehicle.ts'
import { tyreDvns, tyreOf } from '../sampleCar/tyres.ts'
import { glassOfVin } from '../sampleCar/windscreens.ts'
import type { CaseRecord, Participant, VehicleData } from '../samples/caseRecord.ts'
import type { AxleRecord } from '../vehicleCatalogue/axles.ts'
import { chosenRimSize } from '../vehicleCatalogue/equipment.ts'
import { eCodeOf, hasDrawings, vehicleIn } from '../vehicleCatalogue/searchTree.ts'
import { wornTread } from '../vehicleCatalogue/tyres.ts'
import { newTreadOf, rimSizeFor } from '../vehicleCatalogue/tyres.ts'
import { changesBetween } from './changesBetween.ts'
import { constructionTimeOf, unknownConstructionTime } from './constructionTime.ts'
import { covers, excessNamed } from './excess.ts'
import type { Contract, ContractParty, ContractVehicle, PartyRole } from './contract.ts'

export { ownerDeductsTax }

/** The vehicle of a contract about which nothing else is known. */
export const sampleVehicle = (): ContractVehicle => ({
  vin: '',
  vehicle: { ...carNames },
  vehicleKey: carKey,
  eCode: '01 910 042',
  constructionTime: unknownConstructionTime,
  equipment: [],
  tires: {},
  vehicleDetails: {},
})

const textOf = (value: unknown): string | undefined => (typeof value === 'string' && value ? value : undefined)
export function dayOf(value: unknown): string | undefined {
  const text = textOf(value)
  // The loss may have happened soon after midnight.
  return text && (isMoment(text) ? storedDay(text) : dayjs(text).format('YYYY-MM-DD'))
}

/** Type, manufacturer and model are written apart. */
function eCodeIn(data: VehicleData, subject?: '_phantom' | '_uvt'): string {
  const vehicle = vehicleIn(data, subject)
  return vehicle ? eCodeOf(vehicle).replace(/^(..)(...)(...).*/, '$1 $2 $3') : ''
}

/** The drawings are those of the reference vehicle, if there is one. */
function eCodesIn(data: VehicleData): Pick<ContractVehicle, 'eCode' | 'ownECode'> {
  const subject = (['_phantom', '_uvt'] as const).find((end) => data[`vehicle_locked${end}`])
  return { eCode: eCodeIn(data, subject), ownECode: subject && eCodeIn(data) }
}

/** The vehicle's own, also where the drawings are those of a reference vehicle: discounts and wear go by its age. */
function constructionTimeIn(data: VehicleData): Pick<ContractVehicle, 'constructionTime'> | undefined {
  const day = dayOf(data.vehicle_construction_time || data.vehicle_first_registration)
  return day ? { constructionTime: constructionTimeOf(day) } : undefined
}

/** The fitted extras that matter for a repair. */
const extrasIn = ({ vehicle_equipment: kinds }: VehicleData): number[] =>
  ['optional', 'optionalPossible', 'optionalRim']
    .flatMap((kind) => kinds?.[kind] ?? [])
    .filter(({ selected, restriction_repair, user_input }) => selected && restriction_repair && !user_input)
    .map(({ zav_id }) => zav_id)

/** A typed price holds for any size. `likely` is one of the same size, if the own one has none. */
function tyreOn(own?: AxleRecord, likely?: AxleRecord): AxleTire | undefined {
  const { dimension } = (own?.dimension ? own : likely) ?? {}
  const tyre = tyreOf(dimension, own?.tire_id)
  // Who enters 0 for a valuation leaves the tyres out of it. No new one is for nothing.
  const typed = (!own?.price_calculated && valueOf(own?.price)) || undefined
  return typed === undefined ? tyre : { ...tyre, priceMan: typed }
}

/**
 * Those that are mounted and the spare wheel's, as far as the catalogue knows them. An axle of which nobody has named the size has that of
 * the other, and both have those of the series until then, unless the rims are of another size.
 */
export function tyresIn({ vehicle_axle: axles }: VehicleData, equipment: readonly number[]): ContractVehicle['tires'] {
  const { mounted = [], spare = [] } = axles ?? {}
  const named = mounted.find(({ dimension }) => dimension)
  const rims = chosenRimSize(equipment)
  const serial = axles?.serial?.map((axle) => (!rims || rims === rimSizeFor(axle.dimension) ? axle : undefined)) ?? []
  return {
    0: tyreOn(mounted[0], named ?? serial[0]),
    1: tyreOn(mounted[1], named ?? serial[1]),
    100: tyreOn(spare[0]),
  }
}

/** As far as they were measured: in millimetres, also where the case has what is left of them in percent. */
function treadsIn(data: VehicleData): ContractVehicle['treads'] {
  const [front, rear] = data.vehicle_axle?.mounted ?? []
  function treadOf(axle: AxleRecord | undefined, side: 'left' | 'right'): number | undefined {
    const depth = axle?.[`tread_depth_${side}_outer`]
    if (typeof depth !== 'number') return undefined
    if (data.vehicle_tread_depth_unit_code !== 'percent') return depth
    return wornTread + (depth / 100) * (newTreadOf(axle?.dimension) - wornTread)
  }
  const depths = [
    [tyreDvns.LO_0, treadOf(front, 'left')],
    [tyreDvns.RO_0, treadOf(front, 'right')],
    [tyreDvns.LO_1, treadOf(rear, 'left')],
    [tyreDvns.RO_1, treadOf(rear, 'right')],
  ] as const
  return Object.fromEntries(depths.flatMap(([dvn, depth]) => (depth === undefined ? [] : [[dvn, depth]])))
}

export const kilometresPerMile = 1.609_344

/** A contract knows no other unit. */
function kilometresIn(data: VehicleData): number | undefined {
  const [reading] = readingsOf(data)
  return reading && Math.round(reading.mileage * (reading.unitCode === 'mi' ? kilometresPerMile : 1))
}

export function vehicleOf({ vehicle_data: data }: CaseRecord): ContractVehicle {
  const { vehicle_manufacturer: manufacturer = '', vehicle_model: mainType = '' } = data
  const { vehicle_submodel: subType = '', vehicle_vin: vin = '' } = data
  const equipment = [...extrasIn(data), ...glassOfVin(vin)]
  return {
    ...sampleVehicle(),
    vin,
    vehicle: { manufacturer, mainType, subType },
    vehicleKey: hasDrawings(data) ? carKey : '',
    ...eCodesIn(data),
    ...constructionTimeIn(data),
    equipment,
    tires: tyresIn(data, equipment),
    treads: treadsIn(data),
    vehicleDetails: {
      plate: data.vehicle_plate_number,
      firstRegistration: dayOf(data.vehicle_first_registration),
      mileage: kilometresIn(data),
      colour: textOf(data.vehicle_color),
    },
  }
}

const roles: Record<string, PartyRole> = { VO: 'owner', DR: 'driver', OP: 'opponent', IN: 'insurer', BS: 'garage' }

const titles: Record<string, string> = { m: 'titleMr', f: 'titleMrs' }

/** A party that somebody has only begun to enter lacks most of its members. */
export function partyOf({ name1, name2, gender, address, tax_deduction }: Partial<Participant>): ContractParty {
  const contact = (kind: string) => textOf(address?.contacts?.find(({ name }) => name === kind)?.value)
  return {
    name: name1 ?? '',
    nameAddition: textOf(name2),
    title: entryOf(titles, gender ?? ''),
    street: address?.street,
    houseNumber: address?.number,
    postalCode: address?.postalcode,
    city: address?.city,
    country: address?.country?.code,
    phone: contact('Telefon'),
    mobile: contact('Mobil'),
    fax: contact('Fax'),
    email: contact('E-Mail'),
    deductsTax: tax_deduction ?? undefined,
  }
}

export const partyIn = ({ participants }: CaseRecord, type: string): Participant | undefined =>
  participants.participants.find((participant) => participant.type?.includes(type))

/** There where the case has its answer, and where users correct it. */
export function answerForOwner(record: CaseRecord, deductsTax: boolean | undefined): void {
  const { vehicle } = record.result
  const owner = answerIn(vehicle.tax_deduction) === undefined ? partyIn(record, 'VO') : undefined
  Object.assign(owner ?? vehicle, { tax_deduction: deductsTax ?? null })
}

/** Whoever corrects beside the owner what the results say of him means that, too. */
export function followOwnersAnswer(record: CaseRecord, before: CaseRecord): void {
  const [now, then] = [record, before].map((own) => answerIn(partyIn(own, 'VO')?.tax_deduction))
  const { vehicle } = record.result
  if (now !== undefined && now !== then && answerIn(vehicle.tax_deduction) !== undefined) vehicle.tax_deduction = now
}

export function partiesOf(record: CaseRecord): Contract['parties'] {
  const parties: Contract['parties'] = {}
  for (const [type, role] of Object.entries(roles)) {
    const participant = partyIn(record, type)
    if (participant) parties[role] = partyOf(participant)
  }
  if (parties.owner) parties.owner.deductsTax = ownerDeductsTax(record)
  return parties
}

/** Lays the plate of his vehicle over a party. It is often known before its driver is, and stays when he turns out to be somebody else. */
export function withPlate(party: ContractParty | undefined, plate: string | undefined): ContractParty | undefined {
  const own = { ...party, plate }
  return Object.values(own).some(Boolean) ? { name: '', ...own } : undefined
}

export const opponentPlateOf = ({ vehicle_data }: CaseRecord): string | undefined =>
  textOf(vehicle_data.vehicle_plate_number_opponent)

/** The claim as a contract prints it. */
export function claimOf(record: CaseRecord) {
  const { admin_data: data, result } = record
  const coverType = entryOf(covers, data.claim_type_id ?? '')
  return {
    claimNumber: textOf(data.claim_number),
    policyNumber: textOf(data.policy_number),
    dateOfLoss: dayOf(data.claim_date),
    coverType,
    deductible: excessNamed(record, coverType),
    hasAssignment: answerIn(result.vehicle.notice_of_assignment),
  } satisfies Contract['insurance']
}

type ContractData = Pick<Contract, 'clientId' | 'parties' | keyof ContractVehicle> & Partial<Contract>

export function contractData(record: CaseRecord): ContractData {
  const parties = partiesOf(record)
  return {
    name: record.admin_data.case_no,
    clientId: record.client_id,
    caseId: record.id,
    ...vehicleOf(record),
    parties: { ...parties, opponent: withPlate(parties.opponent, opponentPlateOf(record)) },
    insurance: claimOf(record),
  }
}

/**
 * Vehicle and parties are the same for a further calculation. `former` follows the case in them, and knows more: what the case has no place for,
 * and what was answered when damage was marked.
 */
export function withFactsIn(former: Contract | undefined, known: ContractData): ContractData {
  if (!former) return known
  const { eCode, constructionTime, equipment, tires, treads } = former
  return structuredClone({
    ...known,
    ...(eCode === known.eCode && { constructionTime, equipment, tires, treads }),
    vehicleDetails: { ...former.vehicleDetails, ...changesBetween({}, known.vehicleDetails) },
    parties: { ...former.parties, ...changesBetween({}, known.parties) },
  })
}

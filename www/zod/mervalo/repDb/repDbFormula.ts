/** The garages that were chosen from the repairer database, and the rates that come of them. */
export const garageTypes = ['REPAIRER', 'BODYSHOP', 'PAINTER'] as const
export type GarageType = (typeof garageTypes)[number]

/** The conditions of one repair class, by the names of the database. */
export type Rates = Record<string, string | number | boolean | null | undefined>

export const addressFields = [
  'companyName',
  'street',
  'postCode',
  'city',
  'telephone',
  'fax',
  'email',
  'selectedInsurance',
  'selectedClass',
] as const
export type Address = Partial<Record<(typeof addressFields)[number], string>>

export interface Garage extends Address {
  insurancePartner?: { name: string; contractPartner?: { conditionList?: Rates[] }[] }[]
}

export interface RepDbData {
  garages: Partial<Record<GarageType, Garage | null>>
  rates: Partial<Record<GarageType, Rates | null>>
  /** Whose garage is the place of inspection. */
  selected?: GarageType
}

export interface MergeRules {
  /** Stand in for what a garage leaves empty. */
  currentFactors: Rates
  /** The rates that come from the painter. */
  painterFields: string[]
  /** The first of these that has rates gives all others. */
  mergeOrder: GarageType[]
}

export interface RepDbReply extends MergeRules {
  repDbData: RepDbData
  currentInspectionAddress?: Address
}

/** Nothing while no garage has rates. */
export function mergedRates({ rates }: RepDbData, rules: MergeRules): Rates | undefined {
  const base = rules.mergeOrder.map((type) => rates[type]).find(Boolean)
  if (!base && !rates.PAINTER) return undefined
  const painted = rates.PAINTER ? rules.painterFields.map((name) => [name, rates.PAINTER![name]] as const) : []
  return Object.fromEntries(
    [...Object.entries(base ?? {}), ...painted].map(([name, value]) => [name, value ?? rules.currentFactors[name]]),
  )
}

export function conditionsOf({ insurancePartner = [], selectedInsurance }: Garage): Rates[] {
  const partner = insurancePartner.find(({ name }) => name === selectedInsurance) ?? insurancePartner[0]
  return partner?.contractPartner?.[0]?.conditionList ?? []
}

/** Those of the chosen partner and class; before a choice, the first. */
export const ratesOf = (garage: Garage): Rates | undefined =>
  garage.selectedInsurance && garage.selectedClass
    ? conditionsOf(garage).findLast(({ repClass }) => repClass === garage.selectedClass)
    : conditionsOf(garage)[0]

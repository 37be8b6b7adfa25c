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
  /** The rates that were taken over last, and those that stood in their place before. */
  taken?: Rates
  before?: Rates
  /** The body shop that the contract had then, whoever it was. */
  bodyShop?: string
}

export interface MergeRules {
  /** Stand in for what a garage leaves empty. */
  currentFactors: Rates
  /** Those without the shop whose place a chosen garage takes, where the case has one of its own. */
  factorsBefore?: Rates
  /** The rates that come from the painter. */
  painterFields: string[]
  /** With which choices a rate counts, by its name: paint has no wage by the hour beside an agreed one that includes its material. */
  choices?: Record<string, Rates>
  /** The first of these that has rates gives all others. */
  mergeOrder: GarageType[]
  /** That of the contract, as a party. */
  bodyShop?: string
}

export interface RepDbReply extends MergeRules {
  repDbData: RepDbData
  currentInspectionAddress?: Address
}

/** Who gives the rates, but for those of a painter. */
const firstIn = ({ rates }: RepDbData, { mergeOrder }: Pick<MergeRules, 'mergeOrder'>): GarageType | undefined =>
  mergeOrder.find((type) => rates[type])

/** Those whose rates count: a body shop beside a repairer has no say. */
export function garagesThatCount(data: RepDbData, rules: Pick<MergeRules, 'mergeOrder'>): Garage[] {
  const types = [firstIn(data, rules), data.rates.PAINTER && ('PAINTER' as const)]
  return types.flatMap((type) => (type && data.garages[type]) || [])
}

/** What the chosen garages ask for. */
function offeredRates(data: RepDbData, rules: MergeRules): Rates {
  const { rates } = data
  const { painterFields } = rules
  const first = firstIn(data, rules)
  const base = first && rates[first]
  const painted = rates.PAINTER ? painterFields.map((name) => [name, rates.PAINTER![name]] as const) : []
  const offered: Rates = { ...base, ...Object.fromEntries(painted) }
  const choices = Object.entries(rules.choices ?? {}).filter(([name]) => (offered[name] ?? null) !== null)
  return Object.assign(offered, ...choices.map(([, choice]) => choice)) as Rates
}

/** The rate that a choice belongs to. */
const rateOfChoice = (name: string, { choices = {} }: MergeRules): string | undefined =>
  Object.keys(choices).find((rate) => name in choices[rate]!)

/** The rates of garages that were chosen earlier and are not offered any more, unless others were typed over them. */
function outgoingRates({ taken = {} }: RepDbData, offered: Rates, rules: MergeRules): string[] {
  const isOutgoing = (name: string): boolean =>
    (offered[name] ?? null) === null && taken[name] === rules.currentFactors[name]
  return Object.keys(taken).filter((name) => isOutgoing(name) && isOutgoing(rateOfChoice(name, rules) ?? name))
}

/** Nothing while no garage has rates, and none has had any. A rate that is null becomes empty, an undefined one stays. */
export function mergedRates(data: RepDbData, rules: MergeRules): Rates | undefined {
  const [offered, { taken = {}, before = {} }] = [offeredRates(data, rules), data]
  const { currentFactors, factorsBefore = currentFactors } = rules
  // A rate that was typed over the garage's since stays until another garage is chosen, which may ask for the same one.
  // One that the shop of the case has put over it goes with that shop.
  const isPainted = (name: string): boolean => rules.painterFields.includes(name)
  // Which of a garage's two rates for dents applies is the user's choice, and makes it no other garage.
  const changed = Object.keys({ ...taken, ...offered }).filter(
    (name) =>
      name in currentFactors &&
      name !== 'rateDDChosen' &&
      !rateOfChoice(name, rules) &&
      (taken[name] ?? null) !== (offered[name] ?? null),
  )
  // Painters change apart. Without one, the repairer paints.
  const isSameGarage = (name: string): boolean =>
    !changed.some((other) => isPainted(other) === isPainted(name) || (isPainted(name) && !data.rates.PAINTER))
  const isKept = (name: string): boolean =>
    name in currentFactors &&
    taken[name] === offered[name] &&
    currentFactors[name] === factorsBefore[name] &&
    isSameGarage(name)
  const merged = Object.entries(offered).map(([name, rate]) => [
    name,
    (isKept(name) ? currentFactors[name] : (rate ?? factorsBefore[name])) ?? undefined,
  ])
  const givenBack = outgoingRates(data, offered, rules).map((name) => [name, before[name] ?? null])
  return merged.length + givenBack.length > 0 ? Object.fromEntries([...merged, ...givenBack]) : undefined
}

/** What will apply once these are taken over: also what no garage names, such as a discount that was agreed on with a former one. */
export function resultingRates(data: RepDbData, rules: MergeRules): Rates | undefined {
  const merged = mergedRates(data, rules)
  const named = Object.entries(merged ?? {}).filter(([, rate]) => rate !== undefined)
  return merged && { ...(rules.factorsBefore ?? rules.currentFactors), ...Object.fromEntries(named) }
}

/** Once the contract has the rates of another set, or of no garage any more: there is nothing left to take back. */
export const withoutTaken = ({ taken: _taken, before: _before, ...data }: RepDbData): RepDbData => data

/** Once the merged rates are taken over: with what the next choice needs to take them back. */
export function withTaken(data: RepDbData, rules: MergeRules): RepDbData {
  if (!Object.values(data.rates).some(Boolean)) return withoutTaken(data)
  const { taken: earlier = {}, before = {} } = data
  const { currentFactors, factorsBefore = currentFactors } = rules
  const taken = Object.entries(offeredRates(data, rules)).filter(
    ([name, rate]) => name in currentFactors && (rate ?? null) !== null,
  )
  const beforeOf = (name: string) => (name in earlier ? before[name] : factorsBefore[name])
  return {
    ...data,
    taken: Object.fromEntries(taken),
    before: Object.fromEntries(taken.map(([name]) => [name, beforeOf(name)])),
    bodyShop: rules.bodyShop,
  }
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

/** Keeps the rates of a case's calculation and those of its contract the same. */
import { isDeepStrictEqual } from 'node:util'
import { codeOf, takenIn } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Calculation } from '../samples/caseRecord.ts'
import { paintTypeOfVin, paintTypeOption } from '../samples/paintMethods.ts'
import { profileOf } from '../samples/profiles.ts'
import { manufacturerUnits } from './bodyShopRates.ts'
import {
  bindings,
  fieldsByMethod,
  materialChoices,
  methodPath,
  paintMethod,
  setAsideBy,
  typePath,
  type Values,
} from './caseBindings.ts'
import { repairWages, withWages } from './caseWages.ts'
import { idleFieldsIn } from './idleCaseFields.ts'
import { exact, paintMethods, valueOf, withRates, type CostRates } from './rates.ts'

export type CaseRates = Pick<Calculation, 'repair_parameters' | 'repair_wages' | 'additional_parameters'> & Values

const sections = ['repair_parameters', 'additional_parameters'] as const

/** Null stands for an emptied field, and for one that does not count. One that was never set is left out. */
function valuesOf(calculation: CaseRates): Values {
  const entries = [
    ...sections.flatMap((section) =>
      Object.entries(calculation[section]).map(([name, value]) => [`${section}/${name}`, codeOf(value)]),
    ),
    ['vehicle_transfer_costs', calculation.vehicle_transfer_costs],
  ]
  const values = Object.fromEntries(entries.filter(([, value]) => value !== undefined)) as Values
  return { ...values, ...Object.fromEntries(setAsideBy(values).map((path) => [path, null])) }
}

/** The choices that a case keeps as more than their code. */
const options: Record<string, ((code: unknown) => unknown) | undefined> = {
  [methodPath]: (code) => ({ code }),
  [typePath]: paintTypeOption,
}

export function setValue(calculation: CaseRates, path: string, value: unknown): void {
  const [section = '', name] = path.split('/')
  if (name === undefined) calculation[section] = value
  else (calculation[section] as Values)[name] = options[path]?.(value) ?? value
}

export const makersUnitsIn = ({ repair_parameters }: CaseRates): number =>
  valueOf(repair_parameters.timeUnitsPerHour) ?? manufacturerUnits

/** How many of the units that the wages of the case are kept in make an hour. */
export const unitsPerHourIn = (calculation: CaseRates): number =>
  calculation.repair_parameters.timeUnitsOfManufacturer === true ? makersUnitsIn(calculation) : 1

/** The time units of the contract's vehicle. Wages that were typed in others keep these. */
export function takeTimeUnits(calculation: CaseRates, contract: Parameters<typeof profileOf>[0]): void {
  const { repair_parameters: parameters } = calculation
  const { timeUnitsPerHour } = profileOf(contract)
  if (parameters.timeUnitsOfManufacturer === true && parameters.timeUnitsPerHour) return
  parameters.timeUnitsPerHour = timeUnitsPerHour === 1 ? manufacturerUnits : timeUnitsPerHour
}

/** Where the VIN names the paint type, nobody has to choose it. */
export function takePaintType({ repair_parameters: parameters }: CaseRates, vin: unknown): void {
  const type = paintTypeOption(paintTypeOfVin(vin))
  if (type) parameters.lacquerType ??= type
}

export const scaled = (wages: Values, factor: number): Values =>
  Object.fromEntries(
    Object.entries(wages).flatMap(([name, wage]) => {
      const value = valueOf(wage)
      return value === undefined ? [] : [[name, exact(value * factor)]]
    }),
  )

/** The wages of these rates in the time system of the calculation. */
export const wagesFor = (calculation: CaseRates, rates: CostRates): Values =>
  scaled(repairWages(rates), 1 / unitsPerHourIn(calculation))

/** What a case shows of these rates beside the wages, by the paths in its calculation. */
const optionsFor = (rates: CostRates, usualVat: number): Values =>
  Object.assign({}, ...bindings.map(({ read }) => read(rates, usualVat))) as Values

/** What the fields of the calculation show for these rates. */
export const shownValues = (calculation: CaseRates, rates: CostRates, usualVat: number): Values =>
  Object.fromEntries([
    ...Object.entries(optionsFor(rates, usualVat)),
    ...Object.entries(wagesFor(calculation, rates)).map(([name, wage]) => [`repair_wages/${name}`, wage]),
  ]) as Values

/** A contract can hold more than a case shows. That stays for as long as nobody changes the fields which stand for it. */
export function withCaseRates(rates: CostRates, calculation: CaseRates, usualVat: number): CostRates {
  const values = valuesOf(calculation)
  let changed = rates
  for (const { read, write } of bindings) {
    const shown = read(changed, usualVat)
    const differs = Object.entries(shown).some(([path, value]) => path in values && values[path] !== value)
    if (differs) changed = withRates(changed, write({ ...shown, ...values }, changed))
  }
  const { repair_wages: typed } = calculation
  const [held, wages] = [repairWages(changed), { ...typed, ...scaled(typed, unitsPerHourIn(calculation)) }]
  const differing = Object.entries(wages).filter(([name, wage]) => wage !== (held[name] ?? null))
  return withWages(changed, Object.fromEntries(differing))
}

/** Lets the fields that nobody has set show what counts in their place. Not the paint type: the app asks for it. */
export function fillParameters<Filled extends CaseRates>(
  calculation: Filled,
  rates: CostRates,
  usualVat: number,
): Filled {
  const [values, counting] = [valuesOf(calculation), withCaseRates(rates, calculation, usualVat)]
  for (const [path, value] of bindings.flatMap(({ read }) => Object.entries(read(counting, usualVat))))
    if (!(path in values) && path !== typePath && value !== null && value !== false) setValue(calculation, path, value)
  calculation.repair_parameters.timeUnitsOfManufacturer ??= false
  calculation.repair_parameters.timeUnitsPerHour ??= manufacturerUnits
  return Object.assign(calculation, { idle_fields: idleFieldsIn(rates) })
}

/** Only what has changed goes: something else may have been typed in the case and not be calculated yet. */
export function passChangedRates(calculation: CaseRates, before: CostRates, after: CostRates, usualVat: number): void {
  const isChanged = ({ read, chosen = [] }: (typeof bindings)[number]): boolean =>
    !isDeepStrictEqual(read(before, usualVat), read(after, usualVat)) || chosen.some(isChanged)
  for (const { read } of bindings.filter(isChanged))
    for (const [path, value] of Object.entries(read(after, usualVat))) setValue(calculation, path, value)
  const [old, wages] = [wagesFor(calculation, before), wagesFor(calculation, after)]
  for (const name of Object.keys({ ...old, ...wages }))
    if (old[name] !== wages[name]) calculation.repair_wages[name] = wages[name] ?? null
}

/** These rates under the paint method of the calculation. */
export const ratesByMethodOf = (calculation: CaseRates, rates: CostRates): CostRates =>
  withRates(rates, paintMethod.write(valuesOf(calculation), rates))

/** The wages of these rates under the paint method of the calculation, in the time system of `units`. */
export const usualWages = (calculation: CaseRates, rates: CostRates, units = calculation): Values =>
  wagesFor(units, ratesByMethodOf(calculation, rates))

/** What was entered in a field that the new method has under another name, such as whether the material is a share. */
function movedToNewMethod(before: CaseRates, after: CaseRates): Values {
  const [old, now] = [valuesOf(before), valuesOf(after)]
  const moves = fieldsByMethod.flatMap((fields) => {
    const [from, to] = [old, now].map((values) => fields[String(values[methodPath])])
    return from && to && from !== to && from in now && old[to] === now[to] ? [[to, now[from]]] : []
  })
  return Object.fromEntries(moves) as Values
}

const materialAmounts = ['repair_parameters/lacquerMaterialPercentage', 'repair_parameters/lacquerMaterialFlatrate']

/** A case shows nothing in a field, or 0, where its contract has no such rate. */
const isSame = (one: unknown, other: unknown): boolean => (one || null) === (other || null)

/** Like the wages, the other rates that a set has for each paint method follow a change of that. What a body shop has named stays, too. */
function paintOfNewMethod(before: CaseRates, after: CaseRates, set: CostRates, usualVat: number): Values {
  const [old, now] = [valuesOf(before), valuesOf(after)]
  const [from, to] = [String(old[methodPath]), String(now[methodPath])]
  if (from === to) return {}
  const under = (method: string): Values =>
    optionsFor(withRates(set, paintMethod.write({ [methodPath]: method }, set)), usualVat)
  const [usual, ofNew] = [under(from), under(to)]
  const moved = { ...now, ...movedToNewMethod(before, after) }
  const taken = takenIn(after)
  function isEntered(path: string): boolean {
    const former = fieldsByMethod.find((fields) => fields[to] === path)?.[from] ?? path
    if (!isSame(old[path], now[path]) || taken.some((rate) => [path, former].includes(rate.path))) return true
    // A share or a lump sum that was typed only counts together with its choice.
    if (path === materialChoices[to] && materialAmounts.some(isEntered)) return true
    if (former in usual) return !isSame(now[former], usual[former])
    // The former method hides the field, which still has what was there before.
    return !paintMethods.some((method) => isSame(now[path], under(method)[path]))
  }
  const isSettled = (path: string): boolean => path === typePath || isSame(ofNew[path], moved[path]) || isEntered(path)
  return Object.fromEntries(Object.entries(ofNew).filter(([path]) => !isSettled(path))) as Values
}

/** Each paint method has its own wages in the set. They follow a change of the method, unless the user has typed others. */
function wagesOfNewMethod(before: CaseRates, after: CaseRates, rates: CostRates): Values {
  const [old, wages] = [usualWages(before, rates, after), usualWages(after, rates)]
  const follows = (name: string): boolean => wages[name] !== old[name] && after.repair_wages[name] === old[name]
  return Object.fromEntries(Object.entries(wages).filter(([name]) => follows(name)))
}

/** The rates that a set has for the new method, where nothing else was entered, but for those that are `settled`. */
export function followMethod(
  before: CaseRates,
  after: CaseRates,
  set: CostRates,
  usualVat: number,
  settled: readonly string[] = [],
): void {
  const wages = Object.entries(wagesOfNewMethod(before, after, set))
  const following: Values = {
    ...Object.fromEntries(wages.map(([name, wage]) => [`repair_wages/${name}`, wage])),
    ...movedToNewMethod(before, after),
    ...paintOfNewMethod(before, after, set, usualVat),
  }
  for (const [path, value] of Object.entries(following)) if (!settled.includes(path)) setValue(after, path, value)
}

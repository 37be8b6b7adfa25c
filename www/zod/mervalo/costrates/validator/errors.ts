/** Finds what is wrong in a record that has been read back from the form. */
import { fixedDecimals } from '../../../global/digits.ts'
import { problemIn } from '../base/events/textChange.ts'
import { fieldOf, splitId, unCapitalize } from '../base/names.ts'
import { ratePage } from '../base/page/types.ts'
import type { CostRateData, CostRateFactors, Factor } from '../base/records.ts'
import type { Descriptor, FieldRule } from '../base/types.ts'
import { blockedPositionsOf, getPlainText, isBlank, isNumeric } from '../base/values.ts'

export interface FieldError {
  /** The factor's name. */
  prefix: string
  property: string
  /** Names the field's own message. */
  msgKey: string
  fault: 'missing' | 'number' | 'keyword'
  /** What is wrong with a text that can't be read, or with a choice. */
  reason?: string
  /** Of a number that has bounds. */
  useMaxMin?: Pick<FieldRule, 'replace' | 'customMinMax' | 'paintMethod'> & FieldRule['interval']
}
export type RateError = FieldError | 'technicalError'

interface Scope {
  prefix: string
  factor: Factor
  descriptors: Descriptor[]
}

const rangeOfMissing = { min: 0, max: 999_999.99 }

export const containerOf = (factorName: string): HTMLElement | null =>
  document.getElementById(factorName.endsWith('LacquerFactor') ? unCapitalize(factorName) : `${factorName}Chapter`)

/** What the user can't see or change must not keep the rest from being saved. */
function editableField({ prefix, factor }: Scope, property: string): HTMLInputElement | undefined {
  const field = fieldOf(prefix, property)
  const isLocked = ratePage().checkBlockedTypeRestriction(prefix, property, blockedPositionsOf(factor)[property])
  return field && !isLocked && !field.closest('[blocked], .rateRow[hidden]') ? field : undefined
}

/** A discount has a rule for each mode; a bound that it inherits holds in all of them. */
function rulesInForce({ prefix }: Scope, { id, rules = {}, noMode }: Descriptor): FieldRule {
  const isPercent = !noMode && fieldOf(prefix, `${id}Mode1`)?.checked
  return (isPercent ? rules.percent : rules.absolute)?.rules ?? rules
}

const boundsOf = ({ replace, customMinMax, paintMethod }: FieldRule, interval: FieldRule['interval']) => ({
  replace,
  customMinMax,
  paintMethod,
  ...interval,
})

function findMissing(scope: Scope, property: string): FieldError[] {
  const field = editableField(scope, property)
  if (!field) return []
  const error: FieldError = { prefix: scope.prefix, property, msgKey: property, fault: 'missing' }
  if (property === 'type' || field.matches('.plainText, select[id$="_materialOpelStandardRate"]'))
    return field.value === '' ? [error] : []
  const descriptor = scope.descriptors.find(({ id }) => id === property)
  if (!descriptor?.rules || !isBlank(getPlainText(scope.factor[property]))) return []
  const { interval = rangeOfMissing } = rulesInForce(scope, descriptor)
  return [{ ...error, useMaxMin: boundsOf(descriptor.rules, interval) }]
}

function isInRange(value: number, rules: FieldRule): boolean {
  const { interval = {}, customMinMax } = rules
  // Not rounded: the parent's own value, converted into another time unit, must pass.
  if (customMinMax) return value >= (interval.min ?? -Infinity) && value <= (interval.max ?? Infinity)
  const rounded = Number(fixedDecimals(value, rules.decimalPlaces ?? 2))
  return rounded >= (interval.min ?? 0) && rounded <= (interval.max ?? 999)
}

function findRulesError(scope: Scope, descriptor: Descriptor): FieldError[] {
  const { id: property, type } = descriptor
  const field = editableField(scope, property)
  const value = getPlainText(scope.factor[property])
  // An empty rate counts as 0, and the server refuses that under a minimum.
  const { customMinMax, interval: { min = 0 } = {} } = descriptor.rules ?? {}
  if (!field || (isBlank(value) && !(customMinMax && min > 0))) return []
  const place = { prefix: scope.prefix, property }
  const rules = rulesInForce(scope, descriptor)
  if (type === 'plainText') {
    if (field.validity.customError)
      return [{ ...place, msgKey: property, fault: 'keyword', reason: field.validationMessage }]
    const isForbidden = rules.keywords?.some((word) => word && String(value).toLowerCase().includes(word))
    return isForbidden && !field.readOnly ? [{ ...place, msgKey: property, fault: 'keyword' }] : []
  }
  if (!descriptor.rules && type !== 'text') return []
  const reason = typeof value === 'string' && field.type === 'text' && problemIn(field)
  if (reason) return [{ ...place, msgKey: property, fault: 'number', reason }]
  if (isNumeric(value) && (!descriptor.rules || isInRange(Number(value), rules))) return []
  const msgKey = rules.vmAdditional ? property + rules.vmAdditional : (descriptor.msgKey ?? property)
  return [{ ...place, msgKey, fault: 'number', useMaxMin: descriptor.rules && boundsOf(rules, rules.interval) }]
}

const inClosedPanel = '.ui-accordion-header:has(> [aria-expanded="false"]) + .ui-accordion-content *'

function checkFactor(prefix: string, factor: Factor | undefined, noRules: boolean): FieldError[] {
  const page = ratePage()
  if (!factor || factor.type === page.calculationWithoutLacquerLogic) return []
  const scope = { prefix, factor, descriptors: page.vMap[unCapitalize(prefix)] ?? [] }
  const mandatory = [...(containerOf(prefix)?.querySelectorAll(`.mandatory:not(${inClosedPanel})`) ?? [])]
  const missing = mandatory.flatMap(({ id }) => findMissing(scope, splitId(id)[1]))
  if (missing.length > 0 || noRules) return missing
  return scope.descriptors.flatMap((descriptor) => findRulesError(scope, descriptor))
}

/** The lacquer chapter opens the flagged method when it is drawn again. Gives the modules of the other methods. */
function markLacquerMethod({ CalculationFactor }: CostRateFactors): (string | undefined)[] {
  const methods = Object.values(ratePage().currentAdditionalData?.lacquerMethods ?? {})
  for (const method of methods) method.selected = method.intKey === CalculationFactor?.selectedLacquerMethod
  return methods.filter(({ selected }) => !selected).map(({ jsFactor }) => jsFactor)
}

/** Appends the names of the record's factors to `chapters`. */
export function collectErrors(data: CostRateData | undefined, chapters: string[], noRules = false): RateError[] {
  const record = data?.costRateFactors ?? {}
  const names = Object.keys(record)
  if (names.length === 0 && Object.keys(ratePage().vMap).length > 0) return ['technicalError']
  const unused = markLacquerMethod(record)
  chapters.push(...names)
  return names
    .filter((name) => !unused.includes(unCapitalize(name)))
    .flatMap((name) => checkFactor(name, record[name], noRules))
}

/** While the user edits, the form is the working copy. This brings it into the record. */
import { activeSection } from '../../../../global/accordion.ts'
import { readPageNumber } from '../../../../global/numbers.ts'
import { numberIn } from '../events/textChange.ts'
import { fieldOf, radiosOf, useDiscount } from '../names.ts'
import type { CostRateFactors, Factor } from '../records.ts'
import { sectionValuesOf } from '../rows/templates.ts'
import { getPlainText, isBlank, isModeValue, isNumeric } from '../values.ts'
import { ratePage } from './types.ts'

interface Entry {
  factorName: string
  property: string
  stored: unknown
}

const neverRead = new Set(['dataCurrency', 'selectedLacquerMethod'])
const listsOfNumbers = new Set(
  'brands vehicleTypes fleets insuranceCompanies insuranceTypes serviceProviders'.split(' '),
)
const alwaysHasMode = /discount|^(newForOld|appreciation)$/
const wages = /(mechanic|body|electric|dent)Wage|^wage$/
const perHour = 1

const chosenRadio = ({ factorName, property }: Entry): HTMLInputElement | undefined =>
  radiosOf(factorName, property).find(({ checked }) => checked)

/** The keys of selects and radios are not written in the page's number format. */
function keyOf(text: string, { property }: Entry): unknown {
  if (text === '') return null
  return property !== 'type' && isNumeric(text) ? Number(text) : text
}

/** Whether the field still shows the stored number, though rounded. */
function showsUnchanged({ value, defaultValue }: HTMLInputElement, number: unknown): boolean {
  if (value !== defaultValue || !isNumeric(number)) return false
  const decimalPlaces = value.split(ratePage().decimalSeparator)[1]?.length ?? 0
  return zavInstance.formatNumber(Number(number), null, { decimalPlaces }) === value
}

/** Where the user has chosen something else since. */
const putAside = ':is(.rateRow, .ui-accordion-content, [role="tabpanel"])[hidden]'

/** What a field held before a text that is no number. The record may have that text from an earlier try to save. */
function numberBefore({ defaultValue }: HTMLInputElement, stored: unknown): number | null {
  if (isNumeric(stored)) return Number(stored)
  const shown = readPageNumber(defaultValue)
  return typeof shown === 'number' ? shown : null
}

function typedValue(field: HTMLInputElement, { property, stored }: Entry): unknown {
  if (field.value.trim() === '') return null
  if (field.matches('.plainText') || property === 'type') return field.value
  if (showsUnchanged(field, getPlainText(stored))) return getPlainText(stored)
  const number = numberIn(field)
  if (typeof number === 'number') return number
  // The validator refuses it, but only where the user can mend it.
  return field.closest(putAside) ? numberBefore(field, getPlainText(stored)) : field.value
}

/** A mode that the server has sent stays. */
const storing = (value: unknown, { stored }: Entry): unknown => (isModeValue(stored) ? { ...stored, value } : value)

function readText(field: HTMLInputElement, entry: Entry): unknown {
  const { property, stored } = entry
  const value = typedValue(field, entry)
  const radio = chosenRadio(entry)
  if (alwaysHasMode.test(property) || (useDiscount(property) && radio && isModeValue(stored)))
    return { value, mode: Number(radio?.value) }
  return wages.test(property) ? { value, mode: perHour } : storing(value, entry)
}

function readCheckBox(field: HTMLInputElement, { factorName, property }: Entry): unknown {
  const value = ratePage().getCheckBoxVal(field)
  return factorName === 'CalculationFactor' && property === 'crossSeries' ? Number(value === true) : value
}

function readSelect(select: HTMLSelectElement, entry: Entry): unknown {
  if (!select.multiple) return keyOf(select.value, entry)
  const keys = [...select.selectedOptions].map(({ value }) => value)
  const before = [entry.stored ?? []].flat().map(String)
  if (keys.length === before.length && keys.every((key) => before.includes(key))) return entry.stored
  return listsOfNumbers.has(entry.property) ? keys.map((key) => keyOf(key, entry)) : keys
}

/** What is no field of a known kind leaves its entry as it is. */
function read(entry: Entry): unknown {
  const field = fieldOf<HTMLElement>(entry.factorName, entry.property)
  if (field instanceof HTMLSelectElement) return readSelect(field, entry)
  if (field?.matches('.ui-accordion')) return sectionValuesOf(field)[activeSection(field)] ?? entry.stored
  if (field instanceof HTMLInputElement && field.type === 'text') return readText(field, entry)
  if (field instanceof HTMLInputElement && field.type === 'checkbox') return storing(readCheckBox(field, entry), entry)
  const radio = chosenRadio(entry)
  return radio ? storing(keyOf(radio.value, entry), entry) : entry.stored
}

/** A copy is also taken while the user types; that must not fill the field which was just emptied. */
function copyMechanicWage(labour: Factor | undefined, isCopy: boolean): void {
  const wage = labour?.mechanicWage1
  if (!labour?.copyWageFromMechanic || !isModeValue(wage) || isBlank(wage.value)) return
  const source = fieldOf('LabourCostFactor', 'mechanicWage1')
  for (const property of ['electricWage1', 'bodyWage1', 'dentWage']) {
    if (!(property in labour) || !isBlank(getPlainText(labour[property]))) continue
    labour[property] = { ...wage }
    const field = fieldOf('LabourCostFactor', property)
    if (field && source && !isCopy) field.value = source.value
  }
}

const percentOfWage = 2

export function fulfillFactors(clone = false): CostRateFactors {
  const { costRateFactors } = ratePage().data
  const record = clone ? structuredClone(costRateFactors) : costRateFactors
  for (const [factorName, factor] of Object.entries(record)) {
    if (!factor) continue
    for (const [property, stored] of Object.entries(factor))
      if (!neverRead.has(property)) factor[property] = read({ factorName, property, stored })
  }
  copyMechanicWage(record.LabourCostFactor, clone)
  const parts = record.SparePartFactor
  if (parts && 'smallMaterialAccordionByDefault' in parts) parts.smallSparePartCalculationModel = percentOfWage
  return record
}

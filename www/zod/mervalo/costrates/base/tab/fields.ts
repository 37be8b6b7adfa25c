/** Short ways to describe fields, and the facts of the page that tabs ask for. */
import { APP, COSTRATEPAGE } from '../constants.ts'
import { ratePage } from '../page/types.ts'
import type { Descriptor, FieldType } from '../types.ts'

const described =
  (type: FieldType, usual?: Partial<Descriptor>) =>
  (id: string, more?: Partial<Descriptor>): Descriptor => ({ id, type, ...usual, ...more })

export const checkbox = described('checkbox')
export const select = described('select')
export const plainText = described('plainText', { classE: 'virtualKeyboard' })
export const heading = described('title', { blod: 'h3' })

/** The class of a field that counts only while its radio is chosen. */
export const addMandatory = (isSelected: unknown, isReadOnly?: unknown): string =>
  isSelected && !isReadOnly ? 'mandatory' : 'readOnly'
export const addReadOnly = (isSelected: unknown, isReadOnly?: unknown): string =>
  isSelected && !isReadOnly ? '' : 'readonly'

const inZelkora = (name: string): string | undefined => (ratePage().productVariante === APP.zelkora ? name : undefined)
export const getLabelSpanClass = (): string | undefined => inZelkora('labelSpan')
export const getInputSpanClass = (): string | undefined => inZelkora('inputSpan')

/** The rates are those of one contract, on the web or on the phone. */
export const isActivityPage = (): boolean => ratePage().getPageInfo().page === COSTRATEPAGE.ACTIVITYRELATEDDATA

export const getLacquerTypeMandatoryClass = (): string => (isActivityPage() ? 'mandatory' : '')

export const getCountryCode = (): string => ratePage().currentAdditionalData.lkz || 'DE'

export function getTimeSystem(): 'manufacturer' | 'hour' {
  const { isManufacturerTimeUnitSystem, isAETimeUnitSystem } = ratePage()
  return isManufacturerTimeUnitSystem || isAETimeUnitSystem ? 'manufacturer' : 'hour'
}

/** The fields of the four methods, and the values that they begin with. */
import {
  savedNames,
  type DepreciationFigures,
  type DepreciationMethod,
  type SavedDepreciation,
} from '../../../global/depreciationFormula.ts'
import { isSet } from '../../../global/values.ts'

/** The text of an option's value, else a number: not-a-number for a field that holds none. */
export type FieldValue = number | string | null | undefined
/**
 * Each member may be missing, which `hold` tells apart from one that is present but empty.
 */
type Values<Member extends string> = Partial<Record<Member, FieldValue>>

export interface CalculatorValues {
  oMFM: Values<'vw' | 'np' | 'rk' | 'su' | 'fm' | 'fv' | 'mfm_m'>
  oBVSK: Values<'vbw' | 'pwert' | 'mwert' | 'kfactor'>
  oHW: Values<'hw_np' | 'hw_vw' | 'hw_rk' | 'hw_lk' | 'hw_mk' | 'hw_m'>
  oRS: Values<'rs_np' | 'rs_vw' | 'rs_rk' | 'rs_m'>
}

/**
 * The names of all four objects in one union. A plain `keyof` of the joined objects would give
 * only the names that they have in common, which is none.
 */
export type Member = { [Own in keyof CalculatorValues]: keyof CalculatorValues[Own] }[keyof CalculatorValues]

/**
 * Its `id` is that of the range input, while the field's own `id` belongs to the output beside it.
 */
export interface Slider {
  id: string
  min: number
  max: number
  step: number
  decimals: number
  /** The factor whose descriptions explain the value, and the element that shows them. */
  description?: { factor: 'MFM_SUFAKTOR' | 'BVSK_SCHADEN'; id: string }
}

export interface Field {
  member: Member
  /** Of the element that holds the value: for a slider, its value text. */
  id: string
  /** The end of its message key. */
  label: string
  /**
   * Decides how a field is drawn, read and checked. Only an `amount` is tested for being negative,
   * only a `selection` may be read as text, and fields of kind `age` move together and share one
   * saved value.
   */
  kind: 'amount' | 'selection' | 'slider' | 'age'
  slider?: Slider
}

const amount = (member: Member, id: string, label: string): Field => ({ member, id, label, kind: 'amount' })
const selection = (member: Member, id: string, label: string): Field => ({ member, id, label, kind: 'selection' })
/**
 * Whole months from 0 to 120. An age above that can still be shown and read, because the value
 * text is not bound to the slider's end.
 */
const age = (member: Member, id: string, sliderId: string): Field => ({
  member,
  id,
  label: 'AK',
  kind: 'age',
  slider: { id: sliderId, min: 0, max: 120, step: 1, decimals: 0 },
})

/**
 * Has five positions: 0.2, 0.4, 0.6, 0.8 and 1. Exported because the widget also lets a page
 * update its description directly.
 */
export const extentField: Field = {
  member: 'su',
  id: 'MFM_su',
  label: 'SU',
  kind: 'slider',
  slider: {
    id: 'sliderMFMSU',
    min: 0.2,
    max: 1,
    step: 0.2,
    decimals: 2,
    description: { factor: 'MFM_SUFAKTOR', id: 'MFM_SU_DESC' },
  },
}

/**
 * Runs from 0 to 8 in tenths, with a description that follows the value.
 */
export const classField: Field = {
  member: 'pwert',
  id: 'BVSK_klasse',
  label: 'PWert4',
  kind: 'slider',
  slider: {
    id: 'sliderKlasse',
    min: 0,
    max: 8,
    step: 0.1,
    decimals: 1,
    description: { factor: 'BVSK_SCHADEN', id: 'BVSK_PWERT_DESC' },
  },
}

/**
 * The order is that on the screen. The ids are used elsewhere: `CalculatorForm` builds those of
 * the shared amounts itself, as in `HW_RKFAKTOR`, and a selection's id must be that of its factor
 * in the constants.
 */
export const fields: Record<DepreciationMethod, Field[]> = {
  MFM: [
    amount('np', 'MFM_NPFAKTOR', 'NP'),
    amount('vw', 'MFM_VWFAKTOR', 'VW'),
    amount('rk', 'MFM_RKFAKTOR', 'RK'),
    selection('fm', 'MFM_FMFAKTOR', 'FM'),
    selection('fv', 'MFM_FVFAKTOR', 'FV'),
    age('mfm_m', 'monthAge', 'slider'),
    extentField,
  ],
  BVSK: [
    amount('vbw', 'BVSK_VBW', 'reprocurementValue'),
    selection('mwert', 'BVSK_MWERT', 'Markt'),
    selection('kfactor', 'BVSK_KFAKTOR', 'oldDamage'),
    classField,
  ],
  HW: [
    amount('hw_np', 'HW_NPFAKTOR', 'NP'),
    amount('hw_vw', 'HW_VWFAKTOR', 'VW'),
    amount('hw_rk', 'HW_RKFAKTOR', 'RK'),
    amount('hw_lk', 'HW_LKFAKTOR', 'LK'),
    amount('hw_mk', 'HW_MKFAKTOR', 'MK'),
    age('hw_m', 'monthAgeHW', 'sliderHW'),
  ],
  RS: [
    amount('rs_np', 'RS_NPFAKTOR', 'NP'),
    amount('rs_vw', 'RS_VWFAKTOR', 'VW'),
    amount('rs_rk', 'RS_RKFAKTOR', 'RK'),
    age('rs_m', 'monthAgeRS', 'sliderRS'),
  ],
}

export const allFields: Field[] = Object.values(fields).flat()

export type MemberValues = Values<Member>

/**
 * The three ages have one saved name, so a saved age returns to all of them.
 */
const savedNameOf = ({ kind, member }: Field) => savedNames[kind === 'age' ? 'ak' : (member as keyof typeof savedNames)]

/** A later figure overwrites an earlier one. */
function presetsOf(figures: DepreciationFigures): MemberValues {
  // With a sale price of 8000 and a valuation of 10000, `vw` is first 8000 and then 10000 * 90 /
  // 100 = 9000, while `hw_vw` and `rs_vw` stay at 8000 unless a dealer's price follows. The
  // `valuation &&` keeps a missing valuation missing, since `null` times 90 would be 0.
  const { ageInMonths, evaluationResultGross: valuation } = figures
  const steps: [number | null | undefined, ...Member[]][] = [
    [figures.totalGross, 'rk', 'hw_rk', 'rs_rk'],
    [figures.labourCost, 'hw_lk'],
    [figures.materialCost, 'hw_mk'],
    [figures.salePrice, 'vw', 'hw_vw', 'rs_vw'],
    [valuation && (valuation * 90) / 100, 'vw'],
    [valuation, 'vbw'],
    [figures.dealerSalesPriceNet, 'hw_vw', 'rs_vw'],
    [figures.originalPrice, 'np', 'hw_np', 'rs_np'],
  ]
  // A figure that is not set adds no pair, so it can't wipe out what an earlier step gave. Of
  // several pairs for one member, `Object.fromEntries` keeps the last.
  const amounts = steps.flatMap(([figure, ...members]) =>
    isSet(figure) ? members.map((member) => [member, figure]) : [],
  )
  return { mfm_m: ageInMonths, hw_m: ageInMonths, rs_m: ageInMonths, ...Object.fromEntries(amounts) }
}

/** What an opening changes: the saved values, and over them the calculation's figures unless a result was saved. */
export const startValues = (saved: SavedDepreciation | null, figures: DepreciationFigures): MemberValues => ({
  ...(saved && Object.fromEntries(allFields.map((field) => [field.member, saved[savedNameOf(field)]]))),
  ...(!saved?.selectedAlgorithm && presetsOf(figures)),
})

import { message } from '../../../../global/zavInstance.ts'
import { report } from '../../../util/inputHelper/problems.ts'
import { createWarning } from '../hailPosDetails/inputs.ts'
import { bvat } from './bvat.ts'
import { methodKeys, type MethodKey } from './methodFormula.ts'
import type { MethodForm } from './types.ts'

const method = (key: MethodKey, labelKey: string) => ({
  key,
  get label(): string {
    return message(labelKey)
  },
})

/** In the order of the dropdown. */
export const DENTS_METHOD = {
  CIVD: method(methodKeys.CIVD, 'vehicleRepair.lbl.civd.method'),
  BVAT: method(methodKeys.BVAT, 'zozavarudu.lbl.hailDamagePressMethod2'),
  GERMAN_COMMISION: method(methodKeys.GERMAN_COMMISION, 'zozavarudu.lbl.hailDamagePressMethod1'),
  HUK: method(methodKeys.HUK, 'vehicleRepair.lbl.huk.method'),
  LEGACY: method(methodKeys.LEGACY, 'zozavarudu.lbl.hailDamagePressMethodLegacy'),
}

/** A method without a form is not offered. The mixed mode borrows those of two others. */
const forms: Partial<Record<MethodKey, MethodForm>> = {
  [methodKeys.BVAT]: bvat,
}

export function isOffered(key: MethodKey): boolean {
  const form = forms[key]
  return form !== undefined && (form.isOffered?.() ?? true)
}

/** Stored positions may be counted by a method without a form. They are left as they are. */
const withoutForm: MethodForm = {
  titles() {
    const prepress = message('zozavarudu.lbl.hailDamageCostComparePrePress')
    return { prepress, prepressTab: prepress }
  },
  mirrored: [],
  createDetails: ({ prefix }) => createWarning(`${prefix}NoForm`, message('zozavarudu.lbl.hailDamageMethodMissing')),
  recalculate: ({ panel, variant }) => panel.comparison.showAmounts(variant, null),
  submit: () => void report(message('zozavarudu.lbl.hailDamageMethodMissing')),
}

export const formOf = (key: MethodKey): MethodForm => forms[key] ?? withoutForm

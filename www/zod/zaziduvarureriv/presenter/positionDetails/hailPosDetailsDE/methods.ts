/*
 * Joins each hail repair method's key to a dropdown label and, where it has one, to the form that
 * the panel draws and calculates with. The legacy key has a label but no form, so isOffered has to
 * rule it out before it looks in the table. A form without a check of its own counts as offered.
 */
import { message } from '../../../../global/zavInstance.ts'
import { bvat } from './bvat.ts'
import { civd } from './civd.ts'
import { commission } from './commission.ts'
import { huk } from './huk.ts'
import { methodKeys, type MethodKey, type PositionMethod } from './methodFormula.ts'
import type { MethodForm } from './types.ts'

const method = (key: MethodKey, labelKey: string) => ({
  key,
  // A getter, so the text is looked up on each read and not fixed when the module loads.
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

export const forms: Record<PositionMethod, MethodForm> = {
  [methodKeys.CIVD]: civd,
  [methodKeys.BVAT]: bvat,
  [methodKeys.GERMAN_COMMISION]: commission,
  [methodKeys.HUK]: huk,
}

/** The mixed mode only arises from stored positions. */
export const isOffered = (key: MethodKey): boolean => key !== methodKeys.LEGACY && (forms[key].isOffered?.() ?? true)

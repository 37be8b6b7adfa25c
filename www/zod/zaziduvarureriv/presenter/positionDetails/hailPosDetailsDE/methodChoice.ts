/*
 * Draws the selection of the hail method and carries out a change of it. The repairs that exist
 * and the user's default give a `MethodChoice`, kept as `panel.choice`; it decides between a
 * dropdown and a locked name. A change runs in a fixed order: the old forms release the working
 * positions, the method is set, the new forms adopt them, and then the tabs are drawn and filled
 * again.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { bindDefaultMethodButton, createDefaultMethodButton } from '../hailPosDetails/defaultMethod.ts'
import { livePosition } from '../hailPosDetails/hailMap.ts'
import { createHint } from '../hailPosDetails/inputs.ts'
import type { HailPanel } from '../hailPosDetails/panel.ts'
import { updateMeasuresInInput, updateMeasuresInPositions } from './measures.ts'
import { chooseMethod, methodKeys, type MethodChoice, type MethodKey } from './methodFormula.ts'
import { DENTS_METHOD, isOffered } from './methods.ts'
import { createMigrationButton, onMigrateFromLegacy } from './migration.ts'
import type { HailDetailPanelDE } from './panel.ts'
import { prePressLevelOf } from './positions.ts'

const { CIVD, HUK, LEGACY } = methodKeys
const inputId = 'zidAdHailMethod'
const label = 'zozavarudu.lbl.hailDamagePressMethod'
const lockedHint = 'zozavarudu.lbl.hailDamageMethodOfOthers'

export function checkExistingPositions(panel: HailPanel, others: readonly RepairPosition[]): MethodChoice {
  const wanted = Number(configurationData.defaultPressMethod)
  // A default that is no known key, or whose method is not offered, counts as none. Without any
  // repair `chooseMethod` then falls back to BVAT.
  const defaultMethod = Object.values(methodKeys).find((key) => key === wanted && isOffered(key))
  return chooseMethod(others, livePosition(panel.positionsByRc, 'I'), defaultMethod)
}

function createMethodInput({ selectedMethod, firstHailPosition }: MethodChoice): Markup {
  // The method in force stays in the list even if it isn't offered any more, as existing repairs
  // may still go by it.
  const entries = Object.values(DENTS_METHOD)
    .filter(({ key }) => key === selectedMethod || (firstHailPosition && isOffered(key)))
    .map((method): [number, string] => [method.key, method.label])
  // When locked, the filter has left just the method in force, so the first entry is its name. The
  // hidden input bears the id of the dropdown, because `addMethodHandlers` expects to find an
  // element by it.
  if (firstHailPosition)
    return inputHelper.createDropdownInput(inputId, label, { entries, value: selectedMethod, mandatory: true })
  return markup`${inputHelper.createTextInput(`${inputId}Name`, label, { value: entries[0]![1], disabled: true })}<input type="hidden" id="${inputId}" value="${selectedMethod}">`
}

export const createMethodSelection = ({ choice }: HailDetailPanelDE): Markup =>
  markup`<div class="zidAdHailMethod">${createMethodInput(choice)}${
    choice.selectedMethod === LEGACY ? createMigrationButton() : createDefaultMethodButton()
  }</div>${
    !choice.firstHailPosition && choice.selectedMethod !== LEGACY && createHint('zidAdHailMethodHint', lockedHint)
  }`

/** Takes from the working positions what means something else by the new method. */
function onMethodSelection(panel: HailDetailPanelDE, method: MethodKey): void {
  // Kept before it is overwritten, since several steps below depend on where the user comes from.
  const previous = panel.choice.selectedMethod
  const { posPress, posPrePress, posPrePressLacquer } = panel.positions
  panel.formOf('press')?.release?.(posPress)
  panel.formOf('prepress')?.release?.(posPrePress)
  panel.choice.selectedMethod = method
  posPrePressLacquer.lacquerLevel = prePressLevelOf(method)
  // CIVD counts the dents of a square metre, the others those of the part.
  if ((method === CIVD) !== (previous === CIVD)) posPrePress.dentsCount = null
  // A repair stored by CIVD has entered nothing for pressing yet, from where both tabs take their entries.
  posPress.dentsSize ??= posPrePress.dentsSize
  // By now `release` has carried light metal over to `isAdditionLM`, so clearing HUK's own member
  // loses nothing.
  if (previous === HUK) {
    Object.assign(posPrePress, { hasAluminium: 0, isSetupTime: null, finishing: null, readError: null })
  }
  // Comes after the size was filled in above, so that a 50 taken over from CIVD becomes 60 for HUK
  // on both tabs.
  panel.formOf('press')?.adopt?.(posPress)
  panel.formOf('prepress')?.adopt?.(posPrePress)
  updateMeasuresInPositions(panel, panel.measures)
  // What was entered before CIVD is still on the tab for pressing, which that method doesn't have.
  panel.showForms(previous === CIVD ? 'press' : undefined)
  // The fields were drawn anew just before and need their measures again.
  updateMeasuresInInput(panel)
  panel.setFocusToDents()
}

export function addMethodHandlers(panel: HailDetailPanelDE): void {
  const shownMethod = () => inputHelper.getIntSel(inputId) as MethodKey
  panel.element.querySelector(`#${inputId}`)!.addEventListener('change', () => onMethodSelection(panel, shownMethod()))
  bindDefaultMethodButton(panel.element, shownMethod)
  // The button exists in the mixed mode alone, hence the `?.`.
  panel.element.querySelector('#migrateFromLegacy')?.addEventListener('click', () => onMigrateFromLegacy(panel))
}

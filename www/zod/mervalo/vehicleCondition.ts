/** The fields of a Swiss vehicle that both the contract page and the vehicle page have. */
import { markup, type Markup } from '../global/markup.ts'
import { select, type OptionRecord } from '../global/templates.ts'
import { selectMenu } from '../global/widgets/selectMenu.ts'
import { message } from '../global/zavInstance.ts'

/** The value of each entry is its message key. */
const phrases = (group: string, names: string[]): OptionRecord[] =>
  names.map((name) => `vehicleRepair.lbl.${group}.${name}`).map((key) => ({ key, value: message(key) }))

export const notesOnPerformance = (): OptionRecord[] =>
  phrases('noteOnPerformance', ['read', 'valued', 'declared', 'unknown'])

/** A free text, and phrases to append to it. */
export function conditionFields(columns: number): Markup {
  const tags = select({
    id: 'vehicleConditionTag',
    name: 'vehicleConditionTag',
    'aria-label': message('vehicleRepair.lbl.vehicleCondition.addPhrase'),
    noVal: { key: '', value: message('common.lbl.pleaseSelect') },
    options: phrases('vehicleCondition', ['unknown', 'wellMaintained', 'groomed', 'according', 'unkempt']),
  })
  return markup`<textarea id="cafiVehicleCondition" name="cafiVehicleCondition" class="virtualKeyboard" maxlength="3000" rows="4" cols="${columns}"></textarea>
    <div id="selectConditionTag">${tags}</div>`
}

export function startCondition(stored: string | null | undefined): void {
  const box = document.querySelector<HTMLTextAreaElement>('#cafiVehicleCondition')!
  box.value = stored ?? ''
  selectMenu(document.querySelector('#vehicleConditionTag')!, {
    change(_event, { item }) {
      if (item.value) box.value = [box.value, message(item.value)].filter(Boolean).join(' ')
    },
  })
}

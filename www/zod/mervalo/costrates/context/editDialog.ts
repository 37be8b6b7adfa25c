/** The name of a set, whether it is the default, and to what it is restricted. */
import type { Dialog } from '../../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { chapterCol, select, type ColumnRow } from '../../../global/templates.ts'
import { selectMenu } from '../../../global/widgets/selectMenu.ts'
import { message } from '../../../global/zavInstance.ts'
import type { ContextChoices, RateSetRecord, SetContext, SetRow } from '../../administration/records.ts'
import { postToPage } from '../base/page/setActions.ts'
import type { SelectItem } from '../base/records.ts'
import {
  _alreadyExists,
  hasDefaultExceptThis,
  restrictions,
  restrictionsOf,
  type Restriction,
  type SetParameters,
} from './sets.ts'

/**
 * `rows` is the whole list, against which the name and the default are checked. When it is empty
 * the first set is being made, and that one becomes the default whatever the user ticks.
 */
interface EditedSet {
  country: string
  /** Both are absent for a new one. */
  set?: RateSetRecord
  context?: SetContext
  rows: readonly SetRow[]
  /** The dialog stays open when it rejects. */
  save(parameters: SetParameters): Promise<void>
}

/**
 * Ties each restriction to the list that supplies its options and to its label. Where the choices
 * lack that list, no field is drawn.
 */
const lists: Record<Restriction, [list: keyof ContextChoices, label: string]> = {
  vehicleType: ['vehicleTypes', 'vehicleRepair.th.vehicleTypeName'],
  manufacturer: ['manufacturers', 'vehicleRepair.th.vehicleManufacturerName'],
  insurance: ['insurances', 'vehicleRepair.lbl.insurance'],
}

/**
 * The cast hides a null: callers that may ask for a field that was not drawn put `| null` in the
 * type argument. The lookup goes through the document, so it finds nothing before the dialog is in
 * the page.
 */
const field = <Field = HTMLInputElement>(id: string) => document.querySelector(`#addCostRateDialog #${id}`) as Field
/**
 * In the order of `restrictions`, without those that have no field. The places in this array stay
 * the same while the dialog is open, which `remembered` in `wire` relies on.
 */
const selects = (): HTMLSelectElement[] => restrictions.flatMap((name) => field<HTMLSelectElement | null>(name) ?? [])

/**
 * Stored values are strings while keys may be numbers, hence the `String`: key 12 matches '12'.
 * Without a chosen value no option is marked.
 */
const choice = (id: Restriction, items: SelectItem[], chosen?: string) => ({
  id,
  name: id,
  disabled: false,
  noVal: { value: message('common.lbl.pleaseSelect') },
  options: items.map(({ key, value }) => ({ key, value, selected: String(key) === chosen })),
})

function drawFields(choices: ContextChoices, { set, context, rows }: EditedSet): Markup {
  const isDefault = set?.kzDefault === 1
  const current = restrictionsOf(context)
  // A restriction without a list leaves undefined in its place here instead of a row.
  const selectRows = restrictions.map((id): ColumnRow | undefined => {
    const [list, label] = lists[id]
    const items = choices[list]
    return items && { label: message(label), input: [{ tmpl: 'select', ...choice(id, items, current[id]) }] }
  })
  const nameRow: ColumnRow = {
    label: message('vehicleRepair.lbl.designation'),
    labelClass: 'requiredLabel',
    input: [{ id: 'description', name: 'description', maxlength: 100, value: context?.benn, autocomplete: 'off' }],
  }
  // The box of the set that is already the default is ticked and locked, so the user can't take
  // the default away from it here.
  const defaultRow: ColumnRow = {
    label: message('vehicleRepair.lbl.defaultGarageRule'),
    labelClass: rows.length === 0 ? 'requiredLabel' : undefined,
    input: [
      { id: 'isDefault', name: 'isDefault', type: 'checkbox', value: 1, checked: isDefault, disabled: isDefault },
    ],
  }
  return chapterCol({ rows: [nameRow, defaultRow, ...selectRows] })
}

/**
 * Reloads the manufacturers for the chosen vehicle type, and keeps the chosen manufacturer if the
 * new list still has it.
 */
async function showManufacturers(countryZavCode: string, types: HTMLSelectElement): Promise<void> {
  const { value: vehicleType } = types
  const reply = await postToPage<ContextChoices>('getModelData', { countryZavCode, vehicleType, manufacturer: '' })
  const makers = field<HTMLSelectElement | null>('manufacturer')
  // The reply may come late. If the user picks type A and then B, the answer for A finds B in the
  // field and is dropped; the same goes for a dialog closed in the meantime.
  if (!makers || !types.isConnected || types.value !== vehicleType) return
  // A second select is drawn only for its options. The one in the page stays, with its listeners
  // and its menu. `makers.value` is read after the reply, so a choice made while waiting counts.
  const drawn = createElement<HTMLSelectElement>(
    select(choice('manufacturer', reply.manufacturers ?? [], makers.value)),
  )
  // Read before the options move out, because an emptied select has no value.
  const chosen = drawn.value
  makers.replaceChildren(...drawn.children)
  makers.value = chosen
}

/**
 * Clears the value along with disabling the list, so that no restriction lingers in a field the
 * user can't reach.
 */
function switchOff(list: HTMLSelectElement): void {
  Object.assign(list, { value: '', disabled: true })
}

/**
 * Must run once the fields are in the page. A default set carries no restrictions, so all of its
 * lists are switched off.
 */
function wire({ country, set, rows }: EditedSet): void {
  for (const list of selects()) {
    selectMenu(list, { width: 200 })
    if (set?.kzDefault === 1 || (rows.length === 0 && list.id !== 'insurance')) switchOff(list)
  }
  const types = field<HTMLSelectElement | null>('vehicleType')
  // Only a choice by the user raises this event; a value set from code, as in `switchOff`, sends
  // no request. After a failure the old options stay.
  types?.addEventListener('change', () => showManufacturers(country, types).catch(reportFailure))

  // The values of the lists at the moment the box was ticked, by their place in `selects()`. With
  // ['3', '', '12'], ticking empties all three and unticking brings them back.
  let remembered: string[] = []
  field('isDefault').addEventListener('change', () => {
    if (!field('isDefault').checked)
      return selects().forEach((list, index) => Object.assign(list, { value: remembered[index], disabled: false }))
    // Has to come before the lists are emptied, or only empty strings would be remembered.
    remembered = selects().map(({ value }) => value)
    selects().forEach(switchOff)
  })
}

/**
 * The `error` class is more than styling: `isValid` reads its result from it, and finds the old
 * message by `required`.
 */
function _handleEditDialogError(input: HTMLInputElement, key: string): void {
  input.classList.add('error')
  input.after(createElement(markup`<span class="required" role="alert">${message(key)}</span>`))
  input.focus()
}

/**
 * Checks the name and shows what is wrong with it. It also ticks the box for the first set, so it
 * has to run before `parametersOf` reads the fields.
 */
function isValid({ set, rows }: EditedSet): boolean {
  const input = field('description')
  const name = input.value.trim()
  // Traces of the last attempt go first. A class left over would keep a corrected name invalid,
  // and messages would pile up.
  input.classList.remove('error')
  input.parentElement!.querySelector('.required')?.remove()
  if (rows.length === 0) field('isDefault').checked = true
  if (name === '') _handleEditDialogError(input, 'vehicleRepair.error.missingCostrateName')
  else if (rows.some((row) => _alreadyExists(set, row, name)))
    _handleEditDialogError(input, 'vehicleRepair.error.duplicateCostrateName')
  return !input.matches('.error')
}

/**
 * A set becomes the default if its box is ticked or if no other set is the default, and then no
 * restrictions are sent.
 */
function parametersOf({ set, context, rows }: EditedSet): SetParameters {
  const description = field('description').value.trim()
  if (field('isDefault').checked || !hasDefaultExceptThis(rows, set)) return { description, isDefault: 1 }
  // A restriction that has no field here stays as it is.
  const chosen = Object.fromEntries(selects().map(({ id, value }) => [id, value]))
  // Later entries win. A stored manufacturer '12' gives way to an emptied field, whose '' counts
  // as no restriction in `changedContext`.
  return { description, isDefault: 0, ...restrictionsOf(context), ...chosen }
}

export function openEditDialog(choices: ContextChoices, edited: EditedSet): void {
  // The fields are found by id, so a second dialog beside the first would mix them up.
  if (document.getElementById('addCostRateDialog')) return
  async function confirm(dialog: Dialog): Promise<void> {
    if (!isValid(edited)) return
    // Closing waits for the save; if that rejects, the next line isn't reached and the input
    // remains.
    await edited.save(parametersOf(edited))
    dialog.close()
  }
  const button = (caption: string, tooltip: string) => ({ text: message(caption), title: message(tooltip) })
  zavInstance.createDlg('addCostRateDialog', drawFields(choices, edited), () => ({
    title: message('vehicleRepair.lbl.chargedStandardRates'),
    width: 510,
    minHeight: 260,
    buttons: {
      Cancel: {
        id: 'dlgBtnCancel',
        cssClass: 'btn_cancel',
        ...button('common.btn.abort', 'common.lbl.no'),
        click: (dialog) => dialog.close(),
      },
      Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', ...button('common.btn.ok', 'common.lbl.yes'), click: confirm },
    },
    // Only now can `field` find the inputs that `wire` needs.
    open(_content, { frame }) {
      wire(edited)
      field('description').focus()
      field('description').addEventListener('keydown', ({ key, isComposing }) => {
        // Enter takes the same path as a click on the button. While an input method is composing,
        // Enter merely accepts the characters.
        if (key === 'Enter' && !isComposing) frame.querySelector<HTMLElement>('#dlgBtnOk')!.click()
      })
    },
  }))
}

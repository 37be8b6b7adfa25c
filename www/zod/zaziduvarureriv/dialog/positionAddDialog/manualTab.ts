/** Positions without a DVN, by description and repair code. */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData, type ManualPosition } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { createButton, openEditDialog, pressByEnter, submitTyped } from './controls.ts'
import { createExistingTable, initExistingTable, positionsIn, rowsOf } from './existingPositions.ts'
import { manualCodes } from './offeredCodes.ts'
import { dialog, type BuiltTab, type TabContent } from './types.ts'

/**
 * Ignores the case of the description but not that of the code: "Roof box" with E gives "ROOF
 * BOX|E". Templates, typed input and stored positions must all be compared through this key, or
 * they would miss each other.
 */
const keyOf = (description: Maybe<string>, code: Maybe<RepairCode>): string => `${description?.toUpperCase()}|${code}`

/**
 * Hail is no code of its own for the controller: the position is created with code I, and only its
 * type, set below, tells it from other positions with that code.
 */
function createPosition(description: string, code: RepairCode, template?: ManualPosition): RepairPosition {
  const position = use('zod.controller.positionsController').createNewManualPosition(code === 'hail' ? 'I' : code)
  // The template's spelling replaces what was typed, as the two may differ in case.
  position.processName = template?.desc ?? description
  if (code === 'hail') position.type = inputTypes.HAIL_DAMAGE
  if (!template) return position
  position.time = template.time
  const isPainting = code === 'L' || code === 'M'
  // One template price goes to one of two members: to lacquerMaterial for L and M, to price for
  // other codes. A price of zero sets neither, so the position keeps what the controller gave it.
  if (isPainting && template.priceLacquer)
    Object.assign(position, { lacquerMaterial: template.priceLacquer, isPaintedArea: false })
  if (!isPainting && template.price) position.price = template.price
  return position
}

function createManPanel(): Markup {
  const { createTextInput, createRepairCodeSelection } = inputHelper
  const codes = manualCodes()
  // The preselected code counts only if it is offered here; otherwise the first one offered is
  // taken.
  const code = codes.includes(dialog.preselRc) ? dialog.preselRc : codes[0]
  return markup`<div id="manPosSelection"><div class="zidAdAddForm">
    ${createTextInput('manDesc', 'vehicleRepair.lbl.description', { mandatory: true, cssClass: 'zidAdDesc zidAdExtSelFullWidth', maxLength: 1000 })}
    ${createRepairCodeSelection('manRc', 'vehicleRepair.lbl.repairCode', { value: code, mandatory: true, rcs: codes })}
    <div class="zidAdAddButtons">
      ${createButton('manPosAdd', 'vehicleRepair.lbl.positions.add', true)}
      ${createButton('manPosEdit', 'vehicleRepair.lbl.positions.edit')}
      ${createButton('manPosReset', 'common.btn.reset')}
    </div></div>${createExistingTable('manPosExistingTable')}</div>`
}

function initManPos(panel: HTMLElement): BuiltTab {
  const button = (id: string) => panel.querySelector<HTMLButtonElement>(`#${id}`)!
  const [add, edit, reset] = [button('manPosAdd'), button('manPosEdit'), button('manPosReset')]
  const manDesc = panel.querySelector<HTMLInputElement>('#manDesc')!
  const manRc = panel.querySelector<HTMLSelectElement>('#manRc')!
  const description = (): string => manDesc.value.trim()
  // Looks the position up at each call, because description and code change while the user types.
  const stored = () => positionsData.findPosition(inputTypes.MANUAL, null, description(), manRc.value)
  // Of two templates alike the first counts.
  const predefCheck = new Map(
    (configurationData.manualPositions ?? [])
      .toReversed()
      .map((template) => [keyOf(template.desc, template.rc), template]),
  )
  const table = initExistingTable({
    id: 'manPosExistingTable',
    name: 'Man',
    orderOfButtons: [0, 2, 1],
    columns: [
      ['repairCode', [1]],
      ['processName', [2]],
    ],
    firstOrder: 0,
    refresh: dialog.updateManPosTables,
  })

  // Null means that there is nothing to edit. The lookup asks for manual positions but may also
  // yield an external one, which gets a label of its own; a hit of another type counts as none.
  function editLabel(): string | null {
    const type = stored()?.type
    if (type === inputTypes.EXTERNAL) return 'vehicleRepair.lbl.positions.external.edit'
    if (type !== inputTypes.MANUAL) return null
    return `vehicleRepair.lbl.positions.${predefCheck.has(keyOf(description(), manRc.value)) ? 'predefined.edit' : 'edit'}`
  }

  // Has to run after every change of the two controls and of the stored positions, as the state of
  // the three buttons is derived from both.
  function updateManButton(): void {
    const label = description() ? editLabel() : null
    add.disabled = !description() || configurationData.readOnly
    reset.disabled = !description()
    edit.hidden = edit.disabled = !label
    if (label) edit.textContent = message(label)
  }

  function updateManPos(): void {
    // The predefined ones have a tab of their own.
    const isFree = ({ processName, repairCode }: RepairPosition) => !predefCheck.has(keyOf(processName, repairCode))
    // The positions are grouped by name and then by code; each group is flattened to rows after
    // those that match a template are taken out.
    const rows = Object.values(positionsData.manPositionsByName).flatMap((byCode) =>
      rowsOf(positionsIn(byCode).filter(isFree), inputTypes.MANUAL),
    )
    // False keeps the user on the current page of the table instead of going back to the first.
    table.clear().rows.add(rows).draw(false)
    updateManButton()
  }

  // Yields null if the typed description and code already have a stored position, else their key.
  const submit = submitTyped(() => (stored() ? null : keyOf(description(), manRc.value)), add)
  add.addEventListener('click', () => {
    const code = manRc.value
    // The template is looked up by the description that the check returns, not by the typed one,
    // so a description that the check has altered may match no template.
    const unique = positionsData.checkManualDescription(description(), code, code === 'hail')
    openEditDialog(createPosition(unique, code, predefCheck.get(keyOf(unique, code))), dialog.updateManPosTables)
  })
  edit.addEventListener('click', () => {
    // Searched again at the click, so that the position opened is the one stored now, not the one
    // found when the label was last set.
    const position = stored()
    if (position) openEditDialog(position, dialog.updateManPosTables)
  })
  reset.addEventListener('click', () => {
    // Setting the value from code fires no input event, so the buttons must be updated by hand.
    // The repair code stays as chosen.
    manDesc.value = ''
    updateManButton()
    manDesc.focus()
  })
  for (const control of [manDesc, manRc]) {
    control.addEventListener('input', updateManButton)
    control.addEventListener('change', updateManButton)
    pressByEnter(control, edit, add)
  }
  inputHelper.addInputHelpers(panel)
  // Fills the table and sets the buttons for the first time; for later changes the caller gets the
  // same function.
  updateManPos()
  return { table, firstControl: manDesc, updateManPos, submit }
}

export const manualTab: TabContent = { create: createManPanel, init: initManPos }

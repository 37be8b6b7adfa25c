/** An administrator can keep a chapter of the company from the other users. */
import { action, defineActions } from '../../../global/actions.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import type { CustomerChapterId } from '../records.ts'
import { componentName, fieldsOf, isLocked, page, settings } from './state.ts'

defineActions({
  'settings.toggleEditRight': ([id], { element }) =>
    page()
      .toggleEditRight(id as CustomerChapterId, element)
      .catch(reportFailure),
})

/**
 * The stored value tells whether the chapter is kept from others, so the switch shows its
 * opposite: true gives Off and aria-checked "false", while false or a missing value gives On.
 */
function showState(button: HTMLElement, id: CustomerChapterId): void {
  const isKept = settings()[id] === true
  button.classList.toggle('chapterBtnEditRightOff', isKept)
  button.classList.toggle('chapterBtnEditRightOn', !isKept)
  button.title = message(`vehicleRepair.lbl.settings.EditRight.${isKept ? 'Off' : 'On'}`)
  button.ariaChecked = String(!isKept)
}

/** For the chapter's header. */
export function editRightControl(id: CustomerChapterId): Markup | false {
  // Other users get no switch, just a note if the chapter is locked, and otherwise false.
  if (settings().isAdmin)
    return markup`<button type="button" role="switch" class="chapterBtnEditRight"${action('settings.toggleEditRight', id)}>${message('vehicleRepair.lbl.settings.editRight')}</button>`
  return (
    isLocked(id) && markup`<span class="editRightNote">${message('vehicleRepair.lbl.settings.EditRight.Off')}</span>`
  )
}

/** Once the chapter has all its fields. */
export function applyEditRight(id: CustomerChapterId): void {
  // The button is drawn without a state, which is therefore set here.
  for (const button of fieldsOf<HTMLElement>(`#${id} .chapterBtnEditRight`)) showState(button, id)
  // For administrators isLocked is false, so their fields stay enabled even in a kept chapter.
  if (isLocked(id)) for (const field of fieldsOf(`#${id} :is(input, select, textarea)`)) field.disabled = true
}

/**
 * Sends the state before the change and takes the new one from the answer. If the request rejects,
 * settings and button stay as they were.
 */
export async function toggleEditRight(chapterId: CustomerChapterId, button: HTMLElement): Promise<void> {
  // A chapter that has no value yet is sent without the state key.
  const present = settings()[chapterId]
  const request = {
    componentName,
    action: 'toggleEditRight',
    chapterId,
    ...(present !== undefined && { state: present }),
  }
  const { state } = await postAction<{ state?: boolean }>(request)
  if (state === undefined) return
  settings()[chapterId] = state
  showState(button, chapterId)
}

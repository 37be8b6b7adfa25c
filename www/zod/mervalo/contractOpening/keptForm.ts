/**
 * What is entered stays in the tab until the server has it, so that neither a reload nor the end of the session costs it. Only the
 * user's changes come back: others may have saved the contract meanwhile.
 */
import { action, defineActions } from '../../global/actions.ts'
import { markup } from '../../global/markup.ts'
import { selectMenuOf } from '../../global/widgets/selectMenu.ts'
import { message } from '../../global/zavInstance.ts'
import { hasUnsavedInput, noteSaved, savedInput } from '../unsavedInput.ts'
import { byId } from './elements.ts'
import { contractData, formId, page } from './page.ts'

type Fields = Record<string, string>
interface KeptForm {
  saved: Fields
  entered: Fields
}
type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement

const form = (): HTMLFormElement => byId<HTMLFormElement>(formId)!

/** Nothing without an open contract: nobody would find it again. */
function keyOfForm(): string | undefined {
  const { openContract, infos } = contractData()
  return openContract && ['contractForm', openContract.id, infos?.login].join('|')
}

/** To be called when the form has changed, or was saved. */
export function keepInput(): void {
  const key = keyOfForm()
  if (!key) return
  if (!hasUnsavedInput()) return sessionStorage.removeItem(key)
  const kept = { saved: JSON.parse(savedInput()) as Fields, entered: JSON.parse(page().formAsText()) as Fields }
  sessionStorage.setItem(key, JSON.stringify(kept satisfies KeptForm))
}

/** As if the user had entered it, so that the rules of the page follow. */
function enter(control: Control, value: string): void {
  const isListed = !(control instanceof HTMLSelectElement) || [...control.options].some((one) => one.value === value)
  if (!isListed) {
    // The list comes from the server, and depends on another field.
    const observer = new MutationObserver(() => {
      observer.disconnect()
      enter(control, value)
    })
    return observer.observe(control, { childList: true })
  }
  control.value = value
  selectMenuOf(control)?.refresh()
  for (const type of ['input', 'change']) control.dispatchEvent(new Event(type, { bubbles: true }))
}

function restore({ saved, entered }: KeptForm): void {
  const isChanged = ({ name }: Control): boolean => name !== '' && entered[name] !== saved[name]
  for (const control of [...form().elements] as Control[]) {
    const value = entered[control.name]
    if (control.type === 'hidden' || !isChanged(control)) continue
    if (control.type === 'radio' || control.type === 'checkbox') {
      const isWanted = control.value === value
      // A radio button is left by choosing another.
      const mayClick = control.type === 'checkbox' || isWanted
      if (mayClick && (control as HTMLInputElement).checked !== isWanted) control.click()
    } else if (value !== undefined && control.value !== value) enter(control, value)
  }
}

defineActions({
  'contractOpening.discardInput'() {
    noteSaved()
    keepInput()
    location.reload()
  },
})

/** Once the page is drawn and watched. */
export function startKeeping(): void {
  const key = keyOfForm()
  if (!key || contractData().isReadOnly) return
  const kept = sessionStorage.getItem(key)
  if (kept) restore(JSON.parse(kept) as KeptForm)
  if (hasUnsavedInput()) {
    page().showInfo('vehicleRepair.keptInput', true)
    const discard = message('vehicleRepair.lbl.settings.discard')
    page().formatErrorMessage(
      markup`<button type="button" class="webButton"${action('contractOpening.discardInput')}>${discard}</button>`,
    )
  }
  for (const type of ['input', 'change']) form().addEventListener(type, keepInput)
  addEventListener('pagehide', keepInput)
}

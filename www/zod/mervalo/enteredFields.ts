/** The fields of a form by their names, as a submission would send them. */
import { selectMenuOf, SELECTMENU_PROPAGATE_CHANGES_EVENT } from '../global/widgets/selectMenu.ts'
import { changedNames, type Entries, type KeptEntries } from './keptInput.ts'

type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement

/** Of two fields with one name the later. */
export const fieldsIn = (form: HTMLFormElement): Record<string, string> =>
  Object.fromEntries(new FormData(form)) as Record<string, string>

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
  const asUsers = { bubbles: true, detail: SELECTMENU_PROPAGATE_CHANGES_EVENT }
  for (const type of ['input', 'change']) control.dispatchEvent(new CustomEvent(type, asUsers))
}

function enterThose(form: HTMLFormElement, entered: Entries, names: string[]): void {
  for (const control of [...form.elements] as Control[]) {
    const value = entered[control.name] as string | undefined
    if (control.type === 'hidden' || !control.name || !names.includes(control.name)) continue
    if (control.type === 'radio' || control.type === 'checkbox') {
      const isWanted = control.value === value
      // A radio button is left by choosing another.
      const mayClick = control.type === 'checkbox' || isWanted
      if (mayClick && (control as HTMLInputElement).checked !== isWanted) control.click()
    } else if (value !== undefined && control.value !== value) enter(control, value)
  }
}

export function enterAgain(form: HTMLFormElement, kept: KeptEntries): void {
  const [stored, { saved, entered }] = [fieldsIn(form), kept]
  enterThose(form, entered, changedNames(kept))
  // A choice has moved other fields. They, too, stand as they did, but for what somebody else has saved meanwhile.
  const moved = changedNames({ saved: fieldsIn(form), entered }).filter((name) => stored[name] === saved[name])
  enterThose(form, entered, moved)
}

import { selectMenu } from './selectMenu.ts'

interface ComboboxOptions {
  /** The text that it starts with. */
  defaultValue?: string | null
  /** Id and name of the text field, which travels with the form. */
  id: string
}

/** Lets the user type a text or pick one of the select's. The control stands directly after the select. Gives its text field. */
export function comboboxEditable(select: HTMLSelectElement, { defaultValue, id }: ComboboxOptions): HTMLInputElement {
  const menu = selectMenu(select)
  const entryOf = (text: unknown) => [...select.options].find(({ label, value }) => value && label === text)
  select.value = entryOf(defaultValue)?.value ?? ''
  menu.makeManual(true, {
    omitPleaseSelect: true,
    // Else the entry that was picked before could not be picked again.
    onModifiedManualText: () => void (select.value = entryOf(menu.getManualText())?.value ?? ''),
  })
  select.after(menu.widget)
  menu.widget.classList.add('custom-combobox')
  const input = menu.widget.querySelector('input')!
  input.classList.add('virtualKeyboard')
  const placeholder = select.querySelector<HTMLOptionElement>('option[value=""]')?.label ?? ''
  return Object.assign(input, { id, name: id, placeholder, value: defaultValue ?? '' })
}

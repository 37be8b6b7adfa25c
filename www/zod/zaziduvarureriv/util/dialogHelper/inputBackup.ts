/** What the inputs of a dialog held, by their ids; a group of radio buttons is kept by its name. */
type InputBackup = Record<string, string | string[] | number | boolean | null | undefined>

const find = <E extends Element = HTMLInputElement>(element: ParentNode, selector: string): E[] => [
  ...element.querySelectorAll<E>(selector),
]

const textInputs = 'input:not([type="checkbox"], [type="radio"], [type="button"])'
const checkboxes = 'input[type="checkbox"]'
const radioButtons = 'input[type="radio"]'
const tabsOf = (tabList: Element) => find<HTMLElement>(tabList, '[role="tab"]')
const isSelected = (tab: Element) => tab.ariaSelected === 'true'

const chosenValue = (select: HTMLSelectElement): string | string[] =>
  select.multiple ? [...select.selectedOptions].map(({ value }) => value) : select.value

/** Keeps the state of all inputs of an element that is about to be drawn again. */
export function backupInput(element: ParentNode, storage: InputBackup): void {
  for (const tabs of find(element, '[role="tablist"]')) storage[tabs.id] = tabsOf(tabs).findIndex(isSelected)
  for (const input of find(element, textInputs)) storage[input.id] = input.value
  for (const input of find(element, checkboxes)) storage[input.id] = input.checked
  for (const input of find(element, `${radioButtons}:checked`)) storage[input.name] = input.value
  for (const select of find<HTMLSelectElement>(element, 'select')) storage[select.id] = chosenValue(select)
}

const tellChange = (input: Element) => input.dispatchEvent(new Event('change', { bubbles: true }))

/** Brings the kept state back and lets the inputs tell of it, so that what depends on them follows. */
export function restoreInput(element: ParentNode, storage: InputBackup): void {
  const each = <E extends Element>(
    selector: string,
    keyOf: (item: E) => string,
    restore: (item: E, value: never) => void,
  ) =>
    find<E>(element, selector).forEach((item) => {
      const value = storage[keyOf(item)] ?? null
      if (value !== null) restore(item, value as never)
    })
  const id = (item: Element) => item.id

  each<HTMLElement>('[role="tablist"]', id, (tabs, index: number) => tabsOf(tabs)[index]?.click())
  each<HTMLInputElement>(textInputs, id, (input, text: string) => (input.value = text))
  each<HTMLInputElement>(checkboxes, id, (input, isChecked: boolean) => {
    // The click brings it back, tells of it, and runs what hangs on clicks; a disabled one can't be clicked.
    input.checked = !isChecked
    input.click()
    input.checked = isChecked
  })
  each<HTMLInputElement>(
    radioButtons,
    ({ name }) => name,
    (input, value: string) => {
      input.checked = false
      if (input.value === value) input.click()
      else tellChange(input)
    },
  )
  each<HTMLSelectElement>('select', id, (select, value: string | string[]) => {
    for (const option of select.options) option.selected = [value].flat().includes(option.value)
    tellChange(select)
  })
}

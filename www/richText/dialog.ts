/** The small dialogs of the plug-ins, and their fields. */
import type { EditorTexts } from './editorTexts.ts'

export interface DialogDefinition {
  title: string
  fields: HTMLElement[]
}

export function create<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]>,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const element = Object.assign(document.createElement(tag), properties)
  element.append(...children)
  return element
}

export const labelled = (label: string, control: HTMLElement): HTMLElement =>
  create('label', { className: 'rich-text-dialog__field' }, create('span', {}, label), control)

export const group = (label: string, content: HTMLElement): HTMLElement =>
  create('fieldset', { className: 'rich-text-dialog__field' }, create('legend', {}, label), content)

type Options = readonly (readonly [text: string, value?: string])[]

/** Nothing is selected unless an option has the value `chosen`. */
export function fillSelect(select: HTMLSelectElement, options: Options, chosen = ''): HTMLSelectElement {
  select.replaceChildren(...options.map(([text, value = text]) => new Option(text, value)))
  select.value = chosen
  return select
}

export const selectOf = (options: Options, chosen?: string): HTMLSelectElement =>
  fillSelect(create('select', {}), options, chosen)

/** A choice of several, by tick boxes: a finger has no control key. The first tick replaces what the list was opened with. */
export function tickList(onChange: () => void) {
  const element = create('div', { className: 'rich-text-dialog__ticks' })
  const boxes = () => [...element.querySelectorAll('input')]
  let isTouched = false
  element.addEventListener('change', ({ target }) => {
    if (!isTouched) for (const box of boxes()) box.checked &&= box === target
    isTouched = true
    onChange()
  })
  return {
    element,
    fill(values: string[], chosen?: string): void {
      isTouched = false
      const row = (value: string, index: number) =>
        create(
          'label',
          {},
          create('input', { type: 'checkbox', value, checked: index === values.indexOf(chosen!) }),
          value,
        )
      element.replaceChildren(...values.map(row))
    },
    chosen: (): string[] => boxes().flatMap(({ checked, value }) => (checked ? [value] : [])),
  }
}

/** It stands inside the editor: a dialog of the page around that would not let the focus go anywhere else. */
export function showDialog(
  parent: HTMLElement,
  { title, fields }: DialogDefinition,
  texts: EditorTexts,
): Promise<boolean> {
  return new Promise((resolve) => {
    // Not on "close": that event comes late, and a key pressed meanwhile would land at the start of the text.
    const end = (isConfirmed: boolean) => (event: Event) => {
      event.preventDefault()
      event.stopPropagation()
      dialog.close()
      dialog.remove()
      resolve(isConfirmed)
    }
    const cancel = create('button', { type: 'button', onclick: end(false) }, texts.cancel)
    const form = create(
      'form',
      { onsubmit: end(true) },
      create('h2', {}, title),
      create('div', { className: 'rich-text-dialog__body' }, ...fields),
      create('footer', {}, cancel, create('button', { value: 'ok' }, texts.ok)),
    )
    const dialog = create('dialog', { className: 'rich-text-dialog', ariaLabel: title, oncancel: end(false) }, form)
    dialog.addEventListener('keydown', (event) => event.stopPropagation())
    parent.append(dialog)
    dialog.showModal()
    dialog.querySelector(':checked:not(option)')?.scrollIntoView({ block: 'nearest' })
  })
}

/** Header and footer of the prints. Their editors are large, and come when their tab is first shown. */
import type { EditorConfig } from '../../../../richText/config.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { page, settings } from './state.ts'

const texts = [
  { id: 'jtePrintHeader', label: 'lblJtePrintHeader', member: 'printHeaderContent' },
  { id: 'jtePrintFooter', label: 'lblJtePrintFooter', member: 'printFooterContent' },
] as const

const editorConfig = (): EditorConfig => ({
  language: zavInstance.localeLanguage ?? 'en',
  height: '260px',
  toolbarGroups: [
    { name: 'basicstyles', groups: ['basicstyles', 'cleanup'] },
    { name: 'paragraph', groups: ['list', 'indent', 'align', 'bidi'] },
    { name: 'insert' },
    { name: 'styles', groups: ['styles', 'colors'] },
  ],
  removedButtons: 'Format',
  isPrinted: true,
})

/** What a text area is to hold when it is sent. */
const currentTexts = new WeakMap<Element, () => Promise<string>>()

/** The same at once, without what is just being pasted. */
const enteredTexts = new WeakMap<Element, () => string>()

const areasIn = (region: ParentNode) => [...region.querySelectorAll<HTMLTextAreaElement>('textarea.editor')]

export function renderPrintTexts(body: HTMLElement): void {
  const entries = texts.map(({ id, label, member }) => {
    const caption = message(`vehicleRepair.lbl.${member}`)
    return markup`<div><label id="${label}" for="${id}">${caption}</label>
      <textarea id="${id}" name="${id}" class="editor" cols="150" rows="10" aria-label="${caption}"></textarea></div>`
  })
  body.append(createElement(markup`<div class="printTexts">${entries}</div>`))
  areasIn(body).forEach((area, index) => (area.value = settings()[texts[index]!.member]))
}

export async function startEditors(panel: HTMLElement): Promise<void> {
  if (areasIn(panel).length === 0) return
  const { createEditor } = await import('../../../../richText/editor.ts')
  for (const area of areasIn(panel)) {
    const given = area.value
    const editor = createEditor(area, editorConfig(), {
      onChange(html) {
        if (html !== last) page().formChanged = true
        last = html
      },
    })
    const untouched = editor.getData()
    let last = untouched
    editor.setReadOnly(area.disabled)
    enteredTexts.set(area, () => (last === untouched ? given : last))
    // The editor tidies the markup that it is given; that alone is no change.
    currentTexts.set(area, async () => {
      await editor.pasted()
      return editor.getData() === untouched ? given : editor.getData()
    })
  }
}

export async function takeEditorTexts(): Promise<void> {
  for (const area of areasIn(document)) area.value = (await currentTexts.get(area)?.()) ?? area.value
}

/** By their names, of the open editors: these tidy what nobody has changed, so the fields of the form don't tell. */
export const enteredPrintTexts = (form: HTMLElement): Record<string, string> =>
  Object.fromEntries(
    areasIn(form).flatMap((area) => {
      const text = enteredTexts.get(area)
      return text ? [[area.name, text()]] : []
    }),
  )

/** The options of the drawing tools. They write straight into the bean, and so hold from one tool and image to the next. */
import { createElement, markup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import { colorPicker } from '../../../global/widgets/colorPicker.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { imageData } from '../../model/imageData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { fontFamilyOf, offerFonts } from '../imgImage/fonts.ts'

/**
 * Leaves the label open, so the markup of the control and then endInputRow have to follow.
 */
export const startInputRow = (label: string): Markup =>
  markup`<label class="imgOptRow"><span class="imgOptLabel">${formattingHelper.formatMessage(label)}</span>`
export const endInputRow = (): Markup => trustedMarkup('</label>')

/**
 * The values are stored before the image is told, so that it can already read the new ones.
 */
function change(options: Partial<typeof imageData>): void {
  Object.assign(imageData, options)
  use('zod.presenter.imgImage').optionsChanged()
}

/**
 * The control is appended as an element, not as markup, which keeps its listeners. Inside the
 * label it also gets its name from it.
 */
function row(label: string, control: HTMLElement): HTMLElement {
  const element = createElement(markup`${startInputRow(label)}${endInputRow()}`)
  element.append(control)
  return element
}

/**
 * Only the fill may be empty, in which case null is stored; a line needs a color.
 */
function colors(id: string, option: 'lineColor' | 'fillColor'): HTMLElement {
  const button = createElement(markup`<button type="button" id="${id}"></button>`)
  const onChange = (color: string | null) => change({ [option]: color })
  colorPicker(button, { color: imageData[option], allowEmpty: option === 'fillColor', onChange })
  return button
}

/**
 * Options and values share their index, so the value is stored with its own type: the third entry
 * of range(1, 10) gives the number 3, not the text '3'.
 */
function list(id: string, option: 'lineWidth' | 'fontSize' | 'font', values: (string | number)[]): HTMLSelectElement {
  const select = createElement<HTMLSelectElement>(
    markup`<select id="${id}">${values.map((value) => markup`<option>${value}</option>`)}</select>`,
  )
  select.value = String(imageData[option])
  select.addEventListener('change', () => change({ [option]: values[select.selectedIndex] }))
  return select
}

/**
 * Both ends are included: range(8, 72) has 72 - 8 + 1 = 65 entries.
 */
const range = (first: number, last: number): number[] =>
  Array.from({ length: last - first + 1 }, (_, step) => first + step)

/**
 * Functions instead of elements, since each call builds a new control that starts with the values
 * imageData holds at that moment.
 */
export const rows = {
  color: () => row('imageeditor.toolbox.tooltip.color', colors('imgColor', 'lineColor')),
  fill: () => row('imageeditor.toolbox.tooltip.colorFill', colors('imgColorFill', 'fillColor')),
  width: () => row('imageeditor.toolbox.tooltip.ddlTickness', list('imgPenWidth', 'lineWidth', range(1, 10))),
  fontSize: () => row('imageeditor.toolbox.tooltip.fontSize', list('imgFontSize', 'fontSize', range(8, 72))),
  font() {
    // Not awaited: the list is there at once, and a failure to offer the fonts only leaves a
    // warning.
    offerFonts(imageData.fonts).catch(console.warn)
    const select = list('imgFont', 'font', imageData.fonts)
    for (const option of select.options) option.style.fontFamily = fontFamilyOf(option.value)
    return row('imageeditor.toolbox.tooltip.font', select)
  },
  text() {
    // This field stands without a row and its label, so the hint also serves as its accessible
    // name.
    const hint = message('imageeditor.toolbox.tooltip.textPlaceholder')
    const field = createElement<HTMLTextAreaElement>(
      markup`<textarea id="imgText" rows="2" placeholder="${hint}" aria-label="${hint}"></textarea>`,
    )
    field.value = imageData.text ?? ''
    field.addEventListener('input', () => change({ text: field.value }))
    return field
  },
} satisfies Record<string, () => HTMLElement>

export type OptionRow = keyof typeof rows

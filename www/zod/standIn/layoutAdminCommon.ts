/** Stand-in for the layout administration that another system has: what is ticked for a print, and the layouts of a calculation. */
import { firstTapsOnly } from '../global/doubleTap.ts'
import { createElement, markup, setMarkup, trustedMarkup, type Markup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { attrs } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { NotSaved } from '../mervalo/administration/savingPage.ts'
import { noteSaved, untouchedIn } from '../mervalo/unsavedInput.ts'
import './formPage.css'
import './layoutAdmin.css'
import type { LayoutAdminData, PrintLayout } from './records.ts'

const product = ({ lnr, name, isPreset }: LayoutAdminData['printProducts'][number]): Markup =>
  markup`<li><label><input type="checkbox"${attrs({ value: lnr, checked: isPreset })}>${name}</label></li>`

/**
 * One filter serves the remove buttons of all rows, so it sees the taps on every row rather than
 * starting afresh with each.
 */
const isFirstTap = firstTapsOnly()

/**
 * The key appears in no field, so it travels in `data-key`, where `layoutIn` finds it again.
 * Stored layouts and newly added ones both get their rows here.
 */
function layoutRow({ key, name, withPartNumbers }: PrintLayout): HTMLElement {
  const label = message('printSrv.lbl.layouts.name')
  const row = createElement(markup`<li data-key="${key}">
    <input type="text"${attrs({ value: name, maxlength: 60, placeholder: label, 'aria-label': label })}>
    <label><input type="checkbox"${attrs({ checked: withPartNumbers })}>${message('printSrv.lbl.layouts.withPartNumbers')}</label>
    ${zavInstance.getChangeBtn(message('printSrv.lbl.layouts.remove'), 'deleteEntity')}
  </li>`)
  // This only takes the row off the page. The server learns of it with the next `doSave`, as the
  // list sent then lacks the layout.
  row.querySelector('button')!.addEventListener('click', (tap) => isFirstTap(tap) && row.remove())
  return row
}

/**
 * Reverses `layoutRow` and depends on its markup: the name must be the first input, and the
 * checkbox the only element that can match `:checked`. Trimming makes a name of mere spaces empty,
 * which `doSave` refuses.
 */
const layoutIn = (row: HTMLElement): PrintLayout => ({
  key: row.dataset.key!,
  name: row.querySelector('input')!.value.trim(),
  withPartNumbers: row.querySelector(':checked') !== null,
})

/**
 * Set by `init`, which must therefore run before `formAsText` or `doSave`. A further `init`
 * replaces it.
 */
let panels: { products: Element; layouts: Element; componentName: string }

/**
 * The page itself holds the state: what is ticked and typed is read anew at each call, and the
 * layouts come in the order of their rows. Checkbox values are text, hence the conversion of the
 * product numbers.
 */
const read = () => ({
  presetProducts: [...panels.products.querySelectorAll<HTMLInputElement>(':checked')].map(({ value }) => Number(value)),
  printLayouts: [...panels.layouts.querySelectorAll('li')].map(layoutIn),
})

export const zavLayoutAdminCommonInstance = {
  /** `msg` gives its texts encoded. */
  init(
    productsSelector: string,
    layoutsSelector: string,
    componentName: string,
    data: LayoutAdminData,
    msg: (key: string) => string,
  ): void {
    const [products, layouts] = [document.querySelector(productsSelector)!, document.querySelector(layoutsSelector)!]
    panels = { products, layouts, componentName }
    const note = (key: string): Markup => markup`<p class="layoutNote">${trustedMarkup(msg(key))}</p>`
    setMarkup(
      products,
      markup`${note('printSrv.lbl.layouts.aboutProducts')}<ul class="choices webFields">${data.printProducts.map(product)}</ul>`,
    )
    setMarkup(
      layouts,
      markup`${note('printSrv.lbl.layouts.aboutLayouts')}<ul class="printLayouts webFields"></ul>
        <button type="button" id="btnAddLayout" class="webButton">${message('printSrv.lbl.layouts.add')}</button>`,
    )
    const list = layouts.querySelector('ul')!
    list.append(...data.printLayouts.map(layoutRow))
    layouts.querySelector('#btnAddLayout')!.addEventListener('click', () => {
      // The number of rows follows the time, so that two rows added within the same millisecond
      // still get different keys.
      const row = layoutRow({ key: `layout${Date.now()}${list.children.length}`, name: '', withPartNumbers: false })
      list.appendChild(row).querySelector('input')!.focus()
    })
  },

  formAsText: (): string => JSON.stringify(read()),

  async doSave(): Promise<void> {
    const { printLayouts } = read()
    // At least one layout must remain and each needs a name. Otherwise the message is shown and
    // `NotSaved` is thrown before anything is posted.
    if (printLayouts.length === 0 || printLayouts.some(({ name }) => !name)) {
      zavInstance.showValidationErrors({}, [message('printSrv.lbl.layouts.nameMissing')])
      throw new NotSaved()
    }
    const data = zavLayoutAdminCommonInstance.formAsText()
    // Worked out before `noteSaved` hears of the new state. That call waits for the answer, so a
    // failed post leaves the form not noted as saved.
    const untouched = JSON.stringify(untouchedIn(data))
    await postAction({ componentName: panels.componentName, action: 'saveLayouts', data, untouched })
    noteSaved(data)
    zavInstance.showSavePostInfo()
  },
}

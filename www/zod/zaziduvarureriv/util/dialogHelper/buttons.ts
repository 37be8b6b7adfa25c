import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData, hasDeviceStyle, type BrowserStyle } from '../../model/browserData.ts'
import type { Maybe } from '../../model/records.ts'
import { svgData } from '../../model/svgData.ts'
import { formattingHelper } from '../formattingHelper.ts'

export const phoneStyles: readonly BrowserStyle[] = ['iOS', 'Android']

const paneOf = (container: Element): HTMLElement | null => container.querySelector('.ui-dialog-buttonpane')

/** "btn_ok" and "btnPrint" give "btnFlatOk" and "btnFlatPrint". */
function flatName(name: string, names: DOMTokenList): string {
  const [, initial, rest] = /^btn_?(.)(.*)$/.exec(name) ?? []
  if (!initial || name.includes('btnFlat')) return name
  const flat = `btnFlat${initial.toUpperCase()}${rest}`
  return names.contains(flat) ? name : flat
}

/** Image buttons that stand beside a dialog's own ones take the look of the toolbars. */
function flattenButtons(container: Element): void {
  const pane = paneOf(container)
  if (!pane || !hasDeviceStyle()) return
  for (const button of pane.querySelectorAll(':scope > .btn32px')) {
    button.classList.remove('btn32px')
    const names = [...button.classList].map((name) => flatName(name, button.classList))
    button.className = ['btnFlatDlg', ...names, browserData.touch ? 'zidAdDlgBtnFlat48' : 'zidAdDlgBtnFlat32'].join(' ')
  }
}

type Kind = 'ok' | 'cancel' | 'other'

function kindOf({ classList }: Element): Kind {
  if (classList.contains('btn_cancel')) return 'cancel'
  return ['btn_ok', 'btnSaveUpload'].some((name) => classList.contains(name)) ? 'ok' : 'other'
}

const labels: Record<Kind, (button: HTMLButtonElement) => string> = {
  ok: () => message('common.btn.ok'),
  cancel: () => message('common.btn.abort'),
  other: (button) => button.title,
}

/** The text button that stands for a dialog's own button, which stays in the page unseen. */
const textButtons = new WeakMap<Element, HTMLButtonElement>()
export const visibleButton = (button: HTMLElement): HTMLElement => textButtons.get(button) ?? button

function createTextButton(button: HTMLButtonElement, kind: Kind): HTMLButtonElement {
  // A second run gives the same ids again.
  button.dataset.id ??= button.id
  const text = createElement<HTMLButtonElement>(
    markup`<button type="button" class="zidAdDlgBtn ${button.getAttribute('additionalClass')}" data-kind="${kind}">${button.ariaLabel ?? labels[kind](button)}</button>`,
  )
  text.toggleAttribute('data-danger', button.hasAttribute('data-danger'))
  if (button.dataset.id) {
    text.id = button.dataset.id
    button.id = `${button.dataset.id}Ori`
  }
  if (visibleButton(button).matches(':disabled')) {
    text.disabled = true
    text.dataset.disabled = '1'
  }
  text.addEventListener('click', () => {
    // Callers enable the button that is seen.
    button.disabled = false
    button.click()
  })
  button.hidden = true
  textButtons.set(button, text)
  return text
}

/** Gives the buttons of a dialog frame, or of a panel built like one, the look of the device: labelled, OK standing out. */
export function adjustButtonStyles(container: Element): void {
  const pane = paneOf(container)
  if (!pane || !hasDeviceStyle()) return
  flattenButtons(container)
  // The app's own dialogs end with the button that goes on, whatever the device says it is.
  const ordered: Kind[] =
    browserData.mobileMode || phoneStyles.includes(browserData.style)
      ? ['other', 'cancel', 'ok']
      : ['other', 'ok', 'cancel']
  const buttons = [...pane.querySelectorAll<HTMLButtonElement>('.btn32px, .btnFooter32')]
    .map((button) => ({ button, kind: kindOf(button) }))
    .toSorted((a, b) => ordered.indexOf(a.kind) - ordered.indexOf(b.kind))
    .map(({ button, kind }) => createTextButton(button, kind))
  let holder = pane.querySelector<HTMLElement>('.zidAdTextButtons')
  if (!holder) {
    holder = createElement(markup`<div class="zidAdTextButtons"></div>`)
    pane.append(holder)
  }
  holder.dataset.style = browserData.style
  holder.classList.toggle('zidAdTouch', browserData.touch)
  holder.replaceChildren(...buttons)
  pane.querySelector('.ui-dialog-buttonset')?.toggleAttribute('hidden', true)
}

/** Adds a button beside the dialog's own ones. `title` is a message string. */
export function addButton(
  dialog: Element,
  id: string,
  btnClass: string,
  title: Maybe<string>,
  clickFunction: (event: MouseEvent) => void,
): HTMLElement {
  const pane = paneOf(dialog.closest('dialog') ?? dialog)
  const text = formattingHelper.formatMessage(title) ?? ''
  const button = createElement(
    svgData.buttons?.[btnClass]
      ? formattingHelper.getSvgImage('buttons', btnClass, {
          id,
          title,
          cssClass: `btnFlatDlg btnFlat${browserData.touch ? 48 : 32}`,
        })
      : markup`<input type="button" id="${id}" class="${btnClass} btn32px" title="${text}" value="${text}">`,
  )
  button.addEventListener('click', clickFunction)
  const holder = pane?.querySelector('.zidAdTextButtons')
  if (holder) holder.before(button)
  else pane?.append(button)
  return button
}

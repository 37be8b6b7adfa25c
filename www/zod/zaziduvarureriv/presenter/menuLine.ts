import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { use } from '../../modules.ts'
import type { MenuEntry } from '../model/menuData.ts'
import type { Maybe } from '../model/records.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { isLargeLook, toolbarHelper } from '../util/toolbarHelper.ts'

interface LineParts {
  id: string
  textId: string
  textClass?: string
  image: string
  /** A message string. */
  text: Maybe<string>
}

export const createSeparator = (): HTMLElement =>
  createElement(markup`<div class="zidAdPopupSeparator" role="separator"></div>`)

/** The line answers as a whole, so its icons take no part in that. */
export function createIcon(id: string, image: string, label?: Maybe<string>): HTMLElement {
  const icon = toolbarHelper.createButton({ id, image, label })
  icon.tabIndex = -1
  icon.ariaHidden = 'true'
  return icon
}

/** A line of a menu: an icon and a text, drawn grey while the entry is not enabled. */
export function createLine(entry: MenuEntry, { id, textId, textClass, image, text }: LineParts): HTMLElement {
  const large = isLargeLook() ? ' zidAdPopupIconMenuLine48' : ''
  const line = createElement(markup`<div id="${id}" class="zidAdPopupIconMenuLine${large}" role="menuitem"></div>`)
  const icon = createIcon(`zidAdMainMenuIcon${entry.id}`, image, text)
  const label = createElement(
    markup`<span id="${textId}" class="${textClass}">${formattingHelper.formatMessage(text)}</span>`,
  )
  line.append(icon, ' ', label)
  if (!menuHelper.isEnabled(entry)) {
    line.ariaDisabled = 'true'
    icon.dataset.status = 'disabled'
    label.classList.add('zidAdLabelDisabled')
  }
  return line
}

/** A click that ends a drag of the layout chooses nothing. */
export function onChoice(line: HTMLElement, choose: () => Promise<void>): void {
  line.addEventListener('click', () => {
    if (use('zod.view.mainLayout').dragging) return
    choose().catch(reportFailure)
  })
}

import { reportFailure } from '../../global/reportFailure.ts'
import '../css/toolbars.css'
import { fileAddress } from '../../global/staticRoots.ts'
import { createElement, markup } from '../../global/markup.ts'
import { load, loaded, type ModuleId } from '../../modules.ts'
import { browserData, hasDeviceStyle } from '../model/browserData.ts'
import type { Maybe } from '../model/records.ts'
import { svgData } from '../model/svgData.ts'
import { runCommand } from './commands.ts'
import { formattingHelper } from './formattingHelper.ts'

const isFlat = (enforceFlat: Maybe<boolean>): boolean => enforceFlat === true || hasDeviceStyle()

/** Buttons and menu lines are made for fingers. */
export const isLargeLook = (): boolean => browserData.touch && hasDeviceStyle()

function lookOf(enforceFlat: Maybe<boolean>): string {
  if (!isFlat(enforceFlat)) return 'btnSquare32'
  return isLargeLook() ? 'btnFlat48' : 'btnFlat32'
}

const separator =
  (name: string) =>
  (parent: Element): void =>
    parent.append(createElement(markup`<div class="${name}"></div>`))

/** The innermost element under the pointer is marked; in an icon that is a shape. */
function hover({ type, target }: Event): void {
  if (type === 'pointerover') (target as Element).setAttribute('data-hover', '1')
  else (target as Element).removeAttribute('data-hover')
}

async function runUnlessDragging(component: ModuleId, method: string): Promise<void> {
  const mainLayout = await load('zod.view.mainLayout')
  // The click may be the end of a drag of the layout.
  if (mainLayout.dragging) return
  loaded('zod.presenter.partSearch')?.close()
  await runCommand(component, method)
}

/** Marks a button as "selected", "disabled" or the like, for the eye and for screen readers. */
export function setStatus(button: Element | null, status: string | null): void {
  if (!button) return
  if (status) button.setAttribute('data-status', status)
  else button.removeAttribute('data-status')
  button.ariaPressed = status === 'selected' ? 'true' : null
  button.ariaDisabled = status === 'disabled' ? 'true' : null
}

export interface ToolbarButton {
  id: string
  /** The name of a button icon, or a path. */
  image: string
  /** A message string. */
  label: Maybe<string>
  enforceFlat?: boolean
}

/** Makes the buttons and separators of toolbars. */
export const toolbarHelper = {
  addSpacerLeft: separator('zidAdToolbarSpacerLeft'),
  addTabsStart: separator('zidAdToolbarTabsStart'),
  addTabsSpacer: separator('zidAdToolbarTabsSpacer'),
  addTabsEnd: separator('zidAdToolbarTabsEnd'),

  addSpacer(parent: Element, id?: string): void {
    const spacer = createElement(markup`<div class="zidAdToolbarSpacer"></div>`)
    if (id) spacer.id = id
    parent.append(spacer)
  },

  createButton({ id, image, label, enforceFlat }: ToolbarButton): HTMLElement {
    const names = `${lookOf(enforceFlat)} zidAdToolbarBtn`
    const text = formattingHelper.formatMessage(label) ?? ''
    const button = createElement(
      svgData.buttons![image]
        ? formattingHelper.getSvgImage('buttons', image, { id, title: label, cssClass: names })
        : markup`<img id="${id}" class="${names}" src="${fileAddress(image)}" data-title="${text}" alt="">`,
    )
    if (text) button.ariaLabel = text
    return button
  },

  addCallbackButton(
    parent: Element,
    look: ToolbarButton,
    onClickFunction?: Maybe<(event: MouseEvent) => void>,
  ): HTMLElement {
    const button = toolbarHelper.createButton(look)
    if (onClickFunction) button.addEventListener('click', onClickFunction)
    if (isFlat(look.enforceFlat)) for (const type of ['pointerover', 'pointerout']) button.addEventListener(type, hover)
    parent.append(button)
    return button
  },

  /** Writes a short text below the icon, where buttons are large. */
  showCaption(button: HTMLElement, text: Maybe<string> = button.dataset.title): void {
    button.dataset.caption = text ?? ''
    button.ariaLabel = text ?? null
  },

  /** The button runs an operation of a module, which is loaded for it. */
  addComponentMethodButton(parent: Element, look: ToolbarButton, component: ModuleId, action: string): HTMLElement {
    const run = (): void => {
      runUnlessDragging(component, action).catch(reportFailure)
    }
    return toolbarHelper.addCallbackButton(parent, look, run)
  },

  /** Gives a button that is an image another picture, and any button another tooltip of the browser. */
  modifyButton(button: HTMLElement, image: string, label: Maybe<string>, enforceFlat?: boolean): void {
    const path = isFlat(enforceFlat) ? `zaziduvarureriv/img/buttons/${image}.svg` : `global/img/32/square/${image}.png`
    button.setAttribute('src', fileAddress(path))
    button.title = formattingHelper.formatMessage(label) ?? ''
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.toolbarHelper': typeof toolbarHelper
  }
}

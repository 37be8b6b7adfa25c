/** Builders that fit the options of a dialog to phones and tablets. Each changes the record that it is given, and returns it. */
import '../css/touchDialogs.css'
import { dialogOf, type DialogSize } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import type { PageDialogOptions as Options } from '../../global/pageDialogs.ts'
import { message } from '../../global/zavInstance.ts'
import { layoutData } from '../model/layoutData.ts'
import type { Maybe } from '../model/records.ts'

type Done<Self> = Maybe<(self: Self) => void>
type TabLabels = [left?: Maybe<string>, right?: Maybe<string>]

const touchClass = 'ui-dialog--touch'

/**
 * OK hands its press to the element with the id `okId` and then closes, unless `dontClose` is set.
 * Cancel closes without the owner's callbacks.
 */
function getActionBoxBtns(options: Options, okId: string, dontClose?: boolean): Options['buttons'] {
  return {
    Ok: {
      id: okId,
      text: 'OK',
      cssClass: 'btn-confirm border-left',
      click(dialog) {
        // The caller's own control of that id holds the action.
        const control = document.getElementById(okId)
        // The OK button carries the same id. If the lookup finds that button itself, a click on it
        // would run this handler again without end.
        if (!control?.matches('.ui-dialog-buttonset > *')) control?.click()
        if (!dontClose) dialog.close()
      },
    },
    Cancel: {
      id: 'btn-cancel',
      text: 'Cancel',
      cssClass: 'btn-cancel',
      click(dialog) {
        // The callbacks are taken out of the record just while it closes and then put back, so the
        // same options can be used again. This relies on `close` looking them up in this record
        // before it returns.
        const { close, closed } = options
        Object.assign(options, { close: undefined, closed: undefined })
        dialog.close()
        Object.assign(options, { close, closed })
      },
    },
  }
}

/**
 * Without `activate` the holder stays an empty span, with no link in it.
 */
function link(classes: string, key: string, activate: Maybe<() => void>): HTMLElement {
  const holder = createElement(
    markup`<span class="link-button ${classes}">${activate && markup`<a href="#">${message(key)}</a>`}</span>`,
  )
  holder.querySelector('a')?.addEventListener('click', (event) => {
    // Else the address "#" would scroll the page to its top and change the location.
    event.preventDefault()
    activate!()
  })
  return holder
}

/**
 * Needs the dialog of `content` to exist, hence the call from the `open` handler.
 */
function getClosingBtns(content: HTMLElement, done: Maybe<() => void>): void {
  const dialog = dialogOf(content)!
  const titleBar = dialog.frame.querySelector('header')!
  titleBar.append(link('btn-done right-align', 'common.tt.chapterActionSave', done))
  // By the close button, which asks the owner whether something would be lost.
  const close = (): void => titleBar.querySelector<HTMLElement>('.zidAdDialogClose')!.click()
  titleBar.prepend(link('btn-cancel', 'common.btn.close', close))
}

const sideName = (side: string): string =>
  message(`zozavarudu.lbl.${side}`).replace(/^./, (first) => first.toUpperCase())

function getLeftRightTabs(content: HTMLElement, [left, right]: TabLabels): void {
  // A page that has only one of the halves leaves nothing to switch between. The search covers the
  // whole document.
  if (document.querySelector('.leftdivOnly, .rightdivOnly')) return
  const strip = createElement(markup`<div class="touch-tab-panel">
    <button type="button" class="selected">${left || sideName('left')}</button>
    <button type="button">${right || sideName('right')}</button></div>`)
  // A fixed array in place of the live collection, shared by the handlers to move the mark.
  const tabs = [...strip.children]
  for (const [index, tab] of tabs.entries())
    tab.addEventListener('click', () => {
      // Looked up at each press, so halves drawn after the tabs are moved too. The second tab has
      // index 1 and sets -100%; the first sets 0.
      for (const half of document.querySelectorAll<HTMLElement>('#maindiv, #maintenanceDiv'))
        half.style.left = index === 0 ? '0' : '-100%'
      for (const other of tabs) other.classList.toggle('selected', other === tab)
    })
  // Puts the strip next to `content`, which therefore must have a parent by now.
  content.before(strip)
}

function getTouchOptionsClass(options: Options, dialogClasses: string): Options {
  // Takes the place of a `create` that the record had. Empty names are dropped because
  // `classList.add` throws on them, as with two blanks in a row.
  options.create = (_, { frame }) => frame.classList.add(...dialogClasses.split(' ').filter(Boolean))
  return options
}

/**
 * `closeCallback` belongs to the link at the end of the title bar and gets `self`; without it that
 * link is left out. `openCallback` runs last, when links and tabs are in place.
 */
interface TouchOptions<Self> {
  openCallback?: Maybe<() => void>
  closeCallback?: Done<Self>
  /** What the callback is given. */
  self?: Self
  withLeftRightTabs?: boolean
  labels?: TabLabels
}

function getTouchOptionsTitlebar<Self>(
  content: HTMLElement,
  options: Options,
  { openCallback, closeCallback, self, withLeftRightTabs, labels = [] }: TouchOptions<Self> = {},
): Options {
  // Outside the touch layout the record stays as it is, and neither callback of `TouchOptions` is
  // used.
  if (!layoutData.isMobile) return options
  options.buttons = {}
  // Put off until opening, because the title bar and the parent of `content` do not exist earlier.
  options.open = () => {
    getClosingBtns(content, closeCallback && (() => closeCallback(self as Self)))
    if (withLeftRightTabs) getLeftRightTabs(content, labels)
    openCallback?.()
  }
  return options
}

/** A percentage is one of the window's width. The style sheet keeps dialogs in the middle. */
function getTouchOptionsSizing(
  options: Options,
  _dialogClass?: Maybe<string>,
  width: number | `${number}%` = '90%',
  height?: DialogSize,
): Options {
  if (!layoutData.isMobile) return options
  // In a window 400 wide, "90%" gives 0.9 * 400 = 360. It is worked out once, at this call, and
  // does not follow later changes of the window.
  const pixels = typeof width === 'number' ? width : (Number.parseFloat(width) / 100) * innerWidth
  // Without a height, `Object.assign` gets undefined and skips it, so a height already in the
  // record stays.
  return Object.assign(options, { draggable: false, resizable: false, width: pixels }, height && { height })
}

/**
 * The three steps change the same record. Only the class is set on a desktop too; the other two
 * return early there.
 */
function getDialogBoxOptionsDefault<Self>(content: HTMLElement, options: Options, more?: TouchOptions<Self>): Options {
  getTouchOptionsClass(options, touchClass)
  getTouchOptionsTitlebar(content, options, more)
  return getTouchOptionsSizing(options, `.${touchClass}`)
}

export const touchDialogHelpers = {
  getTouchOptionsClass,
  getTouchOptionsTitlebar,
  getTouchOptionsSizing,
  getDialogBoxOptionsDefault,

  getTouchOptionsDefault<Self>(content: HTMLElement, options: Options, more?: TouchOptions<Self>): Options {
    console.warn('getTouchOptionsDefault is deprecated, use getDialogBoxOptionsDefault instead')
    return getDialogBoxOptionsDefault(content, options, more)
  },

  // Buttons and classes are set in each layout; only the size of 400 by "auto" is kept for touch.
  getActionBoxOptionsDefault(options: Options, btnOKId: string, dontClose?: boolean): Options {
    options.buttons = getActionBoxBtns(options, btnOKId, dontClose)
    getTouchOptionsClass(options, `${touchClass} ui-dialog--confirm`)
    return getTouchOptionsSizing(options, '.ui-dialog--confirm', 400, 'auto')
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.touchDialogHelpers': typeof touchDialogHelpers
  }
}

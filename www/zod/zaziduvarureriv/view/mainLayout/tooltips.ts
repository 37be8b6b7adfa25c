/*
 * Handles what floats above the panels: tooltips, the markup of context menus and the chooser
 * between the left and right side for hail damage. Titles from data-title attributes and the texts
 * of the chooser both end in showTooltip, which fills one shared element, measures it and then
 * places it. Menu entries carry their operation as text, which is checked against a fixed list
 * before the event coordinator is called. The listeners of an open chooser hang on one
 * AbortController, so closing it removes them together.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { createElement, formattedText, markup, setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { contextMenuHelper, textOf, type ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { lastPointer } from '../../util/lastPointer.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { floatingPlace } from './showing.ts'
import { mainLayout, type MainLayout, type Panel } from './types.ts'

/** Beyond the point where the expected size has no room; always inside the window. */
function along(start: number, expected: number | undefined, room: number, size: number, windowSize: number): number {
  // Start 900 with an expected 200 in a room of 1000 doesn't fit, so the place is 900 - 200 - 20 =
  // 680. Without an expected size the start is kept, and a tooltip of 150 is then pushed back to
  // 850 by the limit below.
  const place = expected === undefined || start + expected + 5 < room ? start : start - expected - 20
  // The 0 is applied last, so a tooltip larger than the window shows its beginning.
  return Math.max(0, Math.min(place, windowSize - size))
}

/**
 * Searches upwards, so an event from the icon inside a button still finds the title of the button.
 */
const titled = (event: Event): HTMLElement | null => (event.target as Element).closest<HTMLElement>('[data-title]')

function showTitle(event: Event): void {
  const element = titled(event)
  const text = element?.dataset.title!.trim()
  // A finger can't hover, so touching doesn't bring up a tooltip; focus from the keyboard still
  // can.
  if (!element || !text || (event.type === 'pointerover' && lastPointer.isFinger)) return
  // A dialog that closes gives the focus back to the button that opened it; nobody asks for its tooltip then.
  if (event.type === 'focusin' && !element.matches(':focus-visible')) return
  const { left, bottom } = element.getBoundingClientRect()
  mainLayout.showTooltip(left, bottom, formattedText(text))
}

function hideTitle(event: Event): void {
  if (titled(event)) mainLayout.hideTooltip()
}

/** The operations that a written menu may name. */
const menuActions = new Set([
  'constructionGroupSelected',
  'graphicsFitToScreen',
  'graphicsZoomIn',
  'graphicsZoomOut',
  'openImageManagement',
  'showExtendedPartSelectionByDvn',
  'showPartInformation',
])

defineActions({
  /** The text names an operation of the event coordinator, with numbers, texts in double quotes and the like behind it. */
  'mainLayout.runMenuAction'([text]) {
    // The text showPartInformation(12,"a") gives that name and the values 12,"a". A text without
    // brackets gives no values, and one that doesn't match gives an empty name, which the list
    // refuses.
    const [, name = '', values = ''] = /^(\w+)(?:\((.*)\))?$/.exec(String(text)) ?? []
    if (!menuActions.has(name)) return console.error(`No menu action ${text}`)
    const coordinator = eventCoordinator() as unknown as Record<string, (...args: unknown[]) => void>
    // The brackets turn the values into a JSON array, here [12,"a"], so they must be valid JSON;
    // otherwise this throws and the menu stays open. Called on the coordinator, so that the method
    // keeps its this.
    coordinator[name]!(...(JSON.parse(`[${values}]`) as unknown[]))
    mainLayout.hideContextMenu()
  },
})

/**
 * Ending of the class name in createMenuHtml. An action comes first: an entry with one gets no
 * ending, whatever its type.
 */
function kindOf({ action: click, type, submenu }: ContextMenuEntry): string {
  if (click) return ''
  if (type === 'title') return 'Title'
  return submenu ? 'Submenu' : 'Disabled'
}

interface Side {
  button: string
  dvn: Maybe<Dvn>
  name: string
  /** From the corner of the chooser to the middle of the button. */
  middle: number
}

/** Ends what the open chooser listens to. */
let chooser = new AbortController()

function bindSide({ button, dvn, name, middle }: Side, desc: Maybe<string>): void {
  const element = byId(button)
  const on = (type: string, handle: () => void): void =>
    element?.addEventListener(
      type,
      (event) => {
        // Keeps a click on a side from reaching the main panel, where it would count as a click
        // beside the chooser.
        event.stopPropagation()
        handle()
      },
      { signal: chooser.signal },
    )
  on('pointerover', () => {
    // Read on hovering, so the tooltip follows the current place of the chooser. With its left
    // edge at 200 the middles are 216 and 248.
    const { left, top } = byId('zidAdHailDamageSideSel')!.getBoundingClientRect()
    mainLayout.showTooltip(left + middle, top + 32, markup`<p>${dvn} ${desc} (${name})</p>`, 'hail')
  })
  on('pointerout', mainLayout.hideTooltip)
  on('click', () => {
    // Hidden by hand, because hideChooser removes the pointerout listener that would otherwise do
    // it.
    mainLayout.hideTooltip()
    hideChooser()
    // A side without a number merely closes the chooser.
    if (dvn) eventCoordinator().showExtendedPartSelectionByDvn('hail', 0, dvn, { repairCode: 'hail' })
  })
}

function hideChooser(): void {
  // Removes the listeners of both sides and the one on the main panel. Aborting again does no
  // harm, so this may run with no chooser open.
  chooser.abort()
  mainLayout.hidePanel(byId('zidAdHailDamageSideSel'))
}

/**
 * Containers that already have their listeners. The set is weak, so it doesn't keep removed
 * elements in memory.
 */
const wired = new WeakSet<Element>()

export const tooltips = {
  showTooltip(left, top, html, _type, expected) {
    const tooltip = byId('zidAdTooltip') ?? createElement(markup`<div id="zidAdTooltip" class="zidAdTooltip"></div>`)
    setMarkup(tooltip, html)
    const place = floatingPlace()
    // The last child lies above its siblings of the same level. It is left alone when already
    // there, to spare a needless move in the page.
    if (place.lastElementChild !== tooltip) place.append(tooltip)
    mainLayout.preparePanel(tooltip)
    // Measured at the corner, since a place near the right edge left over from the last time could
    // squeeze the text and give a wrong size.
    Object.assign(tooltip.style, { left: '0', top: '0' })
    const size = tooltip.getBoundingClientRect()
    // A right hand with a pen covers what lies to the right of its tip.
    const start = layoutData.tooltipLeft && left > size.width + 10 ? left - size.width - 10 : null
    // With tooltipLeft set, a tooltip 200 wide asked for at 500 starts at 290. Asked for at 210 or
    // less it has no room there and is placed in the usual way.
    tooltip.style.left = `${start ?? along(left, expected?.width, mainLayout.windowWidth, size.width, innerWidth)}px`
    tooltip.style.top = `${along(top, expected?.height, mainLayout.windowHeight, size.height, innerHeight)}px`
    mainLayout.tootipExists = true
    // An open context menu isn't covered: the tooltip is filled and placed but stays hidden.
    if (contextMenuHelper.currentMenus.length > 0) mainLayout.hidePanel(tooltip)
    else mainLayout.showPanel(tooltip)
  },

  hideTooltip: () => mainLayout.hidePanel(byId('zidAdTooltip')),

  addTooltipEvents(container: Panel) {
    if (!container || wired.has(container)) return
    wired.add(container)
    for (const type of ['pointerover', 'focusin']) container.addEventListener(type, showTitle)
    for (const type of ['pointerout', 'focusout', 'pointerdown', 'pointerup', 'click'])
      container.addEventListener(type, hideTitle)
  },

  // Calls itself for submenus, so they may be nested to any depth. The action goes into the markup
  // as text and is read again by runMenuAction on a click.
  createMenuHtml: (entries) =>
    markup`${entries.map(
      (entry) =>
        markup`<li class="zidAdContextMenuItem"><span class="zidAdContextMenuItem${kindOf(entry)}"${
          entry.action && action('mainLayout.runMenuAction', entry.action)
        }>${textOf(entry)}</span>${entry.submenu && markup`<ul>${mainLayout.createMenuHtml(entry.submenu)}</ul>`}</li>`,
    )}`,

  showSideSelection(_type, x, y, { dvnLeft, dvnRight, desc }) {
    const element = byId('zidAdHailDamageSideSel')
    if (!element) return
    hideChooser()
    // An aborted controller can't be used again: listeners added with its signal would never be
    // attached. So the new one must be there before the sides are bound.
    chooser = new AbortController()
    // Puts the point x, y on the border between the two buttons, whose middles lie 16 to either
    // side of it.
    Object.assign(element.style, { left: `${x - 32}px`, top: `${y - 16}px` })
    mainLayout.showPanel(element)
    const sides: Side[] = [
      { button: 'zidAdBtnHailDamgeLeft', dvn: dvnLeft, name: message('zozavarudu.lbl.left'), middle: 16 },
      { button: 'zidAdBtnHailDamgeRight', dvn: dvnRight, name: message('zozavarudu.lbl.right'), middle: 48 },
    ]
    for (const side of sides) bindSide(side, desc)
    mainLayout.hideTooltip()
    // Keeps the signal of this chooser for the delayed call. If the chooser is closed or replaced
    // within the 100 ms, the signal is already aborted and no listener is added.
    const { signal } = chooser
    // The click that opened the chooser must not close it.
    setTimeout(() => byId('zidAdMainPanel')?.addEventListener('click', hideChooser, { signal }), 100)
  },
} satisfies Partial<MainLayout>

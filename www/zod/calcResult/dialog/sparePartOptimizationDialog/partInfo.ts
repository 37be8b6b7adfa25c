/** What more there is to say about an alternative: beside the pointer, or after a tap. */
import { floatAt } from '../../../global/floatAt.ts'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { isWebAddress } from '../../../global/webAddress.ts'
import { message } from '../../../global/zavInstance.ts'
import type { SpoRow } from './records.ts'

/** A code of the server, as far as it can be part of a class name. */
export const plainCode = (code: string | undefined): string => String(code ?? '').replaceAll(/\W/g, '')

/**
 * Ask only for a row that has a code, as both callers do; without one the message keys would end
 * in "undefined".
 */
export const reasonOf = ({ suppressed }: SpoRow): string =>
  `${message(`common.label.spo.suppressed.${suppressed}`)}\n${message(`common.label.spo.suppressed.title.${suppressed}`)}`

/**
 * The picture is used only if its address passes isWebAddress; otherwise a text takes its place.
 * The reason comes first, and only for a suppressed alternative.
 */
function infoOf(row: SpoRow): Markup {
  const { partPicture, spDate, dataSource, suppressed } = row
  const picture =
    partPicture && isWebAddress(partPicture)
      ? markup`<img src="${partPicture}" width="300" alt="${row.description}" referrerpolicy="no-referrer">`
      : markup`<p>${message('vehicleRepair.lbl.noPictureAvailable')}</p>`
  return markup`${suppressed && markup`<p class="spoReason">${reasonOf(row)}</p>`}${picture}<table>
    <tr><th>${message('vehicleRepair.lbl.hhstPrdatum1')}</th><td>${spDate}</td></tr>
    <tr><th>${message('vehicleRepair.lbl.spo.dataSource')}</th><td><span class="btnFooter32 icon${plainCode(dataSource)}">${dataSource}</span></td></tr>
  </table>`
}

/**
 * The listeners sit on the container and one panel serves all buttons, so rows may be drawn again
 * without being connected anew.
 */
export function offerPartInfo(content: HTMLElement, rowOf: (element: Element) => SpoRow | undefined): void {
  const panel = content.appendChild(createElement(markup`<div class="spoPartInfo" role="tooltip" popover></div>`))
  const buttonOf = ({ target }: Event): Element | null => (target as Element).closest('.spoInfo')
  let shownAt: Element
  // Stands in for the button and measures it at each call, so a later placement uses its current
  // position.
  const anchor = { getBoundingClientRect: () => shownAt.getBoundingClientRect() }
  function show(event: Event): void {
    const button = buttonOf(event)
    if (!button) return
    shownAt = button
    // The order matters: a closed popover has no size, so the panel is filled and opened before it
    // is placed.
    setMarkup(panel, infoOf(rowOf(button)!))
    // With true it only opens: a click that follows the hover leaves the panel open instead of
    // closing it.
    panel.togglePopover(true)
    floatAt(panel, anchor)
    // The height of the picture is known only once it has loaded, so the panel is placed a second
    // time.
    panel.querySelector('img')?.addEventListener('load', () => floatAt(panel, anchor))
  }
  content.addEventListener('click', show)
  // A finger fires this event too, but there the click alone opens the panel.
  content.addEventListener('pointerover', (event) => event.pointerType === 'mouse' && show(event))
  content.addEventListener(
    'pointerout',
    (event) => event.pointerType === 'mouse' && buttonOf(event) && panel.togglePopover(false),
  )
  // Else Escape would close the dialog too, and the choice with it.
  content.addEventListener('keydown', (event) => {
    // While the panel is closed, Escape goes on to the dialog.
    if (event.key !== 'Escape' || !panel.matches(':popover-open')) return
    event.preventDefault()
    panel.hidePopover()
  })
}

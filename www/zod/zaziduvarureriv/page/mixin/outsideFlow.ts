/** The buttons that end the flow of an outside caller. */
import { createElement, markup } from '../../../global/markup.ts'
import { selectionPage, type ReadyAddress } from './types.ts'

const busyMarker = 'ZAVThrobber-connection-working'

const endButtons = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>('.btnGoEnd')]

export function hideEndButtons(): void {
  for (const button of endButtons()) button.hidden = true
}

export function beginFinishing(address: ReadyAddress): void {
  selectionPage().lastExternalCallRelocateToUrl = address
  for (const button of endButtons())
    button.parentElement!.append(createElement(markup`<div id="${busyMarker}" class="ZAVThrobber" hidden></div>`))
  hideEndButtons()
}

/** The work could not be saved: the user mends it and ends the flow again. */
export function cancelFinishing(): void {
  for (const marker of document.querySelectorAll(`[id="${busyMarker}"]`)) marker.remove()
  for (const button of endButtons()) button.hidden = false
}

export function returnToCaller(): void {
  const page = selectionPage()
  page.handleRealReadyHandler?.(page.lastExternalCallRelocateToUrl!)
}

export function disableButtons(): void {
  for (const button of document.querySelectorAll<HTMLButtonElement>('#btnBackGo, .btnGoEnd')) button.disabled = true
}

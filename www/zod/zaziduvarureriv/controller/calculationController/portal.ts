/** The window of the portal for repair manuals, whose address comes with the answer to a save. */
import type { Maybe } from '../../model/records.ts'
import { tellUser } from '../neighbours.ts'

/** The server's answer in place of an address when the calculation has no parts. */
const nothingToSearch = '-1'

let waitingWindow: Window | null = null

export const isPortalWanted = (): boolean =>
  Boolean(zavInstance.zavodiDudezClicked || zavInstance.zavodiDudezClickedExtendedSelection)

/** To be called at the click: a window that is opened only after a slow answer would be blocked. */
export function reservePortalWindow(): void {
  if (waitingWindow && !waitingWindow.closed) return
  waitingWindow = window.open('', '_blank')
  if (waitingWindow) waitingWindow.opener = null
}

/** Without the address of a page, as after a failed call, the wish is only forgotten. */
export function openPortal(address: Maybe<string>): void {
  if (address === nothingToSearch) tellUser('zozavarudu.lbl.zavodiDudezNoParts', 'zozavarudu.lbl.zavodiDudezTitle')
  if (!/^https?:/i.test(address ?? '')) waitingWindow?.close()
  else if (waitingWindow) waitingWindow.location.replace(address!)
  else window.open(address!, '_blank', 'noopener')
  waitingWindow = null
  zavInstance.zavodiDudezClicked = false
  zavInstance.zavodiDudezClickedExtendedSelection = false
}

/** The vehicle, and those who have to do with it. */
import { markup } from '../../../../global/markup.ts'
import { templates, type ContactOutput } from '../../../templates.ts'
import { vehicleChapter } from '../../../vehicleChapter.ts'
import { fillChapter } from '../cells.ts'
import { resultData } from '../page.ts'

/**
 * The template finds its place by id, so an element with `placeId` has to be in the page before
 * the call.
 */
export const showAddress = (address: ContactOutput | undefined, prefix: string, placeId: string): void =>
  templates.renderContactOutputTemplate(address, zavInstance.getHtmlEncodedMessage, prefix, placeId)

export const renderVehicleChapter = (): void =>
  vehicleChapter.renderVehiclePanel(resultData(), zavInstance.getHtmlEncodedMessage)

export const renderOwnerChapter = (): void => showAddress(resultData().ownerAddress, 'owner', 'pnlOwner')

/**
 * For 'Driver' the chapter is `pnlDriver` and the block inside it `pnlCalculationResultDriver`.
 * The block has to be filled in first, since the address is written into it by id.
 */
function renderParty(role: 'driver' | 'garage', name: string): void {
  const block = `pnlCalculationResult${name}`
  fillChapter(`pnl${name}`, markup`<div id="${block}"></div>`)
  const address = resultData()[role]?.contactAddress
  // Without an address the chapter keeps its empty block.
  if (address) showAddress(address, role, block)
}

export const renderDriverChapter = (): void => renderParty('driver', 'Driver')
export const renderGarageChapter = (): void => renderParty('garage', 'Garage')

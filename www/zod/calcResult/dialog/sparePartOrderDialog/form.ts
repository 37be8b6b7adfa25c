/** What both result pages show before they order all parts: a note or the choice of a partner, and the parts. */
import { dialogOf } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import './dialog.css'
import type { Dossier } from './records.ts'

export const isBlocked = ({ error }: Dossier): boolean => error !== ''

/** It takes the place of one that is still open, so that no forgotten dialog orders the same parts again. */
export function orderForm(id: string, dossier: Dossier, withHiddenChoice: boolean) {
  const { extCustNoFromUrl: note, revudadePartners } = dossier
  const earlier = document.getElementById(id)
  if (earlier) dialogOf(earlier)?.close()
  const options = revudadePartners?.map(
    ({ partnerName }, index) => markup`<option value="${index}">${partnerName}</option>`,
  )
  const choice = markup`<table id="tblSendDossier" role="presentation"${note && markup` hidden`}><tr>
    <td id="lblPartner"><label for="cboRevudadePartners">${message('vehicleRepair.lbl.revudadePartnerLbl')}${colon()}</label></td>
    <td id="partnerCboTd"><select id="cboRevudadePartners">${options}</select></td>
  </tr></table>`
  const content = createElement(markup`<div id="${id}" class="sparePartOrderForm webFields">
    ${(!note || withHiddenChoice) && choice}
    ${dossier.origin && markup`<p>${dossier.origin}</p>`}<table id="tblPartsToOrder"></table>
  </div>`)
  return {
    content,
    table: content.querySelector<HTMLTableElement>('#tblPartsToOrder')!,
    partner: (): string => content.querySelector<HTMLSelectElement>('#cboRevudadePartners')?.value ?? '',
  }
}

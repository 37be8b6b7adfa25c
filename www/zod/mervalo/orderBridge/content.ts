/** What the parts basket shows: the partner with its answer, and the parts to order. */
import { action } from '../../global/actions.ts'
import { attribute, markup, type Markup } from '../../global/markup.ts'
import { isWebAddress } from '../../global/webAddress.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import { message } from '../../global/zavInstance.ts'
import './basket.css'
import { boxColumn, partColumns, type DvnCell } from './partColumns.ts'
import type { Basket, BasketPart, BasketPartner } from './records.ts'

/** The partner's token is a secret between the two servers: that there is one says enough. */
export function createPartnerContent(partner: BasketPartner | undefined, isOrderOut: boolean): Markup {
  // Reached when the partner list is empty, as the dialog then passes undefined.
  if (!partner)
    return markup`<ul class="partnerContent"><li>${message('vehicleRepair.lbl.partsKorb.noPartner')}</li></ul>`
  const { url, shopName, active } = partner
  // An address that fails the check is shown as plain text. In a link, the rel values keep the
  // opened page from reaching this window and from learning where the click came from.
  const link = isWebAddress(url) ? markup`<a href="${url}" target="_blank" rel="noopener noreferrer">${url}</a>` : url
  // Only a missing value of active leaves its line empty; false is written out as a word.
  return markup`<ul class="partnerContent"><li>${link}</li><li>${shopName}</li><li>${String(active ?? '')}</li>${
    isOrderOut && markup`<li class="orderIsOut">${message('vehicleRepair.lbl.partsKorb.isOut')}</li>`
  }</ul>`
}

/**
 * The value is the partner's position in the list, and that is what goes to the server on sending.
 * Sorting or filtering the list here would make the number mean another partner.
 */
const createOptions = (partners: readonly BasketPartner[]): Markup[] =>
  partners.map(({ shopName }, index) => markup`<option value="${index}">${shopName}</option>`)

const header = (titleKey: string): Markup => markup`<div class="chapterHeader orderBridge-padding">
  <h3 class="chapterLeftButtons"><button type="button" class="btn16ChapterHead chapterToggle" aria-expanded="true"${action('page.toggleChapter')}><span class="chapterTitle">${message(titleKey)}</span></button></h3>
</div>`

const table = (id: string): Markup => markup`<table id="${id}" class="display compact cell-border tableRows"></table>`

/**
 * The dialog finds its parts by these ids and the answer's heading as the first h4, so they must
 * stay in step with it. The warning and that heading start hidden, and the partner's cell and both
 * tables start empty, until the dialog fills them.
 */
export const basketContent = ({ partners = [], origin }: Basket): Markup => markup`
  <p id="orderBridgeWarning" class="orderBridge-warning" hidden>${message('vehicleRepair.lbl.calculationStartWarning')}</p>
  ${header('vehicleRepair.lbl.partsAcquisitionPartnerList')}
  <div>
    <table id="OrderBridgeTbl" class="display compact cell-border tableRows" role="presentation"><tr>
      <td id="lblPartnerss" class="orderBridge-cbo"><select id="cboPartners" class="cboPartners-button-customised" aria-label="${message('vehicleRepair.orderbridge.lbl.partner')}">${createOptions(partners)}</select></td>
      <td id="partnerContent" class="orderBridge-cbo"></td>
    </tr></table>
    <h4 hidden>${message('vehicleRepair.lbl.partsKorb.answer')}</h4>
    ${table('tblThirdPartner')}
  </div>
  ${header('vehicleRepair.lbl.spares')}
  <div>${origin && markup`<p>${origin}</p>`}${table('tblPartsToOrder')}</div>`

/** Without `canChoose` the boxes only show what goes out: no request could carry another choice. */
export function fillParts(
  target: HTMLTableElement,
  rows: readonly BasketPart[],
  { canChoose, dvnCell, isReadonly }: { canChoose: boolean; dvnCell: DvnCell; isReadonly?: boolean },
): void {
  // The box carries its row's index as its value, so the parts must keep their order after
  // drawing.
  function box({ isSelected, description }: BasketPart, index: number): Markup {
    // A part without the mark is unticked in an answer but ticked in the order, where only an
    // explicit false clears the box.
    const isTicked = canChoose ? isSelected : isSelected !== false
    return markup`<input type="checkbox" value="${index}" aria-label="${description}"${attribute('checked', isTicked && '')}${attribute('disabled', !canChoose && '')}>`
  }
  const columns = [boxColumn(box), ...partColumns<BasketPart>('workPosition', dvnCell, isReadonly)]
  // With ordering off, the rows stand as the parts were given.
  createGrid(target, { rows, columns, ordering: false })
}

/*
 * Fills the contract chapter with a table of labelled values from the result; a missing contract
 * still gives the rows, without values.
 */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter, inCell, pair, toColValue, toHdr } from '../cells.ts'
import { resultData } from '../page.ts'

export function renderContractChapter(): void {
  const contract = resultData().contract ?? {}
  // A Swiss process has four rows instead of five: the creation date is dropped, and the label of
  // the bill number gets a second, blank line.
  const isSwiss = contract.isSwitzerlandProcess
  const bill = markup`${message('vehicleRepair.lbl.billNummer')}${isSwiss && markup`<br>&nbsp;`}`
  // A missing first or last name becomes an empty string, so that the contact person never reads
  // "undefined".
  const rows = [
    pair('vehicleRepair.th.orderRefNumber', contract.cafiOrdNr),
    pair('vehicleRepair.lbl.transactionDescription', contract.cafiName),
    [toHdr(bill), toColValue(contract.cafiRechNr)],
    ...(isSwiss ? [] : [pair('vehicleRepair.th.eventCreateDate', contract.cafiZpErst)]),
    pair('vehicleRepair.lbl.contactPerson', `${contract.cpkkName ?? ''} ${contract.cpkkVorname ?? ''}`),
  ]
  fillChapter('pnlContract', inCell('contractChTableLeft', cellTable(rows), 'contractChTable'))
}

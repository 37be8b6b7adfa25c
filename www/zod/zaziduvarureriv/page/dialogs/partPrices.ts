/*
 * Asks the server for the prices of some parts and shows them in a dialog, one table row for each
 * price. Only the dvn of each part is sent; the labels stay in the browser and form the title. The
 * answer passes through the table and row builders, which accept records with missing fields.
 */
import './dialogs.css'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { PAGE_COMPONENT } from '../mixin/requests.ts'
import { askToShow, okButton } from './information.ts'

export interface PricedPart {
  label: string
  dvn: Dvn
}

export interface PartPrice {
  /** The equipment with which the part number applies. */
  avs?: Maybe<string[]>
  etn?: Maybe<string>
  price?: Maybe<number>
}

const dialogId = 'dlgPartPrice'

const row = ({ avs, etn, price }: PartPrice): Markup =>
  markup`<tr><td>${avs?.map((condition) => markup`<div>${condition}</div>`)}</td><td>${etn}</td><td>${zavInstance.formatNumber(price)}</td></tr>`

/**
 * A null entry still gets a row, built from an empty record.
 */
const table = (prices: Maybe<PartPrice>[]): Markup =>
  markup`<table class="partPrices">
    <thead><tr>${['Av', 'Etn', 'Price'].map((name) => markup`<th>${message(`mervalo.lbl.sparepartPriceInfo${name}`)}</th>`)}</tr></thead>
    <tbody>${prices.map((price) => row(price ?? {}))}</tbody>
  </table>`

export const showPartPrices = (parts: PricedPart[]): void =>
  askToShow<{ prices?: Maybe<PartPrice>[] }>(
    { componentName: PAGE_COMPONENT, action: 'readPartPrice', dvns: JSON.stringify(parts.map(({ dvn }) => dvn)) },
    ({ prices = [] }) => {
      // If the dialog is already open, it stays as it is and this answer is dropped.
      if (document.getElementById(dialogId)) return
      zavInstance.createDlg(dialogId, table(prices), () => ({
        title: parts.map(({ label }) => label).join(''),
        buttons: { okButton },
      }))
    },
  )

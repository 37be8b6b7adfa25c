/*
 * Draws the list of contracts and opens a contract from it, in this tab or a new one. The server's
 * page data is the shared state: the table, the sorting and the filter all read the same array of
 * contracts. render() draws first and then starts the filter, which needs the drawn elements. When
 * the tab becomes visible again, the list is fetched, and if it differs, the array is refilled in
 * place, the rows are drawn anew, and sorting, filter and focus are restored in that order.
 */
import { action, defineActions } from '../global/actions.ts'
import { floatAt } from '../global/floatAt.ts'
import { createElement, markup, setMarkup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import type { PageRecord } from '../global/pageRecord.ts'
import type { RequestData } from '../global/requests.ts'
import { showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message } from '../global/zavInstance.ts'
import { arrange, cells, headings, text } from './contractColumns.ts'
import { filterField, startFilter } from './contractFilter.ts'
import type { ContractListData, ContractRow } from './records.ts'
import './standIn.css'

/** The server answers with the address of the contract's first page. With Ctrl that opens in a new tab, as a link would. */
function open(request: RequestData, event: Event): void {
  // metaKey is the Command key, which does on a Mac what Ctrl does elsewhere.
  const isBeside = event instanceof MouseEvent && (event.ctrlKey || event.metaKey)
  // Opened at the click: after the answer the browser would block it.
  const tab = isBeside ? window.open('', '_blank') : null
  zavInstance
    .ajaxCall<string>(
      { componentName: zavInstance.pageComponentName, ...request },
      {
        type: 'POST',
        dataType: 'text',
        done(address) {
          // The address may be relative, so it is resolved against this page and not against the
          // empty tab.
          if (tab) return tab.location.assign(new URL(address, location.href))
          // A second tap before the next page is there would make a second contract.
          zavInstance.ajaxStart(true)
          location.assign(address)
        },
      },
    )
    .fail(() => tab?.close())
}

/**
 * The menu exists only while it is open: each call either removes the one beside the button or
 * builds a new one.
 */
function showOtherWays(contractId: string, button: HTMLElement): void {
  const shown = button.parentElement!.querySelector('.otherWays')
  // The click on the button has closed it already.
  if (shown) return shown.remove()
  const outside = `${zavInstance.serverBasePath}outside?${new URLSearchParams({ contractId })}`
  const menu = createElement(markup`<div class="otherWays" popover>
    ${pageData<ContractListData>().hasOlderPages && markup`<button type="button"${action('contractList.open', contractId, true)}>${text('openOlder')}</button>`}
    <a href="${outside}">${text('openOutside')}</a>
  </div>`)
  // A popover also closes by itself, at Escape or a click elsewhere. Removing it then keeps closed
  // menus from piling up in the row.
  menu.addEventListener('toggle', ({ newState }) => newState === 'closed' && menu.remove())
  // showPopover() throws for an element that isn't in the document, so the menu is inserted first.
  button.after(menu)
  menu.showPopover()
  floatAt(menu, button)
}

defineActions({
  'contractList.open': ([contractId, older], { event }) => open({ action: 'openContract', contractId, older }, event),
  'contractList.otherWays': ([contractId], { element }) => showOtherWays(String(contractId), element),
  'contractList.new': (_, { event }) => open({ action: 'newContract' }, event),
})

/**
 * The contract's id is part of both buttons' markup, which makes each button unique in the table.
 * refresh() relies on that to find the focused one again.
 */
const waysToOpen = ({ id }: ContractRow): Markup =>
  markup`<button type="button" class="webButton" aria-describedby="contract${id}"${action('contractList.open', id, false)}>${text('open')}</button>
    <button type="button" class="webButton" aria-describedby="contract${id}" aria-label="${text('otherWays')}" title="${text('otherWays')}"${action('contractList.otherWays', id)}>⋯</button>`

const row = (contract: ContractRow): Markup => markup`<tr data-contract-id="${contract.id}">
    ${cells(contract)}
    <td><div class="ways">${waysToOpen(contract)}</div></td>
  </tr>`

const table = (contracts: ContractRow[]): Markup => markup`<table id="contracts" class="webCard">
  <thead><tr>
    ${headings()}<td></td>
  </tr></thead>
  <tbody>${contracts.map(row)}</tbody>
</table>`

/** Who comes back from a contract in another tab finds the list as it is now. */
async function refresh(update: () => void): Promise<void> {
  const { contracts } = pageData<ContractListData>()
  // The empty fail and `global: false` belong to a request that the user hasn't asked for. A
  // failure rejects the promise and is left to the caller.
  const { data } = await zavInstance.ajaxCall<PageRecord>(
    { pageName: 'contractListPage' },
    { url: `${zavInstance.serverBasePath}dispatcher--/page`, dataType: 'json', global: false, fail() {} },
  )
  const { contracts: fresh } = data as typeof data & ContractListData
  // Without a change the rows stay untouched, and with them the focus and an open menu. The
  // comparison covers the order too.
  if (JSON.stringify(fresh) === JSON.stringify(contracts)) return
  // Each way into a contract names its id.
  const held = document.activeElement!.outerHTML
  // Emptied and refilled rather than replaced, because the filter holds on to this very array.
  // With a new one it would go on counting the old contracts.
  contracts.splice(0, contracts.length, ...fresh)
  setMarkup(document.querySelector('#contracts tbody')!, markup`${contracts.map(row)}`)
  // The new rows come in the server's order and all visible. arrange() restores the order of the
  // marked heading, update() the counts and the chosen filter.
  arrange()
  update()
  const ways = [...document.querySelectorAll<HTMLElement>('#contracts .ways > *')]
  // Nothing gets the focus if the contract is gone or the focus was outside these buttons.
  ways.find((way) => way.outerHTML === held)?.focus()
}

export const pageClass = ZavClass.extend({
  render(): void {
    const data = pageData<ContractListData>()
    const { contracts } = data
    showInArticle(markup`<div class="pageHeading">
        <h1 class="pageTitle">${message('mervalo.lbl.menu.contracts')}</h1>
        ${contracts.length > 0 && filterField(data)}
        <button type="button" class="webButton"${action('page.leave', 'outboxPage')}>${message('mervalo.lbl.menu.outbox')}</button>
        <button type="button" class="webButton webButtonMain"${action('contractList.new')}>${text('new')}</button>
      </div>
      ${contracts.length > 0 ? table(contracts) : markup`<p class="webCard emptyList">${text('none')}</p>`}`)
    // An empty list has neither table nor select, and startFilter() would fail without them.
    if (contracts.length === 0) return
    const update = startFilter(data)
    document.addEventListener('visibilitychange', () => {
      // A failure shows at the next click; here it would only disturb.
      if (document.visibilityState === 'visible') refresh(update).catch(console.warn)
    })
  },
})

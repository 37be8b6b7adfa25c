/*
 * Sets up the result page for a test and reads back what it shows and sends. `showResult` starts
 * the page with answered requests, draws frame and chapters and returns the fields of the
 * requests; the other helpers then read the document. `sentList` takes the body from the last call
 * of a mocked `fetch`, so `watchRequests` has to wrap it before the request is sent.
 */
import { vi } from 'vitest'
import { drawFrame } from '../../../../global/pageFrame.ts'
import { startPage } from '../../../../global/zavClass.ts'
import type { ServerPageSettings } from '../../../../global/zavInstance.ts'
import { answeringPage, type Fields } from '../../../../testing/answeringPage.ts'
import { CalculationResultPageClass } from '../calculationResultPage.ts'
import { resultData, resultPage, type ResultPageData } from '../page.ts'

type Data = Partial<ResultPageData>

/** With what every page has. */
export const dataWith = (own: Data): Data => ({
  title: 'Calculation',
  currency: 'EUR',
  zavEurocodeValue: '01 910 042',
  leftButtons: [{ id: 'btnBackGo', title: 'Back', click: ['page.leave', 'globalBack'] }],
  ...own,
})

/** Draws the page in its frame. Gives the fields of its requests, which `answer` answers. */
export function showResult(
  own: Data,
  answer: (fields: Fields) => unknown = () => ({}),
  settings: Partial<ServerPageSettings> = {},
): Fields[] {
  const requests = answeringPage(answer)
  const { messages } = zavInstance
  const notation = { decimalSeparator: ',', thousandsSeparator: '.' }
  // `settings` can replace the messages, `cid` and the separators, but not `data`, which is built
  // from `own` alone.
  startPage(CalculationResultPageClass, { messages, cid: 7, ...notation, ...settings, data: dataWith(own) })
  document.body.innerHTML =
    '<header id="header"></header><main id="main"><article></article></main><div id="footer"></div>'
  drawFrame(resultData())
  resultPage().render()
  return requests
}

/**
 * The assertion only satisfies the type: without a match the result is null, and a test fails at
 * the first member it reads.
 */
export const find = <Found extends HTMLElement = HTMLElement>(selector: string): Found =>
  document.querySelector<Found>(selector)!

/** The cells' texts of each row, joined by "|". */
export const rowTexts = (selector: string): string[] =>
  [...document.querySelectorAll<HTMLTableRowElement>(selector)].map(({ cells }) =>
    [...cells].map(({ textContent }) => textContent.trim()).join('|'),
  )

/**
 * Heeds only the `hidden` of the chapter itself, not styles or ancestors.
 */
export const shownChapters = (): string[] =>
  [...document.querySelectorAll<HTMLElement>('#chapters .chapter')].filter(({ hidden }) => !hidden).map(({ id }) => id)

/** All values of a list in the last request. */
export const sentList = (name: string): string[] =>
  new URLSearchParams(vi.mocked(fetch).mock.lastCall![1]!.body as string).getAll(`${name}[]`)

/** After `showResult`, for `sentList`. */
export const watchRequests = (): unknown => vi.stubGlobal('fetch', vi.fn(fetch))

/** For pages whose outside markup is mostly plain text. The cleaner would be a tenth of their script, so it comes when it is needed. */
import { createElement, markup, trustedMarkup, type Markup } from './markup.ts'
import { reportFailure } from './reportFailure.ts'

let clean: ((html: string) => Markup) | undefined

async function fillPlaces(): Promise<void> {
  const { cleanMarkup } = await import('./cleanMarkup.ts')
  clean = cleanMarkup
  for (const place of document.querySelectorAll<HTMLElement>('[data-unclean]'))
    place.replaceWith(...createElement(markup`<div>${clean(place.dataset.unclean!)}</div>`).childNodes)
}

/** As `cleanMarkup`, for the content of an element that is put into the page at once. Text with tags may follow a moment later. */
export function cleanOnDemand(html: string): Markup {
  if (!/<(?!br>)/.test(html)) return trustedMarkup(html)
  if (clean) return clean(html)
  fillPlaces().catch(reportFailure)
  return markup`<span data-unclean="${html}"></span>`
}

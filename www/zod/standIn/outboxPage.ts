/*
 * Lists sent messages as cards, in the order in which the page data holds them. `render` has
 * `item` draw each one, and `attachment` adds its files as links. A message body is markup itself,
 * so it passes through `cleanMarkup` before it joins the page.
 */
import { cleanMarkup } from '../global/cleanMarkup.ts'
import { markup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { encodeForm } from '../global/requests.ts'
import { showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message } from '../global/zavInstance.ts'
import { formatMoment } from './moments.ts'
import type { OutboxData, SentItem } from './records.ts'
import './standIn.css'

/**
 * A plain link, so the browser fetches the file itself. All that the request needs, `cid`
 * included, must therefore stand in the query.
 */
function attachment({ id, filename }: SentItem['attachments'][number]): Markup {
  const { serverBasePath, pageComponentName: componentName, cid } = zavInstance
  const query = encodeForm({ componentName, action: 'getAttachment', cid, id })
  return markup`<a class="webButton" href="${serverBasePath}dispatcher--/call?${query}" download="${filename}">${filename}</a>`
}

/**
 * Empty parts are filtered out before joining, so a message without a channel or recipients shows
 * no stray dots.
 */
const item = ({ subject, channel, recipients, sent, body, attachments }: SentItem): Markup =>
  markup`<section class="webCard sentItem">
    <h2>${subject}</h2>
    <small>${[formatMoment(sent), channel, recipients.join(', ')].filter(Boolean).join(' · ')}</small>
    <div class="sentBody">${cleanMarkup(body)}</div>
    <div class="ways">${attachments.map(attachment)}</div>
  </section>`

export const pageClass = ZavClass.extend({
  render(): void {
    const { items } = pageData<OutboxData>()
    showInArticle(markup`<h1 class="pageTitle">${message('mervalo.lbl.menu.outbox')}</h1>
      <p>${message('mervalo.lbl.outbox.about')}</p>
      ${items.length > 0 ? items.map(item) : markup`<p class="webCard emptyList">${message('mervalo.lbl.outbox.none')}</p>`}`)
  },
})

/** Plays another site that shows a contract's pages in a frame, and lists what they tell it. */
import { defineActions, action } from '../global/actions.ts'
import { createElement, markup, setMarkup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { postAction } from '../global/postAction.ts'
import { showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message } from '../global/zavInstance.ts'
import { ExternalQuenta, ZavTokenInformation } from '../mervalo/externalQuenta.ts'
import './outsidePage.css'
import type { OutsideData } from './records.ts'

/**
 * One for the life of the page. After `end` has invalidated it nothing here revives it; starting
 * again means loading the page.
 */
const quenta = new ExternalQuenta()
const text = (name: string): string => message(`mervalo.lbl.outside.${name}`)
const element = (id: string): HTMLElement => document.getElementById(id)!
/**
 * Looked up at each use, since the frame is missing before `init` and once `end` has deleted it.
 */
const frame = () => document.getElementById(quenta.iFrameId) as HTMLIFrameElement | null
/**
 * The mere presence of the parameter counts, whatever its value, and the mode stays fixed until
 * the page is loaded again.
 */
const isZelkora = new URLSearchParams(location.search).has('zelkora')

/** Loads the site anew, so that a page with unsaved work asks first. */
function restart(asZelkora: boolean): void {
  // Spreading `false` adds nothing, so the parameter is left out when not wanted. Writing 'false'
  // would not do, as `isZelkora` tests only for presence.
  const { contractId } = pageData<OutsideData>()
  location.assign(`${location.pathname}?${new URLSearchParams({ contractId, ...(asZelkora && { zelkora: 'true' }) })}`)
}

defineActions({
  'outside.again': () => restart(isZelkora),
  'outside.switch': (_, { event }) => {
    // The box shows what runs, also when the user decides to stay.
    event.preventDefault()
    restart(!isZelkora)
  },
})

/**
 * The newest entry comes first. Plain 'en' would give a 12-hour clock, 'en-GB' gives one of 24
 * hours.
 */
function list(kind: string, detail = ''): void {
  const time = new Date().toLocaleTimeString(zavInstance.langID === 'en' ? 'en-GB' : zavInstance.langID)
  element('outsideMessages').prepend(createElement(markup`<li><time>${time}</time> <b>${kind}</b> ${detail}</li>`))
}

/**
 * The frame goes first, then its place is taken by the reason and a button that loads the page
 * again. Used for a finished selection, for a logout and as the callback of `execute`.
 */
function end(reason: string): void {
  quenta.deleteIframe()
  quenta.invalidate()
  setMarkup(
    element('graphicalPartSelection'),
    markup`<div class="outsideEnd"><p role="status">${reason}</p>
      <button type="button" class="webButton webButtonMain"${action('outside.again')}>${text('again')}</button></div>`,
  )
}

/** The claims product hears of changes by events on its element, and saves in place of the part selection. */
function actAsZelkora(host: HTMLElement): void {
  for (const name of ['pageLoaded', 'change', 'save', 'zelkoraNavigation'])
    host.addEventListener(name, () => list(name))
  // Listeners run in the order they were added, so the event is listed before the frame is told to
  // submit. Reaching into its window works because the frame comes from the same origin; without a
  // frame nothing happens.
  host.addEventListener('save', () => (frame()?.contentWindow as typeof window | null)?.zavInstance.submit?.(() => {}))
  // An object on the element for the framed side to call; here a call is merely listed.
  Object.assign(host, { graphicalPartSelection: { saveResult: () => list('saveResult') } })
}

const layout = ({ contractName }: OutsideData): Markup => markup`<div id="outsideSite">
  <div class="outsideBar">
    <h1>${text('title')} · ${contractName}</h1>
    <label class="webFields"><input type="checkbox"${isZelkora && markup` checked`}${action('outside.switch')}>${text('asZelkora')}</label>
    <a class="webButton" href="${zavInstance.serverBasePath}">${message('mervalo.btn.toContracts')}</a>
  </div>
  <div id="graphicalPartSelection"></div>
  <section class="outsideLog" tabindex="0" aria-labelledby="outsideLogTitle">
    <h2 id="outsideLogTitle">${text('messages')}</h2>
    <ol id="outsideMessages" data-none="${text('noMessages')}"></ol>
  </section>
</div>`

export const pageClass = ZavClass.extend({
  // The layout must stand before the host is looked up, and the handlers are set before `init`
  // makes the frame. Only then is the token fetched and passed to `execute`; if fetching it fails,
  // `execute` is not reached.
  async render(): Promise<void> {
    const data = pageData<OutsideData>()
    showInArticle(layout(data))
    const host = element('graphicalPartSelection')
    if (isZelkora) actAsZelkora(host)
    // The base path ends in a slash, which is cut off because the address below brings its own:
    // '/app/' becomes '/app'.
    quenta.host = location.origin + zavInstance.serverBasePath.slice(0, -1)
    quenta.onMessage = ({ data }) => list('message', JSON.stringify(data))
    quenta.onSuccess = (_, result) => {
      list('result', result)
      end(text('finished'))
    }
    quenta.onLogout = (notice) => {
      list(notice)
      end(text('signedOut'))
    }
    quenta.init(
      `${quenta.host}/zaziduvarureriv/GraphicalPartSelectionPage.html`,
      'graphicSelection',
      host,
      'outsideFrame',
    )
    const { contractId } = data
    const token = await postAction<string>({
      componentName: zavInstance.pageComponentName,
      action: 'getToken',
      contractId,
    })
    await quenta.execute(new ZavTokenInformation(token), { az: contractId, zelkora: isZelkora }, end)
    // The frame may be gone by now, if `end` ran while `execute` was awaited.
    frame()?.setAttribute('title', data.contractName)
  },
})

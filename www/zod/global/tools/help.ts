/** The help of the page, in a dialog beside the work. It is built once and keeps its search from one opening to the next. */
import type { Dialog } from '../dialog.ts'
import { createElement, markup, setMarkup } from '../markup.ts'
import { openPageDialog } from '../pageDialogs.ts'
import { postAction } from '../postAction.ts'
import { reportFailure } from '../reportFailure.ts'
import { send } from '../requests.ts'
import { colon, findMessage, message } from '../zavInstance.ts'
import type { HelpHit, HelpLevel, HelpRecord } from './records.ts'
import './tools.css'

/**
 * The order in which the select offers the levels.
 */
const levels: readonly HelpLevel[] = ['basics', 'advanced', 'expert']

/**
 * The context is the first segment of the path, and counts only when another slash follows:
 * `/app/orders.do` gives `/app`, `/orders.do` gives nothing. With `pv` x and `lang` en the folder
 * then ends in `/app/x_en/`.
 */
function folderOf({ host, port, pv, lang }: HelpRecord, path: string): string {
  const context = /^\/[^/]*(?=\/)/.exec(path)?.[0] ?? ''
  return `${host ? `${host}:${port}` : location.origin}${context}/${pv}_${lang}/`
}

/** The address at which a user comes in names no page. */
const pageNameIn = (path: string): string => path.split('/').at(-1)!.split('.')[0] || (zavInstance.callerViewId ?? '')

/**
 * For `/app/orders.do` the name is `orders`, the last segment up to its first dot. When that is
 * empty, as for `/app/`, `callerViewId` stands in. An undefined name takes this default too, on
 * which #load relies while no hit is chosen.
 */
export function helpAddress(help: HelpRecord, path = location.pathname, name = pageNameIn(path)): string {
  const stamp = (globalThis.remoteStaticServer ?? zavInstance.remoteStaticServer)?.touchTime ?? ''
  const query = new URLSearchParams({ country: help.data, level: help.level })
  return `${folderOf(help, path)}${encodeURIComponent(name)}.htm?${stamp}&${query}`
}

const draw = (): HTMLElement =>
  createElement(markup`<div id="helpDialog" class="webFields">
    <label class="helpRow"><span>${message('common.lbl.level')}${colon()} </span><select>${levels.map(
      (level) => markup`<option value="${level}">${findMessage(`common.lbl.level.${level}`) ?? level}</option>`,
    )}</select></label>
    <div class="helpRow" role="search">
      <label for="helpSearch">${message('common.lbl.search')}${colon()} </label>
      <input id="helpSearch" type="text" enterkeyhint="search">
      <button type="button" class="btn16 btnSearch btnIcon16" title="${message('common.lbl.search')}"></button>
    </div>
    <div class="helpHits" role="status"></div>
    <iframe title="${message('common.lbl.help')}"></iframe>
  </div>`)

/**
 * Holds one content element for its whole life, while the dialog around it may be closed and
 * opened again; that is how the search text and the hits survive. Help record and chosen hit
 * together determine the address that #load gives to the frame, so whatever changes one of them
 * has to call #load afterwards.
 */
class HelpPanel {
  readonly #content = draw()
  #help: HelpRecord
  #dialog: Dialog | undefined
  /** The page that was chosen from the hits. */
  #chosen: string | undefined
  /**
   * The latest search text, by which #search recognizes an outdated answer.
   */
  #searched = ''

  constructor(help: HelpRecord) {
    this.#help = help
    const level = this.#content.querySelector('select')!
    const input = this.#content.querySelector('input')!
    const search = () => void this.#search(input.value.trim()).catch(reportFailure)
    level.addEventListener('change', () => this.#changeLevel(level.value as HelpLevel))
    input.addEventListener('keydown', ({ key }) => key === 'Enter' && search())
    this.#content.querySelector('.btnSearch')!.addEventListener('click', search)
    // One listener on the container serves the buttons of every search, since #search replaces
    // them. Clicks beside a button are ignored; the value of a button is the name of its page.
    this.#content.querySelector('.helpHits')!.addEventListener('click', ({ target }) => {
      if (!(target instanceof HTMLButtonElement)) return
      this.#chosen = target.value
      this.#load()
    })
  }

  /**
   * Drops the hit chosen earlier, so that the help of the current page comes up again. A dialog
   * that is still open is kept, and just its frame is loaded anew.
   */
  show(help: HelpRecord): void {
    this.#help = help
    this.#chosen = undefined
    this.#content.querySelector('select')!.value = help.level
    if (!this.#dialog?.isOpen) this.#open()
    this.#load()
  }

  #open(): void {
    this.#dialog = openPageDialog(this.#content, {
      title: message('common.lbl.help'),
      modal: false,
      position: 'rightTop',
      width: 420,
      minWidth: 350,
      minHeight: 360,
      height: document.querySelector<HTMLElement>('#main, #dragDropContainer')?.offsetHeight,
    })
    const { frame } = this.#dialog
    // The empty value removes the inline opacity that leaving with the mouse has set.
    frame.addEventListener('pointerenter', () => (frame.style.opacity = ''))
    // A finger leaves the dialog with every tap.
    frame.addEventListener(
      'pointerleave',
      ({ pointerType }) => pointerType === 'mouse' && (frame.style.opacity = '0.6'),
    )
  }

  /** A new frame each time, or the browser's Back would walk through the help. */
  #load(): void {
    const shown = this.#content.querySelector('iframe')!
    const next = shown.cloneNode() as HTMLIFrameElement
    // Set before the frame enters the document, so the address copied from the old frame is never
    // loaded again.
    next.src = helpAddress(this.#help, location.pathname, this.#chosen)
    shown.replaceWith(next)
  }

  #changeLevel(level: HelpLevel): void {
    // Changes the caller's record in place, so a later showHelp with the same object keeps the
    // level. The frame follows at once, without waiting for the level to be saved.
    this.#help.level = level
    this.#load()
    postAction({ componentName: 'global.Menu', action: 'saveHelpLevel', level }).catch(reportFailure)
  }

  async #search(search: string): Promise<void> {
    const hits = this.#content.querySelector('.helpHits')!
    // Noted before the early return: emptying the field also outdates an answer that is still on
    // its way.
    this.#searched = search
    hits.replaceChildren()
    if (!search) return
    const url = `${folderOf(this.#help, location.pathname)}search.json`
    const { pages } = await send<{ pages: HelpHit[] }>({ url, dataType: 'json', global: false }, { search })
    // Answers may overtake each other. If `a` is sought and then `ab`, a late answer to `a` finds
    // `ab` here and is dropped.
    if (this.#searched !== search) return
    const buttons = pages.map(
      ({ name, title }) => markup`<button type="button" class="webButton" value="${name}">${title}</button>`,
    )
    setMarkup(hits, markup`${buttons.length > 0 ? buttons : message('common.message.helpNotFound')}`)
  }
}

let panel: HelpPanel | undefined

/**
 * The panel is made by the first call and reused by later ones. show runs either way and replaces
 * the record that the constructor got.
 */
export function showHelp(help: HelpRecord): void {
  panel ??= new HelpPanel(help)
  panel.show(help)
}

/*
 * Puts an HTML manual into its viewer, takes over its links and adds a print button. Links within
 * the document scroll the viewer, the others go to the caller's `follow`. Printing copies the
 * viewer's content into a new window with its own style.
 */
import { cleanMarkup } from '../../global/cleanMarkup.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'

function placeNamed(viewer: Element, selector: string): Element | undefined {
  try {
    // The target of a link is used as a selector, and links are skipped because the mark is meant
    // for the place they lead to.
    return [...viewer.querySelectorAll(selector)].find((element) => !element.matches('a'))
  } catch {
    // It is no selector.
    return undefined
  }
}

/** No link may take the browser away from the part selection. */
function treatLink(viewer: Element, link: Element, follow: (reference: string) => void): void {
  const written = link.getAttribute('href')!
  const isPlace = written.includes('#')
  // In a selector a dot would begin a class, so `#a.b` is looked up as `#a__b`. Only the first dot
  // is replaced.
  const target = isPlace ? written.replace('.', '__') : written
  link.setAttribute('href', target)
  if (isPlace) placeNamed(viewer, target)?.classList.add('target')
  link.addEventListener('click', (event) => {
    event.preventDefault()
    // A target such as `other#part` has a place but belongs to another manual, and goes out
    // unchanged.
    if (!written.startsWith('#')) return follow(written)
    const name = CSS.escape(target.slice(1))
    const place = viewer.querySelector(`[id="${name}"], [name="${name}"]`)
    // A place at 500 in a viewer whose top is at 120 scrolls by 380; an unknown place scrolls by
    // nothing.
    viewer.scrollBy(0, place ? place.getBoundingClientRect().top - viewer.getBoundingClientRect().top : 0)
  })
}

const printStyle = `body { font: 11pt/1.4 sans-serif; user-select: none; pointer-events: none }
  img { max-width: 100% } table { border-collapse: collapse } td, th { padding: 4px 8px; border: 1px solid #999; text-align: left }
  #btnPrintHtml, .container_mercedes { display: none }`

function printDocument(viewer: HTMLElement): void {
  const sheet = window.open('', '_blank', `width=${viewer.offsetWidth},height=${viewer.offsetHeight}`)
  // The browser gives null when it blocks the window.
  if (!sheet) return zavInstance.showExceptions(message('vehicleRepair.lbl.repairManuals.windowBlocked'))
  const { head, body } = sheet.document
  setMarkup(head, markup`<title>${message('vehicleRepair.lbl.repairManuals')}</title><style>${printStyle}</style>`)
  // A copy is moved, so the viewer keeps its own nodes and their listeners.
  body.append(...viewer.cloneNode(true).childNodes)
  // The pictures would be missing on paper.
  void Promise.allSettled([...sheet.document.images].map((image) => image.decode())).then(() => sheet.print())
}

/** `follow` gets the target of a link to another manual, as it is written. */
export function showHtmlDocument(viewer: HTMLElement, html: string, follow: (reference: string) => void): void {
  setMarkup(viewer, cleanMarkup(html))
  for (const link of viewer.querySelectorAll('a[href], area[href]')) treatLink(viewer, link, follow)
  const print = createElement(
    markup`<button type="button" id="btnPrintHtml" class="btnPrint btn32">${message('common.btn.print')}</button>`,
  )
  print.addEventListener('click', () => printDocument(viewer))
  viewer.append(print)
  // The viewer is reused and could still stand where the last manual was left.
  viewer.scrollTo(0, 0)
}

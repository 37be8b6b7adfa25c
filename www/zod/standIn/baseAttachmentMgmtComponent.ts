/** Stand-in for the attachment management that another system has: it shows the attachments that are pictures. */
import { action } from '../global/actions.ts'
import { markup, setMarkup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import type { RequestData } from '../global/requests.ts'
import { chapterBody } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import type { AttachedPicture } from '../mervalo/printAndSendPage/records.ts'
import './attachmentPanel.css'

/**
 * `announceAttachments` sends this event to the panel, and `showPnlAttachments` listens for it
 * there.
 */
const changed = 'attachmentsChanged'

/** Tells the panel that the contract has other attachments now. */
export const announceAttachments = (): void =>
  void document.getElementById('pnlAttachmentMgmt')?.dispatchEvent(new Event(changed))

const card = ({ id, description, link, thumbnail }: AttachedPicture): Markup =>
  markup`<li data-id="${id}"><a href="${link}" target="_blank" rel="noopener"><img src="${thumbnail}" alt="" loading="lazy">${description}</a>${
    !pageData().isReadOnly &&
    markup`<button type="button" class="webButton"${action('attachments.editPicture', id, description, link)}>${message('imageeditor.btn.edit')}</button>`
  }</li>`

const list = (pictures: AttachedPicture[]): Markup => markup`<ul class="attachedPictures">${pictures.map(card)}</ul>`

/**
 * Fills the panel `pnlAttachmentMgmt` with pictures from the server and loads them again whenever
 * `announceAttachments` is called. A subclass supplies the component that answers and the data
 * that it needs.
 */
export abstract class BaseAttachmentMgmtComponentClass {
  /**
   * The number of the latest request; replies to earlier ones are dropped.
   */
  #requests = 0

  abstract getComponentName(): string
  /** Goes into every request. */
  abstract getSpecificAjaxData(): RequestData

  /**
   * The parameters are kept for every later reload. Each call adds a listener of its own. The
   * panel stays hidden until the first reply has shown whether there is anything to see.
   */
  showPnlAttachments(parameters: RequestData): void {
    const load = () => void this.#load(parameters)
    const chapter = document.getElementById('pnlAttachmentMgmt')!
    chapter.hidden = true
    chapter.addEventListener(changed, load)
    load()
  }

  async #load(parameters: RequestData): Promise<void> {
    const chapter = document.getElementById('pnlAttachmentMgmt')!
    const body = chapterBody('pnlAttachmentMgmt')!
    const own = (this.#requests += 1)
    // Later entries win: the parameters override the specific data, and both can override the
    // component's name. The action is added last and can't be overridden.
    const request = { componentName: this.getComponentName(), ...this.getSpecificAjaxData(), ...parameters }
    const pictures = await zavInstance
      .ajaxCall<AttachedPicture[]>({ ...request, action: 'getPictures' }, { dataType: 'json', global: false })
      // The page has told why.
      .catch(() => null)
    if (own !== this.#requests) return
    // An empty list hides the panel. After a failure `pictures` is null, the comparison is false,
    // and the panel appears with the retry button.
    chapter.hidden = pictures?.length === 0
    if (pictures) return setMarkup(body, list(pictures))
    setMarkup(body, markup`<button type="button" class="webButton">${message('mervalo.btn.retry')}</button>`)
    // The retry takes the way of the event, so it loads with the same parameters as before.
    body.querySelector('button')!.addEventListener('click', announceAttachments)
  }
}

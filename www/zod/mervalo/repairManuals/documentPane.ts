/*
 * Fetches manuals and shows one at a time, in a frame for PDF, a block for HTML or a picture. A
 * tree choice, a breadcrumb and a link inside a document all end in `show`, which drops outdated
 * replies, displays the file and then fills its breadcrumb. The server resolves a link together
 * with the manual it was found in, so the current file is remembered for the PDF frame, which
 * hands over bare addresses.
 */
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { isWebAddress } from '../../global/webAddress.ts'
import { message } from '../../global/zavInstance.ts'
import { createBreadcrumb, fillBreadcrumb, type CrumbStyle } from './breadcrumbs.ts'
import { contentOf, isDocument } from './documentData.ts'
import { showHtmlDocument } from './htmlDocument.ts'
import { urlToken } from './linkFormula.ts'
import { PdfFrame } from './pdfFrame.ts'
import type { ManualDocument } from './records.ts'
import { ask } from './requests.ts'

type Fetch = Promise<Partial<ManualDocument> | null>

export const getManual = (identifier: string): Fetch => ask('getManual', { identifier })

export const getManualAsReference = (srcIdentifier: string, refIdentifier: string): Fetch =>
  ask('getManualAsReference', { src_identifier: srcIdentifier, ref_identifier: refIdentifier })

/** An identifier begins with the key of the maker; the PDF documents of this one have a breadcrumb. */
const makerWithCrumbs = '720'

/** Shows one manual in the viewer for its kind, and follows its links. */
export class DocumentPane {
  readonly element = createElement(markup`
    <div id="repairManualsDocViewer">
      <div id="repairManualsViewerHTML" class="repairManViewer" tabindex="0" hidden></div>
      <div id="repairManualsViewerImage" class="repairManViewer" hidden><img alt="${message('vehicleRepair.lbl.repairManuals')}"></div>
      <p class="rmHint">${message('vehicleRepair.lbl.repairManuals.choose')}</p>
    </div>`)
  readonly #html = this.element.querySelector<HTMLElement>('#repairManualsViewerHTML')!
  readonly #image = this.element.querySelector<HTMLElement>('#repairManualsViewerImage')!
  readonly #pdf = new PdfFrame((address) => this.#loadRepairManualLink(address))
  #currentFile: ManualDocument | null = null
  /**
   * Serves as a token: the promise itself is compared, so a reply counts only while its own fetch
   * is the newest.
   */
  #newestFetch: Fetch | undefined

  constructor() {
    this.element.prepend(this.#pdf.element)
  }

  clear(): void {
    this.#hideViewers()
    this.#currentFile = null
    this.#newestFetch = undefined
  }

  /** Shows what is being fetched, unless another manual is asked for meanwhile. Gives whether it is on show. */
  async show(fetch: Fetch, style: CrumbStyle | null, onNoDocument = () => this.#hideViewers()): Promise<boolean> {
    // Must be set before the wait. If A is asked for and then B, the late reply of A finds B here
    // and is dropped.
    this.#newestFetch = fetch
    const reply = await fetch
    if (reply === null || fetch !== this.#newestFetch) return false
    // An empty answer arrives as an empty record and ends here, unlike null, which leaves the pane
    // as it was.
    if (!isDocument(reply)) {
      onNoDocument()
      return false
    }
    if (!this.#displayFile(reply)) return false
    // The breadcrumb is created while the file is displayed, so it can be filled only afterwards.
    if (style)
      fillBreadcrumb(this.element, style, reply.previousReferences ?? {}, (...link) => this.#follow(...link, style))
    return true
  }

  #follow(source: string, reference: string, style: CrumbStyle, onNoDocument?: () => void): void {
    this.show(getManualAsReference(source, reference), style, onNoDocument).catch(reportFailure)
  }

  #hideViewers(): void {
    for (const viewer of [this.#pdf.element, this.#html, this.#image]) viewer.hidden = true
    // This breadcrumb stands in the pane itself and would pile up above the next PDF. The other
    // style lies inside the HTML viewer and is hidden with it.
    this.element.querySelector(':scope > .container_renault')?.remove()
  }

  #displayFile(file: ManualDocument): boolean {
    this.#hideViewers()
    const content = contentOf(file)
    // The viewers are already hidden, so data of an unknown kind leaves none of them on show, and
    // the current file stays the earlier one.
    if (!content) return false
    this.#currentFile = file
    this.#showFile(content, file)
    // Not awaited: the manual stays on show even if this notice fails.
    ask('documentContentReceived').catch(reportFailure)
    return true
  }

  #showFile(content: string | Blob, { contentType, identifier }: ManualDocument): void {
    if (contentType === 'PDF') {
      this.#pdf.element.hidden = false
      this.#pdf.show(content)
      if (identifier?.startsWith(makerWithCrumbs)) this.element.prepend(createBreadcrumb('renault'))
    } else if (contentType === 'IMAGE') {
      this.#image.hidden = false
      // The cast holds because only a PDF is decoded to a Blob.
      this.#image.querySelector('img')!.src = content as string
    } else if (contentType === 'HTML') {
      this.#html.hidden = false
      showHtmlDocument(this.#html, content as string, (reference) => this.#follow(identifier, reference, 'mercedes'))
      // Has to follow the call above, which replaces the viewer's content.
      this.#html.prepend(createBreadcrumb('mercedes'))
    }
  }

  #loadRepairManualLink(address: string): void {
    const tellFailure = () => zavInstance.showExceptions(message('vehicleRepair.lbl.repairManuals.link.error'))
    // Tested before the web addresses, so that a link to another manual goes to the server and not
    // to a new window. On an empty answer the open manual stays and the user gets a message.
    if (address.includes(urlToken)) {
      if (this.#currentFile) this.#follow(this.#currentFile.identifier, address, 'renault', tellFailure)
    } else if (isWebAddress(address)) window.open(address, '_blank', 'noopener,noreferrer')
    else tellFailure()
  }
}

import { createElement, markup } from '../../global/markup.ts'
import { fileAddress } from '../../global/staticRoots.ts'
import { originOf } from '../../global/webAddress.ts'
import { message } from '../../global/zavInstance.ts'
import { urlToken } from './linkFormula.ts'
import type { PdfOrder } from './records.ts'

/** Holds the page that shows a PDF. That page is large, and loads with the first PDF. */
export class PdfFrame {
  readonly element = createElement<HTMLIFrameElement>(
    markup`<iframe id="repairManualsViewerPDF" class="repairManViewer" title="${message('vehicleRepair.lbl.repairManuals')}" hidden></iframe>`,
  )
  #order: PdfOrder | undefined

  constructor(onLink: (address: string) => void) {
    // A frame loads again whenever it is moved in the page.
    this.element.addEventListener('load', () => this.#post())
    addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
      if (source && source === this.element.contentWindow && typeof data === 'string') onLink(data)
    })
  }

  show(file: PdfOrder['file']): void {
    this.#order = { file, urlToken }
    if (this.element.src) this.#post()
    else this.element.src = fileAddress(`../pdfViewer.html?lang=${zavInstance.langID ?? 'en'}`)
  }

  #post(): void {
    if (this.#order) this.element.contentWindow?.postMessage(this.#order, originOf(this.element.src))
  }
}

/** Shows the PDF that the page around it sends, and tells that page of each link that leads out of the document. */
import {
  getDocument,
  GlobalWorkerOptions,
  PasswordException,
  type PDFDocumentLoadingTask,
} from 'pdfjs-dist/legacy/build/pdf.mjs'
// It finds the library by a global name, so it must come second.
import { EventBus, PDFLinkService, PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs'
import 'pdfjs-dist/legacy/web/pdf_viewer.css'
import texts from '../lang/texts/pdfViewer.ts'
import type { PdfOrder } from '../mervalo/repairManuals/records.ts'
import './pdfViewer.css'

GlobalWorkerOptions.workerSrc = new URL('pdfjs-dist/legacy/build/pdf.worker.min.mjs', import.meta.url).href

const isGerman = new URLSearchParams(location.search).get('lang') === 'de'
const container = document.querySelector<HTMLDivElement>('#sheets')!
const eventBus = new EventBus()
const linkService = new PDFLinkService({ eventBus })
const viewer = new PDFViewer({ container, eventBus, linkService })
linkService.setViewer(viewer)

function fitWidth(): void {
  if (viewer.pagesCount > 0 && container.clientWidth > 0) viewer.currentScaleValue = 'page-width'
}
eventBus.on('pagesinit', fitWidth)
addEventListener('resize', fitWidth)

/** Without a key the sheets are shown; otherwise those of the document before must not be. */
function tell(key?: keyof typeof texts): void {
  document.querySelector('#state')!.textContent = key ? texts[key][isGerman ? 1 : 0] : ''
  container.style.visibility = key ? 'hidden' : ''
}

/** Fetched only when a document needs them: decoders of scans, and tables of Asian characters. */
const helpers = {
  wasmUrl: new URL('pdfViewer/wasm/', document.baseURI).href,
  cMapUrl: new URL('pdfViewer/cmaps/', document.baseURI).href,
}

let shown: PDFDocumentLoadingTask | undefined
let newest: PdfOrder | undefined

async function show(order: PdfOrder): Promise<void> {
  newest = order
  tell('vehicleRepair.lbl.pdfViewer.loading')
  const { file } = order
  const source = typeof file === 'string' ? { url: file } : { data: await file.arrayBuffer() }
  const loading = getDocument({ ...source, ...helpers })
  let reason: keyof typeof texts = 'vehicleRepair.lbl.pdfViewer.failed'
  const pdf = await loading.promise.catch((error: unknown) => {
    if (error instanceof PasswordException) reason = 'vehicleRepair.lbl.pdfViewer.locked'
    else console.error(error)
  })
  if (order !== newest || !pdf) {
    if (order === newest) tell(reason)
    return loading.destroy()
  }
  const before = shown
  shown = loading
  tell()
  viewer.setDocument(pdf)
  linkService.setDocument(pdf)
  await before?.destroy()
}

// Any site can hold this page, and none may have it read with the user's cookies.
addEventListener('message', ({ source, origin, data }: MessageEvent<PdfOrder | null>) => {
  if (source !== parent || origin !== location.origin || !data?.file) return
  show(data).catch((error: unknown) => {
    console.error(error)
    tell('vehicleRepair.lbl.pdfViewer.failed')
  })
})

container.addEventListener('click', (event) => {
  const address = (event.target as Element).closest('a')?.getAttribute('href')
  if (!address || address.startsWith('#')) return
  event.preventDefault()
  parent.postMessage(address, location.origin)
})

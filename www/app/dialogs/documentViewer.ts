import { Browser } from '@capacitor/browser'
import { Capacitor } from '@capacitor/core'
import type { ReportFailure } from '../shell/reportFailure.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { MessageService } from './messageService.ts'

interface BrowserOptions {
  /** Colour of the bar above the page; the app's own unless said otherwise. */
  barColor?: string
}

/** An opened page or document. */
interface OpenedPage {
  close(): void
}

const windowOptions = [
  'closebuttoncaption=Close',
  'toolbar=yes',
  'location=yes',
  'presentationstyle=pagesheet',
  'suppressesIncrementalRendering=true',
  'enableViewportScale=yes',
  'hidden=no',
  'clearcache=yes',
  'clearsessioncache=yes',
  'keyboardDisplayRequiresUserAction=no',
].join(',')

const withExtension = (link: string, extension: string): string => {
  const ending = extension.startsWith('.') ? extension : `.${extension}`
  return !extension || link.endsWith(ending) ? link : link + ending
}

/** Only pages and files are opened; a link could also be a script. */
function addressOf(link: string, base: string): URL | undefined {
  const address = URL.canParse(link, base) ? new URL(link, base) : undefined
  return address && ['http:', 'https:', 'blob:'].includes(address.protocol) ? address : undefined
}

/** Shows documents and web pages outside the app: in the device's browser view, or in a window of their own. */
export class DocumentViewer {
  readonly #server: ServerRequests
  readonly #messageService: MessageService
  readonly #reportFailure: ReportFailure

  constructor(server: ServerRequests, messageService: MessageService, reportFailure: ReportFailure) {
    this.#server = server
    this.#messageService = messageService
    this.#reportFailure = reportFailure
  }

  /** Opens a document. Those of the claims server get the user's token; no other host ever sees it. */
  openFileByUrl(
    link: string | null | undefined,
    fileType?: string,
    target?: string,
    extensionToAdd = '',
    options?: BrowserOptions,
  ): OpenedPage | false {
    const address = link
      ? addressOf(withExtension(link, extensionToAdd), this.#server.resolve('[ws_domain]'))
      : undefined
    if (!address) return false
    if (fileType) address.searchParams.set('type', fileType)
    return this.openInAppBrowser(this.#server.withToken(address.href), undefined, target, options)
  }

  /** Opens a page; `callback` runs when the user has closed the device's browser view. */
  openInAppBrowser(
    link: string | null | undefined,
    callback?: () => void,
    target = '_blank',
    options: BrowserOptions = {},
  ): OpenedPage | false {
    const address = link ? addressOf(link, document.baseURI) : undefined
    if (!address) return false
    if (Capacitor.isNativePlatform()) return openView(address.href, callback, options, this.#reportFailure)
    const page = window.open(address.href, target, windowOptions)
    // With its opener the page could send the app's tab elsewhere. "noopener" would hide whether the window was held back.
    if (page) page.opener = null
    else this.#offerLink(address.href)
    return page ?? false
  }

  /** Browsers keep windows from opening that the user didn't just ask for by a tap. A tap on the link does it. */
  #offerLink(url: string): void {
    const link = { url, title: 'dialogs.blockedWindow.Link' }
    void this.#messageService.errorWithLinks('dialogs.blockedWindow.Title', 'dialogs.blockedWindow.Text', [link])
  }
}

function openView(
  url: string,
  callback: (() => void) | undefined,
  options: BrowserOptions,
  report: ReportFailure,
): OpenedPage {
  const appBar = getComputedStyle(document.documentElement).getPropertyValue('--ion-toolbar-background').trim()
  const open = async () => {
    const listener = await Browser.addListener('browserFinished', () => {
      void listener.remove()
      callback?.()
    })
    await Browser.open({ url, toolbarColor: options.barColor ?? appBar })
  }
  open().catch(report)
  return { close: () => void Browser.close().catch(report) }
}

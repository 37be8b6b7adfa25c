/** The page loader for web sites: it also takes a token, and hears when the user is signed out in the frame. */
import { LoginInformation } from '../../vendor/quenta/logins.ts'
import { Quenta } from '../../vendor/quenta/quenta.ts'

export class ZavTokenInformation extends LoginInformation {
  constructor(token: string) {
    super({ 'ZAV-AuthorizationToken': token })
  }
}

export class ExternalQuenta extends Quenta {
  onLogout: ((message: string) => void) | undefined
  #announcing: ReturnType<typeof setInterval> | undefined

  protected override variantParameters(): [string, string][] {
    return this.productVariant ? [...super.variantParameters(), ['ZAV-ProductVariant', this.productVariant]] : []
  }

  protected override prepareFrame(frame: HTMLIFrameElement, signal: AbortSignal): void {
    frame.allowFullscreen = true
    if (!this.onLogout) return
    // Again and again, since each page that the frame moves on to has to learn it.
    const announce = () => frame.contentWindow?.postMessage(`setLogout;${location.origin}`, new URL(this.host).origin)
    this.#announcing = setInterval(announce, 10_000)
    signal.addEventListener('abort', () => clearInterval(this.#announcing))
  }

  protected override receive(event: MessageEvent): void {
    if (event.data !== 'logout' || event.origin !== new URL(this.host).origin) return super.receive(event)
    clearInterval(this.#announcing)
    this.onLogout?.('logout')
  }
}

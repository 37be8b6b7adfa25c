/*
 * Turns a document's address into a file name and a URL once, on construction, so the getters only
 * hand out stored values.
 */
import type { SalvageService } from '../salvageService.ts'

export class SalvageMarketDocument {
  /** The market's short key and the kind of document: "ct_send_protocol". */
  readonly id: string
  readonly fileName: string
  readonly url: string

  constructor(service: Pick<SalvageService, 'getDocumentUrl'>, id: string, address: string) {
    this.id = id
    // Without a slash `lastIndexOf` gives -1, so the slice starts at 0 and keeps the whole
    // address; `a/b/x.pdf` gives `x.pdf`.
    this.fileName = address.slice(address.lastIndexOf('/') + 1)
    this.url = service.getDocumentUrl(address)
  }

  getId(): string {
    return this.id
  }

  getFileName(): string {
    return this.fileName
  }

  getURL(): string {
    return this.url
  }
}

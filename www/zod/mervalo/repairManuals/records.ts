import type { Dvn, Maybe } from '../../zaziduvarureriv/model/records.ts'

export interface ManualSearch {
  constructionGroupId?: Maybe<number>
  dvns?: Maybe<Dvn[]>
  /** The description of a part. */
  keyword?: Maybe<string>
  /** Equipment codes. */
  avs?: Maybe<(string | number)[]>
  /** The maker's codes from the VIN query. */
  manufacturerCodes?: Maybe<string[]>
  /** Makes no difference: every opening searches. */
  shouldSearch?: boolean
}

export interface RepairManualOptions {
  search: ManualSearch
  /** In the middle of the window without it. */
  dialogPosition: 'center' | 'top' | 'rightTop' | null
  /** Makes no difference: the viewer stands in its element or in a dialog. */
  viewerContainer?: null
  showPreviewPanel: boolean
  inDialog: boolean
}

export type ManualFilter = 'all' | 'allVin' | 'constructionGroup' | 'dvns'

export interface ManualNode {
  text: string
  type: 'FOLDER' | 'FILE'
  children?: ManualNode[] | null
  /** Of a file. */
  identifier?: string
}

export interface SearchReply {
  /** The root node as a JSON text, or "null". */
  fileTree?: string | null
  /** Each holds words of one meaning, joined by "#". */
  listOfSearchTerms?: string[] | null
  /** The identifier of a document to show at once. */
  initialPage?: string | null
}

/** The documents through which the user has come, by their keys, the latest first. */
export type References = Record<string, [source: string, title: string]>

export interface ManualDocument {
  data: string
  dataType: 'URL' | 'BASE64' | 'TEXT'
  contentType: 'PDF' | 'IMAGE' | 'HTML'
  identifier: string
  previousReferences?: References | null
}

export interface Disclaimer {
  show: boolean
  /** Markup. */
  content: string
  title: string
}

/** What the PDF page is told to show. */
export interface PdfOrder {
  file: string | Blob
  urlToken: string
}

/** What the dialog needs to open a page. */
export interface ZavModalData {
  /** `host` is the address of the server with the path of its application. */
  quenta: { host: string; firstPage: string; lastPage: string }
  /** The page starts with these. */
  params: object
  credentials: { customerSignature: string; customerNumber: string; customerLogin: string }
}

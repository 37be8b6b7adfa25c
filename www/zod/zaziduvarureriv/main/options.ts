/** How the host starts the part selection; without options it stands on a web page. */
export interface StartOptions {
  /** Inside the app. */
  mobile?: boolean
  /** "CH" and "QM3" differ from the standard. */
  customVariant?: string
  /** Switches touch handling off in the app. */
  customForCH?: boolean
}

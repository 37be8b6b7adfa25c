export type BrowserStyle = 'default' | 'new' | 'iOS' | 'Android'

/** The environment. The browser detection of the start writes it, everybody else only reads. */
export interface BrowserData {
  touch: boolean
  /** "default" only until the start has run. */
  style: BrowserStyle
  /** A device with little memory: graphics are dropped early, and the server is asked for less. */
  crappyRam: boolean
  supportsSvgFilter: boolean
  /** The part selection runs inside the app. */
  mobileMode: boolean
  /** Sizes in pixels. */
  buttonSize: number
  inputRowHeight: number
  tableRowHeight: number
  buttonStyle: string | null
  /** Height or width of the screen below 600 pixels; known from the start on. */
  smallScreen?: boolean
}

export const browserData: BrowserData = {
  touch: false,
  style: 'default',
  crappyRam: false,
  supportsSvgFilter: true,
  mobileMode: false,
  buttonSize: 32,
  inputRowHeight: 25,
  tableRowHeight: 25,
  buttonStyle: null,
}

/** Buttons and dialogs have a look of their own; only before the start has run are they shown as they are. */
export const hasDeviceStyle = (): boolean => Boolean(browserData.style) && browserData.style !== 'default'

/** A web page in a window as narrow as an upright phone, where nothing has room beside the drawing. */
export const isNarrowWebPage = (): boolean => !browserData.mobileMode && globalThis.innerWidth < 600

/** The same for a phone in any position: lying on its side it has no room over the drawing either. */
export const isPhonesWebPage = (): boolean =>
  isNarrowWebPage() || (!browserData.mobileMode && globalThis.innerHeight < 500)

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.browserData': BrowserData
  }
}

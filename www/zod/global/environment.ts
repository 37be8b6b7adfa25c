import { browserFacts, type BrowserFacts } from './browserFacts.ts'

/** What a page knows of the browser and the window that it runs in. */
export interface PageEnvironment {
  /** Filled when the page starts. */
  browser?: BrowserFacts
  /** Absent until it is first asked for. */
  hasTouchSupport?: boolean
  setBrowser(): void
  checkTouchSupport(): boolean
  /** The pixels that header and footer leave to the page's body. */
  getClientHeight(): number
}

const gap = 5

function allowance(selector: string): number {
  const element = document.querySelector<HTMLElement>(selector)
  if (!element) return 0
  const { marginTop, marginBottom } = getComputedStyle(element)
  return element.offsetHeight + Number.parseFloat(marginTop) + Number.parseFloat(marginBottom) + gap
}

export const environment: PageEnvironment = {
  setBrowser() {
    this.browser = browserFacts(globalThis.navigator?.userAgent ?? '')
  },

  checkTouchSupport: () =>
    (zavInstance.hasTouchSupport ??= ['touchstart', 'touchmove', 'touchend'].every(
      (name) => `on${name}` in document.createElement('div'),
    )),

  getClientHeight: () => innerHeight - allowance('#pnlFixedHeader, #header') - allowance('#pnlFixedFooter, #footer'),
}

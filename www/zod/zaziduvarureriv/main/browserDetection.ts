/*
 * Works out what kind of device and browser the page runs in and writes the answers into the
 * shared browserData object. The user agent and the touch properties give the defaults, and two
 * cookies can override the style and the touch handling.
 */
import { browserData, type BrowserStyle } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import type { StartOptions } from './options.ts'

const isPhoneStyle = (style: string): style is BrowserStyle => style === 'iOS' || style === 'Android'

/** The user may have chosen another style than that of the device. */
function chosenStyle(style: BrowserStyle): BrowserStyle {
  const chosen = layoutData.readCookie('zidAdStyle')
  if (chosen === null) return style
  if (isPhoneStyle(chosen)) return chosen
  // Any stored value other than the two phone styles is rewritten, so the cookie and the style in
  // use agree from then on.
  layoutData.createCookie('zidAdStyle', 'new')
  return 'new'
}

export function initBrowserData(options: StartOptions = {}): void {
  const { userAgent, maxTouchPoints } = navigator
  const isApple = /iPad|iPhone/.test(userAgent)
  const isAndroid = userAgent.includes('Android')
  const chosenTouch = layoutData.readCookie('zidAdStyleTouch')
  const mobileMode = options.mobile === true
  // Once the cookie exists the device is no longer asked: "true" switches touch on, every other
  // text switches it off.
  const hasTouch = chosenTouch === null ? 'ontouchstart' in window || maxTouchPoints > 0 : chosenTouch === 'true'
  Object.assign(browserData, {
    smallScreen: Math.min(screen.width, screen.height) < 600,
    touch: mobileMode ? !options.customForCH : hasTouch,
    crappyRam: isApple,
    supportsSvgFilter: userAgent.includes('Chrome') && !isApple && !isAndroid && !mobileMode,
    style: chosenStyle(isAndroid ? 'Android' : isApple ? 'iOS' : 'new'),
    mobileMode,
  } satisfies Partial<typeof browserData>)
}

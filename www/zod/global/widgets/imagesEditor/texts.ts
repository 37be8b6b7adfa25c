/** The editor's texts come from its host, and may come late. */
import { markup, type Markup } from '../../markup.ts'
import type { Translate } from './records.ts'

/** Attributes that name the key of an element's text, or of its tooltip. `plain` stands for it when the host translates nothing. */
export const textKey = (key: string, plain?: string): Markup =>
  markup` data-text="${key}"${plain && markup` data-plain="${plain}"`}`
export const tooltipKey = (key: string): Markup => markup` data-tooltip="${key}"`

export function showText(translate: Translate | undefined, key: string, show: (text: string) => void): void {
  const fullKey = `imageeditor.${key}`
  show(translate ? '...' : fullKey)
  translate?.(fullKey).then(show, console.error)
}

export function fillTexts(region: ParentNode, translate: Translate | undefined): void {
  for (const element of region.querySelectorAll<HTMLElement>('[data-text], [data-tooltip]')) {
    const { text, tooltip, plain } = element.dataset
    if (tooltip) showText(translate, tooltip, (title) => Object.assign(element, { title, ariaLabel: title }))
    else if (plain && !translate) element.textContent = plain
    else showText(translate, text!, (shown) => (element.textContent = shown))
  }
}

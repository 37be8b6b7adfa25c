import DOMPurify from 'dompurify'
import { outsideMarkup } from '../../shared/outsideMarkup.ts'
import { trustedMarkup, type Markup } from './markup.ts'

/** Another site must not take the place of the page: who sees a sign-in form there takes it for the page's. */
function openOutside(links: NodeListOf<HTMLAnchorElement | HTMLAreaElement>): void {
  for (const link of links) {
    if (!link.protocol.startsWith('http') || link.getAttribute('href')!.startsWith('#')) continue
    link.target = '_blank'
    link.rel = 'noopener noreferrer'
  }
}

/**
 * Markup from outside. Its layout stays; whatever could run, start an action of the page, restyle it or ask for input goes, and
 * links open a window of their own. `withFields` is for the page's own server, which sends fields and, unless `withActions` is off,
 * their actions. `isShown` is off for markup that is stored.
 */
export function cleanMarkup(html: string, { withFields = false, withActions = true, isShown = true } = {}): Markup {
  const rules = {
    ...outsideMarkup,
    ...(withFields && { FORBID_TAGS: ['style'] }),
    ADD_ATTR: ['printproduct', 'defval'],
    ALLOW_DATA_ATTR: withFields && withActions,
  }
  if (withFields || !isShown) return trustedMarkup(DOMPurify.sanitize(html, rules))
  const body = DOMPurify.sanitize(html, { ...rules, RETURN_DOM: true })!
  openOutside(body.querySelectorAll<HTMLAnchorElement | HTMLAreaElement>('a[href], area[href]'))
  return trustedMarkup(body.innerHTML)
}

import DOMPurify from 'dompurify'
import { trustedMarkup, type Markup } from './markup.ts'

const fields = ['form', 'input', 'button', 'select', 'textarea']

/**
 * Markup from outside. Its layout stays; whatever could run, start an action of the page, restyle it or ask for input goes.
 * `withFields` is for the page's own server, which sends fields and, unless `withActions` is off, their actions.
 */
export const cleanMarkup = (html: string, { withFields = false, withActions = true } = {}): Markup =>
  trustedMarkup(
    DOMPurify.sanitize(html, {
      USE_PROFILES: { html: true },
      FORBID_TAGS: ['style', ...(withFields ? [] : fields)],
      ADD_ATTR: ['printproduct', 'defval'],
      ALLOW_DATA_ATTR: withFields && withActions,
    }),
  )

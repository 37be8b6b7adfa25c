import type { Texts } from '../texts.ts'

/** A table of its own, as the script carries it along for a page that has no texts yet. */
export default {
  'common.message.failed': [
    'That did not work. Please try again.',
    'Das hat nicht funktioniert. Bitte versuchen Sie es noch einmal.',
  ],
} as const satisfies Texts

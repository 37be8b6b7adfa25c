import type { Texts } from '../texts.ts'

/** Dialogs, message boxes, tables and scroll buttons. */
export default {
  'common.btn.ok': ['OK', 'OK'],
  'common.btn.abort': ['Cancel', 'Abbrechen'],
} as const satisfies Texts

/*
 * Wordings, English before German, for offering a finished document or saying there is nothing to
 * print yet.
 */
import type { Texts } from '../texts.ts'

export default {
  'printSrv.lbl.ready': ['The document is ready.', 'Das Dokument ist fertig.'],
  'printSrv.btn.open': ['Open it in a new window', 'In neuem Fenster öffnen'],
  'printSrv.lbl.nothingToPrint': ['There is nothing to print yet.', 'Es gibt noch nichts zu drucken.'],
} as const satisfies Texts

/*
 * Gives the short English and German texts for empty choices and lists, waiting, closing, and the
 * colon behind a label.
 */
import type { Texts } from '../texts.ts'

export default {
  'common.lbl.pleaseSelect': ['Please select', 'Bitte auswählen'],
  'common.lbl.noValue': ['No value', 'Kein Wert'],
  'common.lbl.pleaseWait': ['Please wait ...', 'Bitte warten …'],
  'common.lbl.emptyrecords': ['No entries', 'Keine Einträge'],
  /** Between a label and its value. */
  'common.lbl.colon': [':', ':'],
  'common.btn.close': ['Close', 'Schließen'],
} as const satisfies Texts

/*
 * Wordings, English before German, for a page that stands in for another site with the program
 * opened inside it: its title, the messages from the pages, and how the work ended.
 */
import type { Texts } from '../texts.ts'

/**
 * Here as const makes each pair a readonly tuple of literals, and satisfies checks it without
 * widening.
 */
export default {
  'common.btn.goEnd': ['Finish', 'Fertig'],
  'mervalo.lbl.contracts.openOutside': ['Open inside another site', 'In fremder Website öffnen'],
  'mervalo.lbl.outside.title': ['Another site', 'Fremde Website'],
  'mervalo.lbl.outside.asZelkora': ['Act as the claims product', 'Als Schadenprodukt auftreten'],
  'mervalo.lbl.outside.messages': ['Messages from the pages', 'Nachrichten der Seiten'],
  'mervalo.lbl.outside.noMessages': ['None so far.', 'Bisher keine.'],
  'mervalo.lbl.outside.finished': [
    'The work is finished, and this site has received the result.',
    'Die Arbeit ist abgeschlossen, und diese Website hat das Ergebnis erhalten.',
  ],
  'mervalo.lbl.outside.signedOut': ['You are signed out.', 'Sie sind abgemeldet.'],
  'mervalo.lbl.outside.again': ['Open again', 'Erneut öffnen'],
} as const satisfies Texts

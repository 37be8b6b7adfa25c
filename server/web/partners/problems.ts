/*
 * Turns a failure in ordering spare parts into an answer with an error text and a dialog title, in
 * the caller's language. Fixed messages come from one table: a caller passes a key to problem,
 * which takes that pair of texts and lets sayIn choose between them. Two further functions build
 * messages that name an order and a partner, choosing the language first and filling the
 * placeholders afterwards. All three return the same shape, and none of them throws or keeps
 * state.
 */
import type { Language } from '../../handler.ts'
import { sayIn, filled } from '../../language.ts'

/**
 * English stands first and German second in each pair, because problem takes them apart by
 * position. The ending "as const satisfies" checks the pairs and still keeps the literal keys,
 * from which Problem is derived; a plain Record annotation would widen Problem to any string.
 */
const problems = {
  noParts: ['The calculation has no parts that could be ordered.', 'Die Kalkulation enthält keine bestellbaren Teile.'],
  noPartner: ['Choose a partner.', 'Wählen Sie einen Partner.'],
  noVin: ['The order needs a valid VIN.', 'Die Bestellung braucht eine gültige FIN.'],
  partsChanged: [
    'The calculation no longer has all of these parts. Nothing was changed.',
    'Die Kalkulation enthält nicht mehr alle diese Teile. Es wurde nichts geändert.',
  ],
  otherStage: [
    'The order is at another stage by now. Open the page again.',
    'Die Bestellung hat inzwischen einen anderen Stand. Öffnen Sie die Seite erneut.',
  ],
  unreadableFile: [
    'The file could not be read. Save it as a workbook (.xlsx) and import it again.',
    'Die Datei ließ sich nicht lesen. Speichern Sie sie als Arbeitsmappe (.xlsx) und importieren Sie sie erneut.',
  ],
  otherFile: ['This file is not the answer to this order.', 'Diese Datei ist nicht die Antwort auf diese Bestellung.'],
  noPrice: [
    'A row or all prices are missing in the file, or a price is no number. Correct it there, and import the file again. Leave a price empty where the part cannot be delivered.',
    'In der Datei fehlt eine Zeile oder jeder Preis, oder ein Preis ist keine Zahl. Berichtigen Sie das dort und importieren Sie die Datei erneut. Lassen Sie den Preis leer, wenn das Teil nicht lieferbar ist.',
  ],
  noAlternative: [
    'A chosen alternative is no longer offered. Nothing was saved.',
    'Eine gewählte Alternative wird nicht mehr angeboten. Es wurde nichts gespeichert.',
  ],
} as const satisfies Record<string, [english: string, german: string]>

export type Problem = keyof typeof problems

const titleIn = (language: Language): string => sayIn(language)('Spare parts', 'Ersatzteile')

/** The dialogs expect these inside an answer with status 200. */
export function problem(name: Problem, language: Language): { error: string; title: string } {
  const [english, german] = problems[name]
  return { error: sayIn(language)(english, german), title: titleIn(language) }
}

/**
 * Both texts must use {0} for the order number and {1} for the partner, since the same arguments
 * fill whichever one was chosen.
 */
export const orderedAlready = (number: string, partner: string, language: Language): ReturnType<typeof problem> => ({
  error: filled(
    sayIn(language)(
      'Order {0} has already gone out to {1}. Nothing was sent a second time.',
      'Die Bestellung {0} ist bereits an {1} gegangen. Es wurde nichts ein zweites Mal gesendet.',
    ),
    number,
    partner,
  ),
  title: titleIn(language),
})

export const orderedMeanwhile = (number: string, partner: string, language: Language): ReturnType<typeof problem> => ({
  error: filled(
    sayIn(language)(
      'Some of these parts have been ordered in the meantime (order {0}, {1}). Nothing was sent. Begin the order anew.',
      'Inzwischen wurden Teile davon bestellt (Bestellung {0}, {1}). Es wurde nichts gesendet. Beginnen Sie die Bestellung neu.',
    ),
    number,
    partner,
  ),
  title: titleIn(language),
})

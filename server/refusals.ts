/*
 * Holds the wording of what the server refuses, in English and German, and picks the one for the
 * reader. Fixed reasons become a Refusal with their HTTP status, while the message about a clash
 * of entries is returned as plain text, for its caller to use. The texts end without a full stop,
 * since the page adds it.
 */
import { filled, sayIn } from './language.ts'
import { Refusal, type Language } from './handler.ts'

/** A page shows the text as it comes, followed by a full stop and the status. */
const refusals = {
  badCredentials: [401, 'E-mail or password is wrong', 'E-Mail-Adresse oder Passwort ist falsch'],
  signedOut: [401, 'You are not signed in', 'Sie sind nicht angemeldet'],
  appOnly: [
    403,
    'This account cannot sign in here. The app tells what it needs',
    'Dieses Konto kann sich hier nicht anmelden. Die App sagt Ihnen, was fehlt',
  ],
  noRight: [403, 'You do not have the right to do this', 'Dafür fehlt Ihnen die Berechtigung'],
  unknownConversation: [
    404,
    'This page is no longer open. Open the contract again',
    'Diese Seite ist nicht mehr geöffnet. Öffnen Sie den Vorgang erneut',
  ],
  unknownContract: [404, 'There is no such contract', 'Diesen Vorgang gibt es nicht'],
  unknownPage: [404, 'There is no such page', 'Diese Seite gibt es nicht'],
  unknownRateSet: [
    404,
    'This rate set no longer exists. Load the page again to see those that there are',
    'Diese Kostensatzvorlage gibt es nicht mehr. Laden Sie die Seite neu, um die vorhandenen zu sehen',
  ],
  unknownItem: [404, 'What was asked for does not exist', 'Das Angeforderte gibt es nicht'],
  noContract: [409, 'Open a contract first', 'Öffnen Sie zuerst einen Vorgang'],
  otherRateSet: [
    409,
    'The contract has another rate set by now. Nothing was saved. Load a set, or open the page again',
    'Der Vorgang hat inzwischen eine andere Kostensatzvorlage. Es wurde nichts gespeichert. Laden Sie eine Vorlage oder öffnen Sie die Seite erneut',
  ],
  tooLarge: [413, 'The file is too large to be uploaded', 'Die Datei ist zum Hochladen zu groß'],
  unreadable: [400, 'The request could not be read', 'Die Anfrage konnte nicht gelesen werden'],
} as const satisfies Record<string, [status: number, english: string, german: string]>

/**
 * The order of status, English and German in the table matters, because the entry is taken apart
 * by position. Only keys of the table are accepted as a reason, so a misspelt one fails the type
 * check.
 */
export function refusal(reason: keyof typeof refusals, language: Language): Refusal {
  const [status, english, german] = refusals[reason]
  return new Refusal(status, sayIn(language)(english, german))
}

/**
 * Counted in characters of the entry, without the quotation marks and the ellipsis.
 */
const longestQuote = 200

/**
 * Makes an entry fit to stand within a sentence. An empty one becomes a dash, as a pair of
 * quotation marks with nothing between them would be hard to read. One of 250 characters is cut to
 * its first 200 and an ellipsis. The caller removes repetitions only after this step, so two
 * choices and "Audi" are listed as: a choice, "Audi".
 */
function quoted(entry: string | null, language: Language): string {
  if (entry === null) return sayIn(language)('a choice', 'eine Auswahl')
  if (entry === '') return '–'
  return `"${entry.length > longestQuote ? `${entry.slice(0, longestQuote)}…` : entry}"`
}

/** Of two who change the same entry, the later is told what the other has entered. The next save replaces it. A choice is null. */
export const changedElsewhere = (entries: (string | null)[], language: Language): string =>
  filled(
    sayIn(language)(
      'What you have changed was changed elsewhere, too, since you opened it: {0}. Nothing was saved. Save again to replace it with your entry',
      'Was Sie geändert haben, wurde inzwischen auch an anderer Stelle geändert: {0}. Es wurde nichts gespeichert. Speichern Sie erneut, um es durch Ihre Eingabe zu ersetzen',
    ),
    [...new Set(entries.map((entry) => quoted(entry, language)))].join(', '),
  )

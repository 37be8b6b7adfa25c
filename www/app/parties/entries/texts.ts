/*
 * Holds the words around a single entry of a party, such as its deletion and its failures.
 * `tellEntryFailure` puts the title keys together from the name of the failed step, so a search
 * for the whole key does not find that use.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Each pair has the English text first and the German one second. The placeholder {name} has to
 * stay in both, or the name is missing in one language.
 */
export default {
  'case.participants.entry.open': ['Open', 'Öffnen'],
  'case.participants.entry.delete': ['Delete {name}', '{name} löschen'],
  'case.participants.entry.unnamed': ['Without a name', 'Ohne Namen'],
  'case.participants.entry.notLoaded': ['The entry could not be loaded.', 'Der Eintrag konnte nicht geladen werden.'],
  'case.participants.entry.notAdded': [
    'This entry has not been added yet. What you have typed will be lost.',
    'Dieser Eintrag ist noch nicht hinzugefügt. Was Sie eingegeben haben, geht verloren.',
  ],
  'case.participants.entry.tryAgain': ['Please try again in a moment.', 'Bitte versuchen Sie es gleich noch einmal.'],
  'case.participants.entry.locked': [
    'You cannot change this case at present. The notice at the top of the page says why.',
    'Sie können diesen Fall zurzeit nicht ändern. Der Hinweis oben auf der Seite nennt den Grund.',
  ],
  'case.participants.errors.addEntry.Title': ['The entry was not added', 'Der Eintrag wurde nicht hinzugefügt'],
  'case.participants.errors.deleteEntry.Title': ['The entry was not deleted', 'Der Eintrag wurde nicht gelöscht'],
  'case.participants.errors.copyEntry.Title': ['The entry was not copied', 'Der Eintrag wurde nicht kopiert'],
} satisfies Texts

/*
 * Holds the wording for listing, adding and deleting contact persons, as a table from message key
 * to a pair with the English text first and the German second.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The satisfies at the end checks the entries against Texts but keeps the exact keys in the type.
 */
export default {
  'case.participants.contactPersons.none': [
    'No contact person yet. Add the people you deal with.',
    'Noch kein Ansprechpartner. Tragen Sie ein, mit wem Sie zu tun haben.',
  ],
  'case.participants.contactPersons.addHere': ['Quick entry', 'Schnell erfassen'],
  'case.participant.ContactPerson.confirm.delete.Title': ['Delete the contact person?', 'Ansprechpartner löschen?'],
  'case.participant.ContactPerson.confirm.delete.Text': [
    'Name, contact details and comment are removed from this party.',
    'Name, Kontaktdaten und Bemerkung werden bei diesem Beteiligten entfernt.',
  ],
  'addressBook.forms.ContactPerson.edit.button.Add': ['Add', 'Hinzufügen'],
  'addressBook.forms.ContactPerson.edit.button.Cancel': ['Cancel', 'Abbrechen'],
  'addressBook.forms.ContactPerson.edit.button.CloseContactPerson': ['Close', 'Schließen'],
} satisfies Texts

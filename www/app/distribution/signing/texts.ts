/*
 * Holds what the app says about signing: labels, buttons, failures, the question before a
 * withdrawal and the progress of a job. Code refers to these texts by their keys, as
 * `openInsignLink` does with `distribution.insign.unsafeLink`, so a key has to be renamed in both
 * places. The wording matters to tests as well: `steps.page.test.ts` finds its buttons by the
 * exact English text, such as “Sign the documents” or “Expired – remove”, dash included.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The English text comes first in a pair and the German second; only the position tells them
 * apart. `satisfies` checks the table against `Texts` and still keeps the exact keys in its type.
 * Some texts make promises that `signing.test.ts` checks: a withdrawn link answers with 404, and
 * pressing “sign” after the link has expired files nothing. Whoever changes that behaviour has to
 * change the sentence in both languages. `SIGNING`, `FINISHED` and `EXPIRED` at the end of
 * progress keys are spelled like the values of `insign_state`.
 */
export default {
  'case.documents.label.signed_documents': ['Signed documents', 'Unterschriebene Dokumente'],
  'case.documents.label.select_documents': ['What is to be signed?', 'Was soll unterschrieben werden?'],
  'case.documents.label.no_insign_documents': [
    'Your company has no templates for signing.',
    'Ihre Firma hat keine Vorlagen zum Unterschreiben.',
  ],
  'case.documents.button.start_insign_sign_now': ['Start signing', 'Unterschrift starten'],
  'case.documents.button.finish_signing': ['Go on to signing', 'Weiter zur Unterschrift'],
  'case.documents.button.sign_documents': ['Sign the documents', 'Dokumente unterschreiben'],
  'case.documents.button.insign_session_expired': ['Expired – remove', 'Abgelaufen – entfernen'],
  'distribution.insign.language': ['Language of the signing page', 'Sprache der Unterschriftsseite'],
  'distribution.insign.add_attachments': ['Add documents', 'Dokumente hinzufügen'],
  'distribution.insign.view_documents': ['Signed documents', 'Unterschriebene Dokumente'],
  'distribution.insign.create': ['New signature', 'Neue Unterschrift'],
  'distribution.insign.noParticipants': [
    'This case has nobody yet who could sign.',
    'In diesem Fall gibt es noch niemanden, der unterschreiben könnte.',
  ],
  'distribution.insign.notLoaded': [
    'The documents for signing could not be loaded.',
    'Die Dokumente zum Unterschreiben konnten nicht geladen werden.',
  ],
  'distribution.insign.signedNotLoaded': [
    'The signed documents could not be loaded.',
    'Die unterschriebenen Dokumente konnten nicht geladen werden.',
  ],
  'distribution.insign.nothingSigned': ['Nothing has been signed yet.', 'Es wurde noch nichts unterschrieben.'],
  'distribution.insign.withdraw.Title': ['Withdraw the request to sign?', 'Unterschrift nicht mehr anfordern?'],
  'distribution.insign.withdraw.Text': [
    'The link to the signing page will stop working, also the one that was sent by e-mail.',
    'Der Link zur Unterschriftsseite gilt dann nicht mehr, auch der per E-Mail gesendete.',
  ],
  'distribution.insign.unsafeLink': [
    'The link to the signing page is not secure and was not opened. Please tell support.',
    'Der Link zur Unterschriftsseite ist nicht sicher und wurde nicht geöffnet. Bitte wenden Sie sich an den Support.',
  ],
  'distribution.insign.progress.INITIAL': [
    'Add the documents under “Attachments”, then start.',
    'Fügen Sie unter „Anhänge“ die Dokumente hinzu und starten Sie dann.',
  ],
  'distribution.insign.progress.WORKING': [
    'The documents are being prepared for signing …',
    'Die Dokumente werden zum Unterschreiben vorbereitet …',
  ],
  'distribution.insign.progress.PREPARED': ['The documents are ready.', 'Die Dokumente sind fertig.'],
  'distribution.insign.progress.NONE': ['No signing is open.', 'Es ist keine Unterschrift offen.'],
  'distribution.insign.progress.SIGNING': ['Waiting for the signature', 'Wartet auf die Unterschrift'],
  'distribution.insign.outdated': [
    'The case was changed since, and the documents still have the old data. Cancel this signature and start a new one.',
    'Der Fall wurde seitdem geändert, in den Dokumenten stehen noch die alten Daten. Brechen Sie diese Unterschrift ab und legen Sie eine neue an.',
  ],
  'distribution.insign.progress.FINISHED': ['Signed', 'Unterschrieben'],
  'distribution.insign.progress.EXPIRED': [
    'The link has expired. Nothing was signed.',
    'Der Link ist abgelaufen. Es wurde nichts unterschrieben.',
  ],
  'distribution.insign.progress.ERROR': [
    'The documents could not be prepared. To try again, start a new signature.',
    'Die Dokumente konnten nicht vorbereitet werden. Für einen neuen Versuch legen Sie eine neue Unterschrift an.',
  ],
} satisfies Texts

/*
 * Holds the English and German wording for the request part of the salvage page, looked up by key.
 * Some keys are never written out where they are used: sending.ts joins its error prefix with a
 * kind and "Title" or "Text", and withdrawing.ts picks between cancellation_ok and
 * cancellation_not_possible. A search for the full key can therefore find nothing although the
 * text is in use. The tests beside it look for some of the English words, such as "Request not
 * sent", so a new wording may need a change there too.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Each pair is English first, then German. A name in braces is filled in by the caller and must be
 * the same in both languages: withdrawing.ts passes provider for the question and salvageMarket
 * for the outcome. The 6 hours in the warning repeat shortestTime in validity.ts as plain text, so
 * a new limit has to be entered here twice as well. The getProtocolData texts appear both when the
 * check throws and when the sending does, so they must fit either case.
 */
export default {
  'salvage.validity.fromNow': ['Or from now', 'Oder ab jetzt'],
  'salvage.validity.inHours': ['{hours} h', '{hours} Std.'],
  'salvage.validity.warning': [
    'Less than 6 hours are left for bids. Few buyers will see the request in time.',
    'Für Gebote bleiben weniger als 6 Stunden. Nur wenige Aufkäufer sehen die Anfrage rechtzeitig.',
  ],
  'salvage.send.prepare': ['Prepare request', 'Anfrage vorbereiten'],
  'salvage.send.hint': [
    'You see the request once more before it is sent.',
    'Vor dem Senden sehen Sie die Anfrage noch einmal.',
  ],
  'salvage.send.chooseMarket': [
    'Choose above a market that has not been asked yet.',
    'Wählen Sie oben eine Börse, die noch nicht angefragt ist.',
  ],
  'salvage.send.askAgain': [
    'To ask an exchange again, cancel its old request first, in its menu under “Requests”.',
    'Um eine Börse neu anzufragen, stornieren Sie zuerst ihre alte Anfrage, in ihrem Menü unter „Anfragen“.',
  ],
  'salvage.send.photos': ['Photos: {count}', 'Fotos: {count}'],
  'salvage.missing': ['The request needs this.', 'Das braucht die Anfrage.'],
  'salvage.unsaved': [
    'The request can be prepared once the marked entries are corrected and saved.',
    'Die Anfrage lässt sich vorbereiten, sobald die markierten Eingaben korrigiert und gespeichert sind.',
  ],
  'salvage.preparation.error': ['Please add what is missing:', 'Bitte ergänzen Sie, was noch fehlt:'],
  'case.edit.salvage.protocol.error.protocolData.Title': ['Request not sent', 'Anfrage nicht gesendet'],
  'case.edit.salvage.protocol.error.protocolData.Text': [
    'The server did not take the request. Please check it and try again.',
    'Der Server hat die Anfrage nicht angenommen. Bitte prüfen Sie sie und versuchen Sie es noch einmal.',
  ],
  'case.edit.salvage.protocol.error.getProtocolData.Title': ['Request not confirmed', 'Anfrage nicht bestätigt'],
  'case.edit.salvage.protocol.error.getProtocolData.Text': [
    'The server has not confirmed the request. Please try again: no market gets it twice.',
    'Der Server hat die Anfrage nicht bestätigt. Bitte versuchen Sie es noch einmal: Keine Börse erhält sie doppelt.',
  ],
  'case.edit.salvage.protocol.error.salvageValidUntil.Title': [
    'The time for bids is over',
    'Die Gebotsfrist ist abgelaufen',
  ],
  'case.edit.salvage.protocol.error.salvageValidUntil.Text': [
    'Choose a new last day for bids, then prepare the request again.',
    'Wählen Sie einen neuen letzten Tag für Gebote und bereiten Sie die Anfrage dann erneut vor.',
  ],

  'case.edit.salvage.modals.cancelConfirm.title': ['Withdraw the request?', 'Anfrage zurückziehen?'],
  'case.edit.salvage.modals.cancelConfirm.text': [
    'No more bids will come from {provider} until you ask again. Those that have come stay.',
    'Von {provider} kommen keine Gebote mehr, bis Sie erneut anfragen. Die eingegangenen bleiben.',
  ],
  'salvage.withdraw.ok': ['Withdraw', 'Zurückziehen'],
  'salvage.withdraw.keep': ['Keep', 'Behalten'],
  'case.edit.salvage.cancellation.cancellation_ok.title': ['Request cancelled', 'Anfrage storniert'],
  'case.edit.salvage.cancellation.cancellation_ok.text': [
    '{salvageMarket} has cancelled the request.',
    '{salvageMarket} hat die Anfrage storniert.',
  ],
  'case.edit.salvage.cancellation.cancellation_not_possible.title': [
    'Request not cancelled',
    'Anfrage nicht storniert',
  ],
  'case.edit.salvage.cancellation.cancellation_not_possible.text': [
    '{salvageMarket} can’t cancel the request now. Please ask the exchange itself.',
    '{salvageMarket} kann die Anfrage jetzt nicht stornieren. Bitte wenden Sie sich an die Börse.',
  ],
} satisfies Texts

import type { Texts } from '../shell/texts.ts'

export default {
  'errors.CaseHasBeenDeletedText': [
    'This case has been deleted. It is taken off the list.',
    'Dieser Fall wurde gelöscht. Er wird aus der Liste genommen.',
  ],
  'errors.LockCaseTitle': ['The case could not be locked', 'Der Fall konnte nicht gesperrt werden'],
  'errors.LockCaseText': [
    'Without the lock you can read the case, but not change it. Try again in a moment.',
    'Ohne die Sperre können Sie den Fall lesen, aber nicht ändern. Versuchen Sie es gleich noch einmal.',
  ],

  'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Title': [
    'This value can no longer be changed',
    'Dieser Wert kann nicht mehr geändert werden',
  ],
  'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Text': [
    'A calculation of this case is based on it. Delete the calculation first, then change the value.',
    'Eine Kalkulation dieses Falls beruht darauf. Löschen Sie zuerst die Kalkulation und ändern Sie dann den Wert.',
  ],
  'case.participants.errors.SaveField.Title': ['The change was not saved', 'Die Änderung wurde nicht gespeichert'],
  'case.participants.errors.CannotModifyParticipantCalculationRelevantField.Text': [
    'A calculation of this case is based on this value of the party. Delete the calculation first, then change the value.',
    'Eine Kalkulation dieses Falls beruht auf diesem Wert des Beteiligten. Löschen Sie zuerst die Kalkulation und ändern Sie dann den Wert.',
  ],

  'case.pushNotifications.Ownership.caseLockTakeOver.Title': [
    'Somebody else is working on this case now',
    'Jemand anderes bearbeitet jetzt diesen Fall',
  ],
  'case.pushNotifications.Ownership.caseLockTakeOver.Text.Part1': ['The case was taken over by', 'Übernommen hat ihn'],
  'case.pushNotifications.Ownership.caseLockTakeOver.Text.Part2': [
    '. You can read it, but no longer change it.',
    '. Sie können den Fall lesen, aber nicht mehr ändern.',
  ],
  'case.forceCaseProcessing.pleaseConfirm': ['Edit the case here?', 'Den Fall hier bearbeiten?'],
  'case.forceCaseProcessing.text1': [
    'The case is kept on a device for work without a connection. If you go on, changes that were made there can no longer be sent.',
    'Der Fall liegt zum Bearbeiten ohne Verbindung auf einem Gerät. Wenn Sie fortfahren, können dort gemachte Änderungen nicht mehr übertragen werden.',
  ],
  'case.forceCaseProcessing.confirm': ['Edit here', 'Hier bearbeiten'],
  'case.forceCaseProcessing.cancel': ['Leave it there', 'Dort lassen'],
  'case.state.locked.Title': ['This case is closed', 'Dieser Fall ist abgeschlossen'],
  'case.state.locked.notAllowed': [
    'Only the user who has the case open and has the right to do so can open it again.',
    'Nur wer den Fall geöffnet hat und das Recht dazu hat, kann ihn wieder öffnen.',
  ],
  'case.state.locked.modal.unlock_dorozodu_order_revoked.title': [
    'Work on the revoked order?',
    'Den zurückgezogenen Auftrag bearbeiten?',
  ],
  'case.state.locked.modal.unlock_dorozodu_order_revoked.text': [
    'The client has revoked the order of this case. Do you want to open the case again all the same?',
    'Der Auftraggeber hat den Auftrag zu diesem Fall zurückgezogen. Möchten Sie den Fall trotzdem wieder öffnen?',
  ],
} satisfies Texts

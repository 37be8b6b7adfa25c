/*
 * Holds the wording for work on a case, as pairs of English and German under flat keys: locks,
 * closing and reopening, entries that are not saved, parties, calculations, dispatches and the
 * choice of addresses. Some texts are complete messages, others are labels whose keys end in a
 * code, such as REVOKED under order_state. Names in braces are places for values to be filled in.
 * Both languages of a pair use the same names, which a changed text has to keep.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * The order within a pair counts: English first, then German. Keys must stay flat, because
 * case.pages has a text of its own and is also the beginning of case.pages.short. The two parts of
 * the caseLockTakeOver text enclose a name, so the second begins with the full stop that ends the
 * first sentence. The same placeholder can mean different things: {name} is a person in
 * case.lock.heldBy, but follows the colon as the reason in case.lock.closedByState. {entries}
 * comes after a blank line, which leaves room for a list.
 */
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

  'case.rateLocked': ['Rate not saved', 'Satz nicht gespeichert'],
  'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Title': [
    'This value can no longer be changed',
    'Dieser Wert kann nicht mehr geändert werden',
  ],
  'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Text': [
    'A calculation of this case is based on it. Delete the calculation first, then change the value.',
    'Eine Kalkulation dieses Falls beruht darauf. Löschen Sie zuerst die Kalkulation und ändern Sie dann den Wert.',
  ],
  'case.participants.errors.SaveField.Title': ['The change was not saved', 'Die Änderung wurde nicht gespeichert'],
  'case.participants.errors.SaveField.Text': [
    'Check your entry and try again.',
    'Prüfen Sie Ihre Eingabe und versuchen Sie es noch einmal.',
  ],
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
  'case.state.close.Title': ['Close the case?', 'Den Fall abschließen?'],
  'case.state.close.Text': [
    'You can no longer change it then. Only somebody with the right to do so can open it again.',
    'Sie können ihn dann nicht mehr ändern. Nur wer das Recht dazu hat, kann ihn wieder öffnen.',
  ],
  'case.state.close.colleague': [
    '{name} is working on it, and could save nothing more.',
    '{name} arbeitet gerade daran und könnte nichts mehr speichern.',
  ],
  'case.state.close.ok': ['Close', 'Abschließen'],
  'case.state.locked.Title': ['This case is closed', 'Dieser Fall ist abgeschlossen'],
  'case.state.locked.notAllowed': [
    'Only the user who has the case open and has the right to do so can open it again.',
    'Wieder öffnen kann ihn nur, wer ihn gerade bearbeitet und das Recht dazu hat.',
  ],
  'case.state.locked.modal.unlock_dorozodu_order_revoked.title': [
    'Work on the revoked order?',
    'Den zurückgezogenen Auftrag bearbeiten?',
  ],
  'case.state.locked.modal.unlock_dorozodu_order_revoked.text': [
    'The client has revoked the order of this case. Do you want to open the case again all the same?',
    'Der Auftraggeber hat den Auftrag zu diesem Fall zurückgezogen. Möchten Sie den Fall trotzdem wieder öffnen?',
  ],
  'case.caseOverview': ['Case overview', 'Fallübersicht'],
  'case.pages.short': ['Pages', 'Seiten'],
  'case.pages': ['Pages of this case', 'Seiten dieses Falls'],
  'case.countsAs': [
    'This calculation counts as: {kind}. If that is wrong, correct it in the case information.',
    'Diese Kalkulation zählt als: {kind}. Wenn das nicht stimmt, ändern Sie es in den Fallinformationen.',
  ],
  'case.caseInformation': ['Case information', 'Fallinformationen'],
  'case.vehicle': ['Vehicle', 'Fahrzeug'],
  'case.overview.participants.BlockTitle': ['Parties', 'Beteiligte'],
  'case.overview.valuations.BlockTitle': ['Valuation', 'Bewertung'],
  'case.overview.calculations.pageTitle': ['Calculation', 'Kalkulation'],
  'case.overview.media.BlockTitle': ['Photos and files', 'Fotos und Dateien'],
  'case.overview.salvage.BlockTitle': ['Salvage value', 'Restwert'],
  'case.overview.results.BlockTitle': ['Results', 'Ergebnisse'],
  'case.overview.documents.BlockTitle': ['Documents', 'Dokumente'],
  'assessment.stateAssessment': ['Condition report', 'Zustandsbericht'],
  'case.participants.EditBodyShop': ['Edit body shop', 'Werkstatt bearbeiten'],
  'case.participants.AddBodyShop': ['Add body shop', 'Werkstatt hinzufügen'],
  'case.participants.EditContactPerson': ['Edit contact person', 'Ansprechpartner bearbeiten'],
  'case.participants.AddContactPerson': ['Add contact person', 'Ansprechpartner hinzufügen'],
  'case.edit.vehicleData.vehicle_ZAV': ['Vehicle', 'Fahrzeug'],
  'case.edit.vehicleData.vehicle_ZAZ_AX_IMPORT': ['Audatex import', 'Audatex-Import'],
  'case.edit.vehicleData.vehicle_ZAZ_AX_QAPTER': ['Audatex Qapter', 'Audatex Qapter'],

  'case.lock.heldBy': [
    '{name} is working on this case. You can read it, but not change it.',
    '{name} bearbeitet diesen Fall. Sie können ihn lesen, aber nicht ändern.',
  ],
  'case.lock.takeOver': ['Take over', 'Übernehmen'],
  'case.lock.offline': [
    '{name} has taken this case onto a device to work on it without a connection.',
    '{name} hat diesen Fall zum Bearbeiten ohne Verbindung auf ein Gerät übernommen.',
  ],
  'case.lock.uploadRefused': [
    'The server no longer accepts this case from this device. Here you can only look up what you entered. To go on working, first delete the case from this device, in the list of cases.',
    'Der Server nimmt diesen Fall von diesem Gerät nicht mehr an. Hier können Sie nur noch nachlesen, was Sie eingetragen haben. Um weiterzuarbeiten, löschen Sie ihn zuerst in der Fallliste von diesem Gerät.',
  ],
  'case.lock.somebody': ['Somebody', 'Jemand'],
  'case.lock.orderRevoked': [
    'The client has revoked the order. The case is closed for changes.',
    'Der Auftraggeber hat den Auftrag zurückgezogen. Der Fall ist für Änderungen geschlossen.',
  ],
  'case.lock.closedByState': [
    'The case is closed for changes: {name}.',
    'Der Fall ist für Änderungen geschlossen: {name}.',
  ],
  'case.lock.openAgain': ['Open again', 'Wieder öffnen'],
  'case.lock.failed': [
    'It could not be checked whether somebody else is working on this case. Until then it can only be read.',
    'Es ließ sich nicht prüfen, ob jemand anderes diesen Fall bearbeitet. Bis dahin kann er nur gelesen werden.',
  ],

  'case.unsaved.Title': ['Not everything is saved', 'Nicht alles ist gespeichert'],
  'case.unsaved.Text': [
    'Some of your entries have not reached the server. What stands in the fields is kept on this device, and is sent as soon as the server takes it.',
    'Einige Ihrer Eingaben haben den Server nicht erreicht. Was in den Feldern steht, bleibt auf diesem Gerät und wird gesendet, sobald der Server es annimmt.',
  ],
  'case.unsaved.leave': ['Leave', 'Verlassen'],
  'case.unsaved.documents': [
    'These entries have not reached the server, so the documents lack them. Open their page to save them:\n\n{entries}',
    'Diese Eingaben haben den Server nicht erreicht und fehlen deshalb in den Dokumenten. Öffnen Sie ihre Seite, um sie zu speichern:\n\n{entries}',
  ],
  'case.unsaved.value': [
    'These entries have not reached the server, so the vehicle would be valued without them. Open their page to save them:\n\n{entries}',
    'Diese Eingaben haben den Server nicht erreicht. Das Fahrzeug würde ohne sie bewertet. Öffnen Sie ihre Seite, um sie zu speichern:\n\n{entries}',
  ],
  'case.unsaved.goOn': ['Go on without them', 'Ohne sie fortfahren'],
  'case.unsaved.stay': ['Stay here', 'Hier bleiben'],

  'case.edit.message.disabled_by_workflow': [
    'Your company does not allow this for this case',
    'In Ihrer Firma ist das bei diesem Fall nicht vorgesehen',
  ],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_ADD': ['Create a dispatch', 'Versand anlegen'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_WORKFLOW_COPY': ['Copy a planned dispatch', 'Geplanten Versand kopieren'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_DELETE': [
    'Take a document out of a dispatch',
    'Dokument aus einem Versand nehmen',
  ],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_MAIN': ['Add reports', 'Gutachten hinzufügen'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_CORRESPONDENCE': ['Add letters', 'Schreiben hinzufügen'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_ADDITIONAL': [
    'Add other documents',
    'Weitere Dokumente hinzufügen',
  ],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_INVOICE': ['Add invoices', 'Rechnungen hinzufügen'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_DUNNING': ['Add reminders', 'Mahnungen hinzufügen'],
  'global.case.endpoint.CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_IMAGE': ['Add photos', 'Fotos hinzufügen'],
  'global.case.endpoint.CASE_SALVAGE_MARKET_SELECTION': ['Choose salvage markets', 'Restwertbörsen wählen'],

  'case.widget.columns.order_state.ACCEPTED': ['Order accepted', 'Auftrag angenommen'],
  'case.widget.columns.order_state.AUDIT_FAILED': ['Report rejected', 'Gutachten abgelehnt'],
  'case.widget.columns.order_state.AUDIT_SUCCESSFUL': ['Report approved', 'Gutachten freigegeben'],
  'case.widget.columns.order_state.RECEIVED': ['Order received', 'Auftrag eingegangen'],
  'case.widget.columns.order_state.REVOKED': ['Order revoked', 'Auftrag zurückgezogen'],
  'case.widget.columns.order_state.SENT': ['Report sent', 'Gutachten gesendet'],
  'case.GearboxType.manual': ['Manual', 'Schaltgetriebe'],
  'case.GearboxType.automatic': ['Automatic', 'Automatik'],
  'case.GearboxType.semi-automatic': ['Semi-automatic', 'Halbautomatik'],

  'case.edit.calculations.calculation_ZAV': ['Calculation {sort_order}', 'Kalkulation {sort_order}'],
  'case.edit.calculations.calculation_ZAZ_AX_IMPORT': [
    'Audatex calculation {sort_order}',
    'Audatex-Kalkulation {sort_order}',
  ],
  'case.edit.calculations.calculation_ZAZ_AX_QAPTER': [
    'Audatex Qapter calculation {sort_order}',
    'Audatex-Qapter-Kalkulation {sort_order}',
  ],
  'case.edit.calculations.rename': ['Rename the calculation', 'Kalkulation umbenennen'],
  'case.edit.calculations.name': ['Name', 'Name'],

  'common.PHONE': ['Phone', 'Telefon'],
  'common.MOBILE': ['Mobile', 'Mobil'],
  'common.EMAIL': ['E-mail', 'E-Mail'],
  'common.MAIL': ['E-mail', 'E-Mail'],
  'common.FAX': ['Fax', 'Fax'],
  'common.URL': ['Website', 'Website'],
  'settings.addressBook.bodyshop.ZAV': ['Body shop', 'Werkstatt'],
  'settings.addressBook.bodyshop.AX': ['Body shop (Audatex)', 'Werkstatt (Audatex)'],
  'addressBook.modals.AddressSelect.search.placeholder': ['Search the address book', 'Adressbuch durchsuchen'],
  'addressBook.modals.AddressSelect.search.NoResults': ['Nothing found for', 'Nichts gefunden zu'],
  'addressBook.select.address': ['Choose an address', 'Adresse wählen'],
  'addressBook.select.bodyShop': ['Choose a body shop', 'Werkstatt wählen'],
  'addressBook.select.noBodyShops': ['This address has no body shop.', 'Zu dieser Adresse gibt es keine Werkstatt.'],
} satisfies Texts

/*
 * Holds the wording of the condition report in two languages, from the start of a report through
 * its positions and totals to its documents and their errors. Entries are found by key, and other
 * code holds such keys as plain strings: the groups in totals.ts carry
 * 'assessment.documents.withoutLoss' as their label, for instance. Renaming a key therefore means
 * changing the places that name it, too. Several keys end in a value from types.ts, such as a
 * light state, a cover sheet, an amount or a print flag, so a new value there may need a text
 * here.
 */
import type { Texts } from '../shell/texts.ts'

export default {
  'assessment.notLoaded': [
    'The condition report could not be loaded.',
    'Der Zustandsbericht konnte nicht geladen werden.',
  ],
  'assessment.slide.general': ['General', 'Allgemein'],
  'assessment.slide.rates': ['Rates', 'Sätze'],
  'assessment.slide.options': ['Options', 'Optionen'],
  'assessment.slide.documents': ['Documents', 'Dokumente'],
  'assessment.slide.next': ['Next: {title}', 'Weiter: {title}'],
  'assessment.unsaved.Title': ['An entry is not saved', 'Eine Eingabe ist nicht gespeichert'],
  'assessment.unsaved.Text': [
    'The report would be wrong without it. Save the marked field, then try again.',
    'Ohne sie wäre der Bericht falsch. Speichern Sie das markierte Feld und versuchen Sie es noch einmal.',
  ],

  'assessment.start': ['Start', 'Starten'],
  'assessment.start.title': ['No condition report yet', 'Noch kein Zustandsbericht'],
  'assessment.start.text': [
    'Choose a scheme. It says which positions you check on the vehicle.',
    'Wählen Sie ein Schema. Es legt fest, welche Positionen Sie am Fahrzeug prüfen.',
  ],
  'assessment.start.noSchemes': [
    'No scheme is offered for this case. Ask your administrator for one.',
    'Für diesen Fall wird kein Schema angeboten. Wenden Sie sich an Ihre Administration.',
  ],
  'assessment.start.noVehicle': ['The vehicle is not identified yet.', 'Das Fahrzeug ist noch nicht identifiziert.'],
  'assessment.start.identification': ['Vehicle identification', 'Fahrzeugidentifikation'],
  'case.edit.valuation.errors.mandatory-field-missing.header': [
    'Data for the valuation are missing',
    'Angaben zur Bewertung fehlen',
  ],
  'case.edit.valuation.errors.mandatory-field-missing.text': [
    'Check these on the pages of the vehicle and the valuation:',
    'Prüfen Sie diese Angaben auf den Seiten Fahrzeug und Bewertung:',
  ],
  'case.edit.valuation.date': ['Valuation date', 'Bewertungsdatum'],
  'case.edit.valuation.valueIndication': ['Kind of value', 'Wertangabe'],
  'case.edit.results.taxationType': ['Taxation', 'Besteuerung'],
  'case.Mileage': ['Mileage', 'Laufleistung'],
  'assessment.scheme': ['Scheme', 'Schema'],
  'assessment.scheme.reset': ['Reset report', 'Bericht zurücksetzen'],
  'assessment.scheme.reset.hint': [
    'To use another scheme, reset the report.',
    'Für ein anderes Schema setzen Sie den Bericht zurück.',
  ],
  'assessment.scheme.reset.title': ['Reset the condition report?', 'Zustandsbericht zurücksetzen?'],
  'assessment.scheme.reset.text': [
    'All its findings, amounts and documents will be deleted. Its photos stay in the case.',
    'Alle seine Befunde, Beträge und Dokumente werden gelöscht. Seine Fotos bleiben im Fall.',
  ],

  'assessment.contractNumber': ['Contract number', 'Vertragsnummer'],
  'assessment.customerNumber': ['Customer number', 'Kundennummer'],
  'assessment.valuationEntry': ['Reduction for defects', 'Abzug für Mängel'],
  'assessment.value': ['Vehicle value', 'Fahrzeugwert'],
  'assessment.relativeValue': ['Relative vehicle value', 'Relativer Fahrzeugwert'],
  'assessment.relativeValue.hint': [
    'The share of a repair cost that counts as loss of value.',
    'Dieser Anteil der Reparaturkosten zählt als Minderwert.',
  ],
  'assessment.decreaseInValue': ['Decrease in the valuation, net', 'Wertminderung in der Bewertung, netto'],
  'assessment.recalculate': ['Recalculate losses of value', 'Minderwerte neu berechnen'],
  'case.edit.state_assessment.general.recalculate_with_relative_vehicle_value.title': [
    'Recalculate the losses of value?',
    'Minderwerte neu berechnen?',
  ],
  'case.edit.state_assessment.general.recalculate_with_relative_vehicle_value.text': [
    'Each position with a repair cost gets a new loss of value. Those that you have entered yourself stay.',
    'Jede Position mit Reparaturkosten erhält einen neuen Minderwert. Selbst eingetragene bleiben.',
  ],
  'common.Calculate': ['Calculate', 'Berechnen'],

  'assessment.languages': ['Languages and templates', 'Sprachen und Vorlagen'],
  'assessment.languages.text': [
    'Each ticked language gets a document of its own.',
    'Für jede gewählte Sprache entsteht ein eigenes Dokument.',
  ],
  'assessment.languages.change': ['Change languages', 'Sprachen ändern'],
  'assessment.languages.default': ['Main language', 'Hauptsprache'],
  'assessment.languages.template': ['Template', 'Vorlage'],
  'assessment.languages.noTemplate': ['No template', 'Keine Vorlage'],
  'assessment.languages.external': ['The template comes from the workflow', 'Die Vorlage kommt aus dem Ablauf'],
  'assessment.languages.noTemplates': [
    'The templates could not be loaded.',
    'Die Vorlagen konnten nicht geladen werden.',
  ],
  'assessment.languages.none': [
    'Choose at least one language, and the main one.',
    'Wählen Sie mindestens eine Sprache und die Hauptsprache.',
  ],

  'assessment.ratesOfCase': [
    "These are the rates of the case's selected calculation. A change counts there, too.",
    'Dies sind die Sätze der gewählten Kalkulation des Falls. Eine Änderung gilt auch dort.',
  ],
  'assessment.optionsOfCase': [
    "These are the options of the case's selected calculation. New for old, betterment and previous damage count only there, not in this report.",
    'Dies sind die Optionen der gewählten Kalkulation des Falls. Neu für alt, Wertverbesserung und Vorschaden zählen nur dort, nicht in diesem Bericht.',
  ],
  'assessment.noCalculation': [
    "The case has no calculation, so repairs are priced at your company's rates. For other rates, create one.",
    'Der Fall hat keine Kalkulation, daher gelten für Reparaturen die Sätze Ihrer Firma. Für andere Sätze legen Sie eine an.',
  ],
  'assessment.noCalculation.defects': [
    'The case has no calculation, so repairs are priced at the rates of the last calculated defect. For other rates, create one.',
    'Der Fall hat keine Kalkulation, daher gelten für Reparaturen die Sätze des zuletzt kalkulierten Mangels. Für andere Sätze legen Sie eine an.',
  ],
  'assessment.noOptions': [
    'There are no calculation options for this vehicle.',
    'Für dieses Fahrzeug gibt es keine Kalkulationsoptionen.',
  ],

  'assessment.state': ['Condition', 'Zustand'],
  'assessment.state.GREEN': ['All right', 'In Ordnung'],
  'assessment.state.YELLOW': ['Signs of use', 'Gebrauchs\u00ADspuren'],
  'assessment.state.RED': ['Defect', 'Mangel'],
  'assessment.state.NONE': ['Not checked', 'Nicht geprüft'],
  'assessment.state.followsAmount': [
    'While the position has an amount, the light follows it.',
    'Solange die Position einen Betrag hat, richtet sich die Ampel danach.',
  ],
  'assessment.positions.none': ['There is nothing to check in this step.', 'In diesem Schritt ist nichts zu prüfen.'],
  'assessment.positions.checked': ['{checked} of {all} checked', '{checked} von {all} geprüft'],
  'assessment.positions.hint': [
    'Tap the circle if all is well.',
    'Tippen Sie auf den Kreis, wenn alles in Ordnung ist.',
  ],
  'assessment.positions.mandatory': ['Must be checked', 'Muss geprüft werden'],
  'assessment.positions.photos': ['Photos:', 'Fotos:'],
  'assessment.summary': ['Summary', 'Übersicht'],

  'assessment.totals': ['Result, net', 'Ergebnis, netto'],
  'assessment.amount.repair_cost_total': ['Repair costs', 'Reparaturkosten'],
  'assessment.amount.value_red_there_of_above_average': [
    'Loss of value above average',
    'Überdurchschnittlicher Minderwert',
  ],
  'assessment.amount.dealer_proc_price_considered': [
    'Considered in the purchase price',
    'Im Einkaufspreis berücksichtigt',
  ],
  'assessment.print': ['What is printed', 'Was gedruckt wird'],
  'assessment.print.coverSheet': ['Cover sheet', 'Deckblatt'],
  'assessment.print.photos': ['Photos', 'Fotos'],
  'assessment.print.print_repair_cost_total': ['Repair costs', 'Reparaturkosten'],
  'assessment.print.print_red_there_of_above_average': ['Loss of value', 'Minderwert'],
  'assessment.print.print_proc_price_considered': ['Amount in the purchase price', 'Betrag im Einkaufspreis'],
  'assessment.print.print_condition_certificate': ['Condition certificate', 'Zustandsbescheinigung'],
  'assessment.documentGeneration.printImages': ['At their positions', 'Bei den Positionen'],
  'assessment.documentGeneration.printImagesAsAttachment': ['As an enclosure', 'Als Anlage'],
  'assessment.documentGeneration.printImagesAsPositionAndAttachment': [
    'Positions and enclosure',
    'Positionen und Anlage',
  ],
  'assessment.documentGeneration.dontPrintImages': ['No photos', 'Keine Fotos'],
  'assessment.documentGeneration.coverSheet.NONE': ['No cover sheet', 'Kein Deckblatt'],
  'assessment.documentGeneration.coverSheet.DAMAGE_INSPECTION': ['Damage inspection', 'Schadenfeststellung'],
  'assessment.documentGeneration.coverSheet.REPAIR_COST_REPORT': ['Repair cost report', 'Reparaturkostenbericht'],
  'assessment.documentGeneration.coverSheet.ABOVE_AVERAGE_COSTS': ['Loss of value report', 'Minderwertbericht'],

  'assessment.documents.open': [
    'Mandatory positions not yet checked: {count}',
    'Noch nicht geprüfte Pflichtpositionen: {count}',
  ],
  'assessment.documents.withoutLoss': [
    'Positions without a loss of value: {count}',
    'Positionen ohne Minderwert: {count}',
  ],
  'assessment.documents.oldLosses': ['Losses of value out of date: {count}', 'Minderwerte nicht mehr aktuell: {count}'],
  'assessment.documents.lossToEnter': [
    'Repair costs changed. Enter the loss of value anew:',
    'Reparaturkosten geändert. Tragen Sie den Minderwert neu ein:',
  ],
  'assessment.documents.outdated': [
    'Entries have changed since. Create the documents again.',
    'Angaben seither geändert. Erstellen Sie die Dokumente neu.',
  ],
  'assessment.documents.toOpen': ['To the first', 'Zur ersten'],
  'assessment.documents.generate': ['Create documents', 'Dokumente erstellen'],
  'assessment.documents.incomplete.Title': ['The report is not complete', 'Der Bericht ist nicht vollständig'],
  'assessment.documents.incomplete.Text': [
    'This would be missing from the documents. Open the position to make up for it.',
    'Das würde in den Dokumenten fehlen. Öffnen Sie die Position, um es nachzuholen.',
  ],
  'assessment.documents.incomplete.generate': ['Create anyway', 'Trotzdem erstellen'],
  'assessment.documents.replacesCosts': [
    'The valuation deducts repair costs of {before}, net. This report puts {after} in their place. If both count, cancel, enter their sum in the valuation and take over nothing here.',
    'Die Bewertung zieht Reparaturkosten von {before} netto ab. Dieser Bericht setzt {after} an ihre Stelle. Wenn beides zählt, brechen Sie ab, tragen Sie in der Bewertung die Summe ein und übernehmen Sie hier nichts.',
  ],
  'assessment.documents.valuation': ['Valuation', 'Bewertung'],
  'assessment.documents.protocol': ['Valuation protocol', 'Bewertungsprotokoll'],
  'assessment.documents.notMade': ['Not made. Try again.', 'Nicht erstellt. Versuchen Sie es noch einmal.'],
  'assessment.documents.noTemplate': [
    'Not made: choose a template for this language under "General".',
    'Nicht erstellt: Wählen Sie unter „Allgemein“ eine Vorlage für diese Sprache.',
  ],
  'assessment.documentGeneration.generating': ['The documents are being made …', 'Die Dokumente werden erstellt …'],
  'assessment.documentGeneration.modal.document-exists.title': ['Replace the documents?', 'Dokumente ersetzen?'],
  'assessment.documentGeneration.modal.document-exists.text': [
    'This report has documents already. The new ones take their place.',
    'Zu diesem Bericht gibt es bereits Dokumente. Die neuen treten an ihre Stelle.',
  ],
  'case.edit.state_assessment.modal.mandatory-checkpositions.title': [
    'Mandatory positions are open',
    'Pflichtpositionen sind offen',
  ],
  'case.edit.state_assessment.modal.mandatory-checkpositions.text': [
    'Check them first. Then the documents can be made.',
    'Prüfen Sie diese zuerst. Danach lassen sich die Dokumente erstellen.',
  ],
  'case.edit.state_assessment.modal.mandatory.title': [
    'Data for the valuation are missing',
    'Angaben zur Bewertung fehlen',
  ],
  'case.edit.state_assessment.modal.mandatory.text': [
    "The documents include the vehicle's value. Please complete these data.",
    'Die Dokumente enthalten den Fahrzeugwert. Bitte ergänzen Sie diese Angaben.',
  ],
  'case.edit.state_assessment.create_options_modal.title': ['Create documents', 'Dokumente erstellen'],
  'case.edit.state_assessment.create_options_modal.text': ['What is to be done?', 'Was soll geschehen?'],
  'case.edit.state_assessment.create_options_modal.copy_considered_price': [
    'Take the considered amount into the valuation',
    'Berücksichtigten Betrag in die Bewertung übernehmen',
  ],
  'case.edit.state_assessment.create_options_modal.refresh_valuation_documents': [
    'Value again and renew its documents',
    'Neu bewerten und die Bewertungsdokumente erneuern',
  ],
  'case.edit.state_assessment.create_options_modal.create_state_assessment': [
    'Create the condition report',
    'Zustandsbericht erstellen',
  ],
  'case.edit.state_assessment.error.mandatory_check_position.title': [
    'Mandatory positions are open',
    'Pflichtpositionen sind offen',
  ],
  'case.edit.state_assessment.error.mandatory_check_position.text': [
    'The server still misses a mandatory position. Open the page again to see which.',
    'Dem Server fehlt noch eine Pflichtposition. Öffnen Sie die Seite neu, um zu sehen, welche.',
  ],
  'case.edit.state_assessment.error.payload_too_large.title': ['The report is too large', 'Der Bericht ist zu groß'],
  'case.edit.state_assessment.error.payload_too_large.text': [
    'Print the photos only once, or delete some of them.',
    'Drucken Sie die Fotos nur einmal oder löschen Sie einige.',
  ],
  'case.edit.state_assessment.error.template_not_assigned.title': [
    'A language has no template',
    'Eine Sprache hat keine Vorlage',
  ],
  'case.edit.state_assessment.error.template_not_assigned.text': [
    'Choose one for each language under "General".',
    'Wählen Sie unter „Allgemein“ für jede Sprache eine Vorlage.',
  ],
} satisfies Texts

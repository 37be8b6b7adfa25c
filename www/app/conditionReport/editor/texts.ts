/*
 * Supplies the wording of the position editor, and of the notices about positions and results that
 * go with it, in English and German. Code asks for a text by its key and passes the values for the
 * names in braces: the header of the calculation tab passes `imageCount`, and 3 turns 'Photos:
 * {imageCount}' into 'Photos: 3'. A key is therefore a contract with its callers, and so are the
 * names in its braces.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Each pair has English first and German second; swapping them would show the wrong language
 * without a type error. Both halves must use the same names in braces, though the place in the
 * sentence may differ, as with `{amount}` in 'assessment.editor.replaced'. Some entries belong
 * together: 'nothingMarked.Text' asks a question that 'nothingMarked.remove' and
 * 'nothingMarked.keep' answer, and 'outdated.unknown' does without the `{sources}` that 'outdated'
 * needs. 'noProposal.Text' quotes the label "General", so it has to follow if that is renamed.
 * `satisfies` checks the shape but keeps the exact keys in the inferred type.
 */
export default {
  'assessment.editor.place': ['{group}, {number} of {count}', '{group}, {number} von {count}'],
  'assessment.editor.previous': ['Previous position', 'Vorige Position'],
  'assessment.editor.next': ['Next position', 'Nächste Position'],
  'assessment.editor.toDocuments': ['On to the documents', 'Weiter zu den Dokumenten'],

  'assessment.totals.tab.description': ['Description', 'Beschreibung'],
  'assessment.editor.title': ['Name of the position', 'Name der Position'],
  'assessment.editor.rename': ['Rename the position', 'Position umbenennen'],
  'assessment.editor.comment': ['Comment', 'Bemerkung'],
  'assessment.editor.olderText': ['{language} (older)', '{language} (älter)'],
  'assessment.editor.olderText.hint': [
    'Another language was changed after this one. Add here what is missing.',
    'Eine andere Sprache wurde danach geändert. Ergänzen Sie hier, was fehlt.',
  ],
  'assessment.editor.olderText.accept': ['Nothing is missing', 'Es fehlt nichts'],
  'assessment.editor.textBlocks': ['Text blocks', 'Textbausteine'],
  'assessment.editor.imageTextBlocks': ['About the photos', 'Zu den Fotos'],

  'assessment.totals.tab.calculation.amount': ['{amount} {currency}', '{amount} {currency}'],
  'assessment.totals.tab.calculation.images': ['Photos: {imageCount}', 'Fotos: {imageCount}'],
  'assessment.editor.costsAndPhotos': ['Costs and photos', 'Kosten und Fotos'],
  'assessment.editor.costs': ['Costs', 'Kosten'],
  'assessment.editor.photos': ['Photos', 'Fotos'],
  'assessment.editor.addPhotos': ['Add photos', 'Fotos hinzufügen'],
  'assessment.editor.noPhotos': ['This position has no photos yet.', 'Zu dieser Position gibt es noch keine Fotos.'],
  'assessment.editor.photoDeleted': ['Photo deleted.', 'Foto gelöscht.'],
  'assessment.editor.salvageCopy': [
    'The copy is saved, and goes with the request for salvage bids.',
    'Die Kopie ist gespeichert und geht mit der Restwertanfrage mit.',
  ],

  'assessment.editor.costsNet': ['Costs, net', 'Kosten, netto'],
  'assessment.editor.propose': ['Propose', 'Vorschlagen'],
  'assessment.editor.copy': ['Take over', 'Übernehmen'],
  'assessment.editor.cleared': [
    'Was {amount}, for the earlier repair costs.',
    'Bisher {amount}, für die früheren Reparaturkosten.',
  ],
  'assessment.editor.replaced': ['Was {amount} before the calculation.', 'Vor der Kalkulation: {amount}.'],
  'assessment.editor.noProposal.Title': ['No proposal', 'Kein Vorschlag'],
  'assessment.editor.noProposal.Text': [
    'It needs the relative vehicle value. Enter that under "General", or type the loss of value yourself.',
    'Dafür fehlt der relative Fahrzeugwert. Tragen Sie ihn unter „Allgemein“ ein oder geben Sie den Minderwert selbst an.',
  ],
  'assessment.editor.noPartSelection': [
    'The repair cannot be calculated for this vehicle. Enter its cost by hand.',
    'Für dieses Fahrzeug lässt sich die Reparatur nicht kalkulieren. Tragen Sie die Kosten von Hand ein.',
  ],
  'assessment.editor.outdated': ['Not calculated yet: {sources}.', 'Noch nicht kalkuliert: {sources}.'],
  'assessment.editor.outdated.unknown': [
    'The repair comes to another amount by now.',
    'Die Reparatur ergibt inzwischen einen anderen Betrag.',
  ],
  'results.field.repair_cost_total': ['Repair costs', 'Reparaturkosten'],
  'results.field.value_red_there_of_above_average': ['Loss of value', 'Minderwert'],
  'results.field.dealer_proc_price_considered': ['Considered in the purchase price', 'Im Einkaufspreis berücksichtigt'],
  'results.since.proposedLoss': [
    '{name}: entered at a proposed loss of {before}; now {now}.',
    '{name}: eingetragen bei einem vorgeschlagenen Minderwert von {before}, jetzt {now}.',
  ],
  'results.since.reportedLoss': [
    '{name}: entered at a loss of value of {before} in the condition report; now {now}.',
    '{name}: eingetragen bei einem Minderwert von {before} im Zustandsbericht, jetzt {now}.',
  ],
  'results.since.reportedPrice': [
    '{name}: entered when the condition report had {before} in the purchase price; now {now}.',
    '{name}: eingetragen bei {before} im Einkaufspreis laut Zustandsbericht, jetzt {now}.',
  ],
  'assessment.editor.wornTyres': [
    'The amount in the purchase price contains new tyres. Enter only what goes beyond what the valuation deducts for the old ones.',
    'Der Betrag im Einkaufspreis enthält neue Reifen. Tragen Sie nur ein, was über den Abzug der Bewertung für die alten hinausgeht.',
  ],
  'assessment.editor.otherModel': [
    'Calculated for another vehicle: {model}. Delete the marked damage, and mark it again.',
    'Für ein anderes Fahrzeug kalkuliert: {model}. Löschen Sie die markierten Schäden und markieren Sie sie neu.',
  ],
  'assessment.editor.nothingMarked.Title': ['No damage is marked', 'Kein Schaden markiert'],
  'assessment.editor.nothingMarked.Text': [
    'So the calculation has no amount. Remove the repair costs of this position?',
    'Die Kalkulation ergibt daher keinen Betrag. Reparaturkosten dieser Position entfernen?',
  ],
  'assessment.editor.nothingMarked.remove': ['Remove', 'Entfernen'],
  'assessment.editor.nothingMarked.keep': ['Keep', 'Behalten'],
  'assessment.editor.createReport': ['Create calculation report', 'Kalkulationsbericht erstellen'],
  'assessment.editor.renewReport': ['Renew calculation report', 'Kalkulationsbericht erneuern'],

  'assessment.positions.photoNotSent': ['A photo is not sent', 'Ein Foto ist nicht übertragen'],
  'assessment.positions.notCalculated': ['Marked damage is not calculated', 'Markierte Schäden nicht kalkuliert'],
  'assessment.positions.costOutdated': ['Repair costs are out of date', 'Reparaturkosten nicht mehr aktuell'],
  'assessment.positions.changedSince': ['Check the amounts entered', 'Eingetragene Beträge prüfen'],
  'assessment.positions.priceMissing': [
    'Amount in the purchase price is missing. If nothing counts, enter 0.',
    'Betrag im Einkaufspreis fehlt. Zählt nichts, tragen Sie 0 ein.',
  ],
  'assessment.positions.textOutdated': ['The text is older in one language', 'Text in einer Sprache veraltet'],
  'assessment.unsaved.positions': [
    'The report would be wrong without it. Open these positions, and save or discard the marked fields:',
    'Ohne sie wäre der Bericht falsch. Öffnen Sie diese Positionen und speichern oder verwerfen Sie die markierten Felder:',
  ],
} satisfies Texts

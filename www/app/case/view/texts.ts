/*
 * Maps message keys to pairs of wording, English first and German second, for the overview of a
 * case with its parties, calculations, salvage offers, photos, hail import and notes. Code passes
 * keys around instead of wording, so a key is a contract: importHailPositions hands over
 * 'hast.import.success' whole, while caseBlocks holds just the start of a key, which '.Title' and
 * '.Text' complete here. Words in braces, such as {name} or {amount}, are places for values and
 * stand in both wordings of a pair, though not always at the same spot: 'Call {name}' is '{name}
 * anrufen'.
 */
import type { Texts } from '../../shell/texts.ts'

export default {
  'common.Success': ['Done', 'Erledigt'],
  'common.Delete': ['Delete', 'Löschen'],
  'common.AnErrorHasOccured': [
    'An error has occurred. Please try again.',
    'Es ist ein Fehler aufgetreten. Bitte versuchen Sie es noch einmal.',
  ],
  'errors.UnknownResponseFormatTitle': ['Unexpected answer', 'Unerwartete Antwort'],
  'errors.UnknownResponseFormatText': [
    'The server answered in a way that this app does not understand. Please try again.',
    'Der Server hat auf eine Weise geantwortet, die diese App nicht versteht. Bitte versuchen Sie es noch einmal.',
  ],
  'errors.UnknownResponseFormatText222': [
    'The server’s answer holds no case. Please try again.',
    'Die Antwort des Servers enthält keinen Fall. Bitte versuchen Sie es noch einmal.',
  ],

  'case.overview.notLoaded': ['The case could not be loaded.', 'Der Fall konnte nicht geladen werden.'],
  'case.overview.state': ['State of the case', 'Status des Falls'],
  'case.overview.state.short': ['State:', 'Status:'],
  'case.overview.created': ['Created', 'Angelegt'],
  'case.overview.vehicle.unknown': ['Vehicle not identified yet', 'Fahrzeug noch nicht identifiziert'],
  'case.overview.vehicle.vin': ['VIN', 'FIN'],
  'case.overview.vehicle.mileage': ['Mileage', 'Laufleistung'],
  'case.overview.vehicle.inspection': ['Inspected', 'Besichtigt'],

  'case.overview.participants.none': ['Nobody is named yet.', 'Es ist noch niemand eingetragen.'],
  'case.overview.participants.nameless': ['No name', 'Ohne Namen'],
  'case.overview.participants.call': ['Call {name}', '{name} anrufen'],
  'case.overview.participants.mail': ['Write an e-mail to {name}', 'E-Mail an {name} schreiben'],
  'case.overview.participants.error.Retrieve.Title': ['Parties missing', 'Beteiligte fehlen'],
  'case.overview.participants.error.Retrieve.Text': [
    'The parties of the case could not be loaded.',
    'Die Beteiligten des Falls konnten nicht geladen werden.',
  ],
  'case.overview.participants.error.Select.Title': ['Calculation not selected', 'Kalkulation nicht ausgewählt'],
  'case.overview.participants.error.Select.Text': [
    'The calculation that counts for this case has stayed the same.',
    'Für diesen Fall gilt weiter die bisherige Kalkulation.',
  ],

  'case.overview.calculations.BlockTitle': ['Calculations', 'Kalkulationen'],
  'case.overview.calculations.new': ['New', 'Neu'],
  'case.overview.calculations.none': ['Nothing is calculated yet.', 'Es ist noch nichts kalkuliert.'],
  'case.overview.calculations.unsent': [
    'Marked damage on this device is not sent yet',
    'Markierte Schäden auf diesem Gerät sind noch nicht gesendet',
  ],
  'case.overview.kept': [
    'Only on this device and not saved yet. Open the page to save it:',
    'Nur auf diesem Gerät und noch nicht gespeichert. Öffnen Sie zum Speichern die Seite:',
  ],
  'case.overview.calculations.outdated': ['Changed since: {sources}', 'Seither geändert: {sources}'],
  'case.overview.calculations.outdated.unknown': ['Out of date', 'Nicht mehr aktuell'],
  'case.overview.calculations.noPaintType': ['Paint costs only estimated', 'Lackkosten nur geschätzt'],
  'case.overview.calculations.formerShop': ['Rates of the former body shop', 'Sätze der früheren Werkstatt'],
  'case.overview.calculations.otherCover': [
    'No excess for this kind of cover',
    'Keine Selbstbeteiligung für diese Deckungsart',
  ],
  'case.overview.calculations.glassRates': [
    'Without the rates for glass, which count on the web',
    'Ohne die Kostensätze für Glas, die im Web gelten',
  ],
  'case.overview.calculations.repairedDamage': [
    'Less previous damage that was repaired',
    'Mit Abzug für einen reparierten Vorschaden',
  ],
  'case.overview.calculations.alternativeParts': [
    'With the maker’s parts, not the alternatives chosen on the web',
    'Mit Originalteilen statt der im Web gewählten Alternativteile',
  ],
  'case.overview.calculations.otherInsurer': [
    'With rates agreed with another insurer',
    'Mit Sätzen, die mit einer anderen Versicherung vereinbart sind',
  ],
  'case.overview.calculations.glassExcess': ['Another excess for glass', 'Andere Selbstbeteiligung für Glas'],
  'case.overview.calculations.unpainted': ['New parts without painting', 'Neuteile ohne Lackierung'],
  'case.overview.calculations.openInputTax': ['Input tax not stated', 'Vorsteuerabzug nicht angegeben'],
  'case.overview.calculations.lacksAmounts': ['Lacks a price or time', 'Es fehlt ein Preis oder eine Zeit'],
  'case.overview.calculations.twoVersions': [
    'Two versions of one part are charged',
    'Zwei Ausführungen eines Teils sind berechnet',
  ],
  'case.overview.calculations.openVersion': ['Version of a part still open', 'Ausführung eines Teils noch offen'],
  'case.overview.calculations.otherRims': [
    'With alloy wheels in place of steel wheels',
    'Mit Leichtmetallrädern statt Stahlrädern',
  ],
  'case.overview.calculations.noTyrePrice': [
    'Price of a new tyre only estimated',
    'Preis eines neuen Reifens nur geschätzt',
  ],
  'case.overview.calculations.priceOfOther': [
    'With the price of another tyre, rim or pane',
    'Mit dem Preis eines anderen Reifens, einer anderen Felge oder Scheibe',
  ],
  'case.overview.calculations.otherTread': [
    'New-for-old deduction for another tread depth',
    'Neu für alt für eine andere Profiltiefe',
  ],
  'case.overview.calculations.comesWithOther': [
    'What a new part includes is charged, too',
    'Was in einem neuen Teil enthalten ist, wird zusätzlich berechnet',
  ],
  'case.overview.calculations.otherLumpSum': [
    'With a lump sum for the painting of other parts',
    'Mit einer Lackierpauschale für andere Teile',
  ],
  'case.overview.calculations.noPaintRate': [
    'Without painting: its rate is missing',
    'Ohne Lackierung, da ihr Satz fehlt',
  ],
  'case.overview.calculations.otherModel': ['For another vehicle: {model}', 'Für ein anderes Fahrzeug: {model}'],
  'case.overview.calculations.notCalculated': ['Not calculated yet', 'Noch nicht kalkuliert'],
  'case.overview.calculations.selected': ['Counts for the case', 'Gilt für den Fall'],
  'case.overview.calculations.select': ['Use for the case', 'Für den Fall verwenden'],
  'case.overview.calculations.report': ['Show the report', 'Kalkulationsbericht anzeigen'],
  'case.overview.calculations.copy': ['Copy', 'Kopieren'],
  'case.overview.calculations.more': ['More about {name}', 'Mehr zu {name}'],
  'case.overview.calculations.error.Retrieve.Title': ['Calculations missing', 'Kalkulationen fehlen'],
  'case.overview.calculations.error.Retrieve.Text': [
    'The calculations of the case could not be loaded.',
    'Die Kalkulationen des Falls konnten nicht geladen werden.',
  ],
  'case.calculations.twice.Title': ['More than one new calculation', 'Mehr als eine neue Kalkulation'],
  'case.calculations.twice.Text': [
    'On a weak connection a request can arrive twice. Please look at the calculations of this case and delete what you do not need.',
    'Bei schwacher Verbindung kann eine Anfrage doppelt ankommen. Bitte sehen Sie sich die Kalkulationen dieses Falls an und löschen Sie, was Sie nicht brauchen.',
  ],
  'case.overview.calculations.error.Copy.Title': ['No new calculation', 'Keine neue Kalkulation'],
  'case.overview.calculations.error.Copy.Text': [
    'The calculation could not be created. Please try again.',
    'Die Kalkulation konnte nicht angelegt werden. Bitte versuchen Sie es noch einmal.',
  ],
  'case.overview.calculations.error.Delete.Title': ['Calculation not deleted', 'Kalkulation nicht gelöscht'],
  'case.overview.calculations.error.Delete.Text': [
    'The calculation could not be deleted. Please try again.',
    'Die Kalkulation konnte nicht gelöscht werden. Bitte versuchen Sie es noch einmal.',
  ],
  'case.overview.prompt.deleteCalculation.Title': ['Delete the calculation?', 'Die Kalkulation löschen?'],
  'case.overview.prompt.deleteCalculation.Text': [
    '“{name}” is deleted with all its positions.',
    '„{name}“ wird mit allen Positionen gelöscht.',
  ],

  'case.overview.chart.BlockTitle': ['Is the repair worth it?', 'Lohnt die Reparatur?'],
  'case.overview.chart.repair': ['Repair', 'Reparatur'],
  'case.overview.chart.replacement': ['Replacement', 'Wieder\u00ADbeschaffung'],
  'case.overview.chart.salvage': ['Salvage', 'Restwert'],
  'case.overview.chart.excess': [
    'Repair before the excess of {amount}.',
    'Reparatur vor Abzug der Selbstbeteiligung von {amount}.',
  ],
  'case.overview.chart.beside': [
    'Not in the repair: {amount} for towing and the like.',
    'Nicht in der Reparatur: {amount} für Abschleppen und Ähnliches.',
  ],
  'case.overview.chart.lossOfValue': [
    'The part above the line is the diminution in value: {amount}.',
    'Der Teil über der Linie ist die Wertminderung: {amount}.',
  ],
  'case.overview.chart.difference': ['Replacement less salvage, gross', 'Wiederbeschaffung minus Restwert, brutto'],
  'case.overview.chart.decision': ['Decision', 'Entscheidung'],

  'case.overview.salvage.changed': ['Last changed {date}', 'Zuletzt geändert {date}'],
  'case.overview.salvage.sent': ['Sent', 'Gesendet'],
  'case.overview.salvage.received': ['Bids received', 'Gebote erhalten'],
  'case.overview.salvage.error': ['Not sent', 'Nicht gesendet'],
  'case.overview.salvage.until': ['until {date}', 'bis {date}'],
  'case.overview.salvage.market.ct': ['CarTV', 'CarTV'],
  'case.overview.salvage.market.cc': ['Carcasion', 'Carcasion'],
  'case.overview.salvage.market.wom': ['WOM', 'WOM'],
  'case.overview.salvage.market.wv': ['WinValue', 'WinValue'],
  'case.overview.salvage.market.rr': ['Regional buyers', 'Regionale Aufkäufer'],

  'case.overview.media.add': ['Add photos', 'Neue Fotos'],
  'case.overview.media.all': ['All photos and files', 'Alle Fotos und Dateien'],
  'case.overview.media.sending': ['Being sent', 'Wird übertragen'],
  'case.media.error.RetrieveFiles.Title': ['Photos missing', 'Fotos fehlen'],
  'case.media.error.RetrieveFiles.Text': [
    'The photos and files of the case could not be loaded.',
    'Die Fotos und Dateien des Falls konnten nicht geladen werden.',
  ],
  'case.media.error.UploadFile.Waits': [
    'It is kept on this device, and sent by itself once there is a connection again.',
    'Sie bleibt auf diesem Gerät und wird von selbst übertragen, sobald es wieder eine Verbindung gibt.',
  ],
  'case.media.error.UploadFile.NoRoom': [
    'There is no room on this device to keep it. Leave the app open until there is a connection again and the file is sent, and delete what you no longer need from the device.',
    'Auf diesem Gerät ist kein Platz, um sie aufzubewahren. Lassen Sie die App offen, bis es wieder eine Verbindung gibt und die Datei übertragen ist, und löschen Sie vom Gerät, was Sie nicht mehr brauchen.',
  ],
  'case.media.error.UploadFile.Title': ['File not sent', 'Datei nicht übertragen'],
  'case.media.error.UploadFile.Text': [
    'The file did not reach the server. Please try again.',
    'Die Datei hat den Server nicht erreicht. Bitte versuchen Sie es noch einmal.',
  ],

  'case.edit.lbl.importHAST': ['Import hail positions', 'Hagelpositionen importieren'],
  'hast.import.success': ['The hail positions are in the case now.', 'Die Hagelpositionen sind jetzt im Fall.'],
  'hast.import.vehicle-already-locked': [
    'The vehicle is being worked on. Please try again later.',
    'Das Fahrzeug wird gerade bearbeitet. Bitte versuchen Sie es später noch einmal.',
  ],
  'hast.import.no-positions': [
    'The file holds no hail positions for this vehicle. Nothing was imported.',
    'Die Datei enthält keine Hagelpositionen für dieses Fahrzeug. Es wurde nichts importiert.',
  ],
  'hast.import.file-already-exists': [
    'The case has this file already. Import it again?',
    'Der Fall hat diese Datei schon. Noch einmal importieren?',
  ],

  'case.notes': ['Notes', 'Notizen'],
  'case.notes.some': ['Notes: there are some', 'Notizen: es gibt welche'],
  'case.notes.title': ['Notes on {caseNo}', 'Notizen zu {caseNo}'],
  'case.notes.none': ['There are no notes yet.', 'Es gibt noch keine Notizen.'],
  'case.notes.notLoaded': ['The notes could not be loaded.', 'Die Notizen konnten nicht geladen werden.'],
  'case.notes.add': ['Add a note', 'Neue Notiz'],
  'case.notes.edit': ['Change the note', 'Notiz ändern'],
  'case.notes.delete': ['Delete the note', 'Notiz löschen'],
  'case.notes.text': ['Note', 'Notiz'],
  'case.contacts.none': [
    'No phone number or e-mail address is known.',
    'Es ist keine Nummer oder E-Mail-Adresse bekannt.',
  ],
  'case.contacts.sms': ['Text message', 'SMS'],
} satisfies Texts

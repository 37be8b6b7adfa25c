/*
 * Maps message keys to the wording that users read about calculations, each as a pair of English
 * and German in that order. Code passes a key such as 'calculation.notIdentified' around and
 * leaves the wording to the translation. The keys are flat strings, and one may be the beginning
 * of another: 'calculation.notCalculated' has a text of its own beside
 * 'calculation.notCalculated.Text', which nested objects could not hold under these names.
 * `satisfies` checks every entry against `Texts` and still keeps the exact keys in the type of the
 * export.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * Words in braces, such as {parts} or {model}, are places for values, so they must be spelt alike
 * in both languages and match what the caller passes. Some keys are put together at run time:
 * `adviceOn` adds 'Marked' or 'Text' to 'calculation.notCalculated.', so a search for the full key
 * can miss a use. Renaming one of these needs a look at such code as well. Page tests look for the
 * English wording, for example 'Betterment' or 'Calculate again.', and fail when it changes here.
 */
export default {
  'case.edit.calculations.damageCapturing': ['Mark damage on the car', 'Schäden markieren'],
  'case.edit.calculations.manualCalculation': ['Enter damage by hand', 'Schäden von Hand erfassen'],
  'case.edit.calculations.calculate': ['Calculate', 'Kalkulieren'],
  'case.edit.calculations.calculating': ['Calculating the repair …', 'Die Reparatur wird kalkuliert …'],
  'case.edit.calculations.identifyVehicle': ['Identify the vehicle', 'Fahrzeug identifizieren'],
  'case.edit.calculations.identifyReferenceVehicle': [
    'Identify the reference vehicle',
    'Referenzfahrzeug identifizieren',
  ],
  'case.edit.calculations.warning_ax_not_supported': [
    'Rates and options of another system can be read here, but not changed.',
    'Sätze und Optionen eines anderen Systems können Sie hier lesen, aber nicht ändern.',
  ],
  'ZAZ.msg.ZAZVehicleSelected': [
    'The vehicle of this case comes from another system.',
    'Das Fahrzeug dieses Falls stammt aus einem anderen System.',
  ],
  'ZAZ.msg.ZAZCalculationSelected': [
    'This calculation comes from another system.',
    'Diese Kalkulation stammt aus einem anderen System.',
  ],
  'case.edit.calculations.FastTrackUsedWarning.Title': ['Keep the fast track?', 'Schnellerfassung behalten?'],
  'case.edit.calculations.FastTrackUsedWarning.Text': [
    'The damage of this calculation was captured on the sketch. Once you mark more on the car, the sketch is closed for it. With a copy you keep both.',
    'Die Schäden dieser Kalkulation wurden auf der Skizze erfasst. Sobald Sie am Auto weitere markieren, ist die Skizze dafür gesperrt. Mit einer Kopie behalten Sie beides.',
  ],
  'case.edit.calculations.FastTrackUsedWarning.StoredTitle': ['Mark more damage?', 'Weitere Schäden markieren?'],
  'case.edit.calculations.FastTrackUsedWarning.Stored': [
    'The damage of this calculation was captured on the sketch. Once you mark more on the car, the sketch is closed for it.',
    'Die Schäden dieser Kalkulation wurden auf der Skizze erfasst. Sobald Sie am Auto weitere markieren, ist die Skizze dafür gesperrt.',
  ],
  'case.edit.calculations.calculationResults': ['Repair cost', 'Reparaturkosten'],
  'calculation.grossCost': ['Repair, gross', 'Reparatur, brutto'],
  'case.edit.calculations.calculatedOn': ['Calculated on', 'Kalkuliert am'],
  'case.edit.calculations.documentRefresh': ['Ask again', 'Erneut abfragen'],
  'calculation.offerOpen': ['Looking for the body shop’s rates …', 'Werkstattsätze werden gesucht …'],
  'zidad.syncingZidad': ['Saving the marked damage …', 'Markierte Schäden werden gespeichert …'],

  'case.edit.results.Parts': ['Parts', 'Ersatzteile'],
  'case.edit.results.LaborRate': ['Labour', 'Arbeitslohn'],
  'case.edit.results.PaintRate': ['Painting', 'Lackierung'],
  'case.edit.results.AdditionalCosts': ['Small parts, extras', 'Kleinersatzteile, Nebenkosten'],
  'case.edit.results.RepairCostsNet': ['Without tax', 'Ohne MwSt.'],
  'case.edit.results.Tax': ['Tax', 'MwSt.'],
  'case.edit.results.RepairCostsGross': ['Including tax', 'Mit MwSt.'],
  'case.edit.results.TaxReplacementParts': ['Tax on old parts', 'Altteilsteuer'],
  'case.edit.results.ClaimsAmountNet': ['Claim without tax', 'Schaden ohne MwSt.'],
  'case.edit.results.ClaimsAmountGross': ['Claim with tax', 'Schaden mit MwSt.'],
  'case.edit.results.NfO': ['New-for-old deduction', 'Neu für alt'],
  'case.edit.results.Appreciation': ['Betterment', 'Wertverbesserung'],
  'case.edit.results.Discount': ['Discounts, counted above', 'Rabatte, oben enthalten'],

  'case.overview.calculations.CreateCalculation': ['New calculation', 'Neue Kalkulation'],
  'case.overview.calculations.CopyCalculation': ['Copy this calculation', 'Diese Kalkulation kopieren'],
  'case.overview.calculations.RenameCalculation': ['Rename this calculation', 'Diese Kalkulation umbenennen'],
  'case.overview.calculations.DeleteCalculation': ['Delete this calculation', 'Diese Kalkulation löschen'],
  'case.overview.calculations.msg.calculation_created.title': ['Calculation created', 'Kalkulation angelegt'],
  'case.overview.calculations.msg.calculation_created.text': [
    'Do you want to go on with the new calculation?',
    'Möchten Sie mit der neuen Kalkulation weiterarbeiten?',
  ],
  'case.overview.calculations.msg.calculation_copied.title': ['Calculation copied', 'Kalkulation kopiert'],
  'case.overview.calculations.msg.calculation_copied.text': [
    'Do you want to go on with the copy?',
    'Möchten Sie mit der Kopie weiterarbeiten?',
  ],
  'case.overview.calculations.msg.sketch_copied.title': ['The sketch is in a copy', 'Die Skizze ist in einer Kopie'],
  'case.overview.calculations.msg.sketch_copied.text': [
    'The copy has only the damage on the sketch, without what you have marked on the car since. Do you want to go on with the copy all the same?',
    'Die Kopie enthält nur die Schäden auf der Skizze, ohne das, was Sie seitdem am Auto markiert haben. Möchten Sie trotzdem mit der Kopie weiterarbeiten?',
  ],
  'case.overview.calculations.error.Create.Title': ['No new calculation', 'Keine neue Kalkulation'],
  'case.overview.calculations.error.Create.Text': [
    'The calculation could not be created. Try again.',
    'Die Kalkulation konnte nicht angelegt werden. Versuchen Sie es noch einmal.',
  ],

  'calculation.notCalculated': ['Not calculated yet', 'Noch nicht kalkuliert'],
  'calculation.notCalculated.Text': [
    'Mark what is damaged. The cost is here when you are done.',
    'Markieren Sie, was beschädigt ist. Danach stehen hier die Kosten.',
  ],
  'calculation.notIdentified': [
    'The vehicle of this case is not identified yet. Parts and prices are known only after that.',
    'Das Fahrzeug dieses Falls ist noch nicht identifiziert. Erst danach sind Teile und Preise bekannt.',
  ],
  'calculation.none': ['This case has no calculation yet.', 'Zu diesem Fall gibt es noch keine Kalkulation.'],
  'calculation.more': ['Calculations of this case', 'Kalkulationen dieses Falls'],
  'calculation.manufacturerInfo': ['Information of the manufacturer', 'Informationen des Herstellers'],
  'calculation.composition': ['What it is made of', 'Zusammensetzung'],
  'calculation.resultSlide': ['Repair cost', 'Kosten'],
  'calculation.totalDiscount': ['Discount on the total', 'Rabatt auf die Summe'],
  'calculation.deductions': ['Deductions without tax', 'Abzüge ohne MwSt.'],
  'calculation.beforeChanges': ['Before your changes', 'Vor Ihren Änderungen'],
  'calculation.ratesUnsaved.Title': ['Not calculated', 'Nicht kalkuliert'],
  'calculation.ratesInvalid': [
    'A number under “Labour and paint” or “Options” is too large or too small. It is marked in its field. Correct it and calculate again.',
    'Eine Zahl bei den Sätzen oder Optionen ist zu groß oder zu klein. Das Feld ist markiert. Berichtigen Sie sie und kalkulieren Sie noch einmal.',
  ],
  'calculation.ratesUnsaved.Text': [
    'A rate or an option was not saved. It is marked in its field. Check its value and the connection, and calculate again.',
    'Ein Satz oder eine Option wurde nicht gespeichert. Das Feld ist markiert. Prüfen Sie den Wert und die Verbindung, und kalkulieren Sie noch einmal.',
  ],
  'calculation.noDrawings': [
    'There are no drawings of this vehicle. With a similar reference vehicle you can mark the damage on its drawings.',
    'Für dieses Fahrzeug gibt es keine Zeichnungen. Mit einem ähnlichen Referenzfahrzeug markieren Sie die Schäden auf dessen Zeichnungen.',
  ],
  'calculation.noDrawings.choose': ['Choose a reference vehicle', 'Referenzfahrzeug wählen'],
  'calculation.documents': ['Documents', 'Dokumente'],
  'calculation.report': ['Calculation report', 'Kalkulationsbericht'],
  'calculation.protocol': ['Calculation protocol', 'Kalkulationsprotokoll'],
  'calculation.documentMissing': ['Not there yet', 'Noch nicht vorhanden'],
  'calculation.otherModel': [
    'Calculated for another vehicle: {model}. For the vehicle of this case, add a new calculation.',
    'Für ein anderes Fahrzeug kalkuliert: {model}. Legen Sie für das Fahrzeug dieses Falls eine neue Kalkulation an.',
  ],
  'calculation.lacksAmounts': [
    'The total lacks the price or the time of at least one part. You find it where you mark the damage.',
    'In der Summe fehlt bei mindestens einem Teil der Preis oder die Zeit. Sie finden es dort, wo Sie den Schaden markieren.',
  ],
  'calculation.twoVersions': [
    'Two versions of one part are charged: {parts}. If the vehicle has only one of them, take out the other.',
    'Zwei Ausführungen eines Teils sind berechnet: {parts}. Hat das Fahrzeug nur eine davon, nehmen Sie die andere heraus.',
  ],
  'calculation.openVersion': [
    'It is still open which version the vehicle has, and with it the price: {parts}. You are asked when you calculate.',
    'Noch ist offen, welche Ausführung das Fahrzeug hat, und damit der Preis: {parts}. Beim Kalkulieren werden Sie danach gefragt.',
  ],
  'calculation.otherRims': [
    'An alloy wheel is charged, though the vehicle has steel wheels: {parts}. Replace the steel wheel, or correct the rims.',
    'Ein Leichtmetallrad ist berechnet, obwohl das Fahrzeug Stahlräder hat: {parts}. Erneuern Sie das Stahlrad, oder berichtigen Sie die Felgen.',
  ],
  'calculation.noTyrePrice': [
    'The price of a new tyre is only an estimate: {parts}. Enter its size or price under “Vehicle”.',
    'Der Preis eines neuen Reifens ist nur geschätzt: {parts}. Tragen Sie unter „Fahrzeug“ seine Größe oder seinen Preis ein.',
  ],
  'calculation.priceOfOther': [
    'The price was entered before another tyre, rim or pane was chosen: {parts}. Empty it for the list price. To keep it, enter it again after calculating.',
    'Der Preis wurde eingetragen, bevor ein anderer Reifen, eine andere Felge oder Scheibe gewählt wurde: {parts}. Löschen Sie ihn, damit der Listenpreis gilt. Soll er bleiben, tragen Sie ihn nach dem Kalkulieren noch einmal ein.',
  ],
  'calculation.otherTread': [
    'The new-for-old deduction was entered at another tread depth: {parts}. Correct it. To keep it, empty it, calculate, and enter it again.',
    '„Neu für alt“ wurde bei einer anderen Profiltiefe eingetragen: {parts}. Korrigieren Sie den Prozentsatz. Soll er bleiben, löschen Sie ihn, kalkulieren Sie, und tragen Sie ihn dann noch einmal ein.',
  ],
  'calculation.comesWithOther': [
    'A new part includes this, but it is charged as entered, too: {parts}. If the vehicle does not need it twice, take it out.',
    'Das ist in einem neuen Teil schon enthalten, wird aber wie eingetragen zusätzlich berechnet: {parts}. Wird es nicht doppelt gebraucht, nehmen Sie es heraus.',
  ],
  'calculation.otherLumpSum': [
    'The lump sum for painting was entered before this part was added or left out: {parts}. Correct it. To keep it, empty it, calculate, and enter it again.',
    'Die Lackierpauschale wurde eingetragen, bevor dieses Teil dazukam oder wegfiel: {parts}. Korrigieren Sie sie. Soll sie bleiben, löschen Sie sie, kalkulieren Sie, und tragen Sie sie dann noch einmal ein.',
  ],
  'calculation.noPaintType': [
    'No paint type is chosen: the paint costs are only an estimate.',
    'Die Lackart fehlt: Die Lackkosten sind nur geschätzt.',
  ],
  'calculation.noPaintType.choose': ['Choose the paint type', 'Lackart wählen'],
  'calculation.formerShop': [
    'This calculation has wages of a body shop that the case no longer names. Take over the rates of the present one, or enter other wages.',
    'Die Kalkulation hat Löhne einer Werkstatt, die der Fall nicht mehr nennt. Übernehmen Sie die Sätze der jetzigen, oder tragen Sie andere Löhne ein.',
  ],
  'calculation.otherInsurer': [
    'This calculation has rates that were agreed with another insurer. Choose those of the present one on the web, or general ones.',
    'Die Kalkulation hat Sätze, die mit einer anderen Versicherung vereinbart sind. Wählen Sie im Web die der jetzigen Versicherung oder allgemeine.',
  ],
  'calculation.otherCover': [
    'An excess is entered, but none for this kind of cover. Check the claim type, or enter the excess in the results, and 0 if there is none.',
    'Eine Selbstbeteiligung ist eingetragen, aber keine für diese Deckungsart. Prüfen Sie die Schadenart, oder tragen Sie die Selbstbeteiligung in den Ergebnissen ein, und 0, wenn es keine gibt.',
  ],
  'calculation.alternativeParts': [
    'On the web, the result with alternative parts was chosen last. This total has the maker’s parts. To settle by the alternatives, enter their amounts in the results. Otherwise choose “Standard” on the web.',
    'Im Web wurde zuletzt das Ergebnis mit Alternativteilen gewählt. Diese Summe enthält die Originalteile. Soll mit Alternativteilen abgerechnet werden, tragen Sie deren Beträge in den Ergebnissen ein. Sonst wählen Sie im Web „Standard“.',
  ],
  'calculation.glassRates': [
    'On the web, this repair is settled by the result “Glass”. This total lacks the rates for glass. To settle by these, enter the amounts of that result in the results. Otherwise choose “Standard” on the web.',
    'Im Web wird diese Reparatur nach dem Ergebnis „Glas“ abgerechnet. Diese Summe ist ohne die Kostensätze für Glas gerechnet. Soll nach diesen abgerechnet werden, tragen Sie die Beträge aus dem Web in den Ergebnissen ein. Sonst wählen Sie im Web „Standard“.',
  ],
  'calculation.repairedDamage': [
    'Previous damage is deducted, but the vehicle’s data name only damage that was repaired. Take the deduction out of the calculation, or enter the damage as unrepaired.',
    'Ein Vorschaden wird abgezogen, in den Fahrzeugdaten stehen aber nur reparierte Schäden. Nehmen Sie den Abzug aus der Kalkulation, oder tragen Sie den Schaden bei den Altschäden ein.',
  ],
  'calculation.glassExcess': [
    'By the cost rates, another excess holds for this glass repair. The result “Glass” on the web shows the claim amount less that excess. Enter it by hand in the results.',
    'Laut Kostensätzen gilt für diese Glasreparatur eine andere Selbstbeteiligung. Den Schadenbetrag nach deren Abzug zeigt im Web das Ergebnis „Glas“. Tragen Sie ihn in den Ergebnissen von Hand ein.',
  ],
  'calculation.unpainted': [
    'The painting of new parts is not included: {parts}. Add it in the part selection, with level 0 if none is needed.',
    'Die Lackierung neuer Teile ist nicht enthalten: {parts}. Ergänzen Sie sie in der Teileauswahl, mit Stufe 0, falls keine nötig ist.',
  ],
  'calculation.workBeside': [
    'Often needed with a new part, but not included in this total: {parts}. If this vehicle needs it, add it in the part selection.',
    'Mit einem neuen Teil oft nötig, aber nicht in dieser Summe: {parts}. Wenn dieses Fahrzeug es braucht, ergänzen Sie es in der Teileauswahl.',
  ],
  'calculation.openInputTax': [
    'A company is paid. Enter whether it deducts input tax: at the vehicle’s owner or, for a total loss, at the leasing company, if there is one. Until then, the claim amount is the one with tax.',
    'Entschädigt wird eine Firma. Tragen Sie ein, ob sie Vorsteuer abzieht: beim Halter oder, bei Totalschaden, bei der Leasinggesellschaft, wenn es eine gibt. Bis dahin gilt der Schadenbetrag mit MwSt.',
  ],
  'calculation.outdated': [
    'Changed since this calculation: {sources}. Calculate again.',
    'Seit dieser Kalkulation geändert: {sources}. Kalkulieren Sie neu.',
  ],
  'calculation.outdated.unknown': [
    'This calculation is out of date. Calculate again.',
    'Diese Kalkulation ist nicht mehr aktuell. Kalkulieren Sie neu.',
  ],
  'calculation.source.damage': ['damage', 'Schäden'],
  'calculation.source.vehicle': ['vehicle', 'Fahrzeug'],
  'calculation.source.rates': ['rates or options', 'Sätze oder Optionen'],
  'calculation.source.excess': ['excess', 'Selbstbeteiligung'],
  'calculation.notCalculated.Marked': [
    'The marked damage is saved. Calculate what it costs.',
    'Die markierten Schäden sind gespeichert. Kalkulieren Sie, was sie kosten.',
  ],
  'calculation.unsent': [
    'Marked damage is kept on this device. It is not in the calculation yet.',
    'Auf diesem Gerät liegen markierte Schäden. Sie sind noch nicht in der Kalkulation.',
  ],
  'calculation.unsent.send': ['Send and calculate', 'Senden und kalkulieren'],
  'calculation.damage': ['Marked damage', 'Markierte Schäden'],
  'calculation.unsent.failed.Title': ['Not sent yet', 'Noch nicht gesendet'],
  'calculation.unsent.failed.Text': [
    'The server could not take the marked damage. Nothing is lost: it stays on this device, and is sent as soon as the server takes it.',
    'Der Server konnte die markierten Schäden nicht übernehmen. Nichts ist verloren: Sie bleiben auf diesem Gerät und werden gesendet, sobald der Server sie annimmt.',
  ],
  'calculation.unsent.lost.Title': ['Mark the damage again', 'Schäden noch einmal markieren'],
  'calculation.unsent.lost.Text': [
    'This calculation was begun again. The damage that was kept on this device belongs to the old one and can no longer be sent.',
    'Diese Kalkulation wurde neu begonnen. Die Schäden auf diesem Gerät gehören zur alten und können nicht mehr gesendet werden.',
  ],
  'calculation.lockedRates.Title': ['Some rates were not taken over', 'Einige Sätze wurden nicht übernommen'],
  'calculation.lockedRates.Text': [
    'The rate set fixes or limits them. Please check the rates and options of the calculation: they show what counts.',
    'Die Kostensatzvorlage gibt sie fest vor oder begrenzt sie. Bitte prüfen Sie die Sätze und Optionen der Kalkulation: Dort steht, was gilt.',
  ],
  'calculation.overruled.Title': ['Somebody else worked on these parts', 'Jemand anderes hat diese Teile bearbeitet'],
  'calculation.overruled.Text': [
    'What they entered stays. What was marked for these parts on this device was left out; look whether something is missing:',
    'Deren Eingaben bleiben. Was auf diesem Gerät für diese Teile markiert war, wurde nicht übernommen; prüfen Sie, ob etwas fehlt:',
  ],
  'calculation.stored': [
    'The case is on this device. You can mark damage and edit rates now, and calculate when it has been sent back.',
    'Der Fall liegt auf diesem Gerät. Schäden markieren und Sätze ändern können Sie jetzt, kalkulieren nach dem Zurücksenden.',
  ],
  'calculation.stored.none': [
    'The case is on this device. A calculation can be made when it has been sent back.',
    'Der Fall liegt auf diesem Gerät. Eine Kalkulation können Sie nach dem Zurücksenden anlegen.',
  ],
  'calculation.offline': [
    'There is no connection. You can mark damage and calculate when it is back.',
    'Es besteht keine Verbindung. Schäden markieren und kalkulieren können Sie, sobald sie wieder da ist.',
  ],
  'calculation.notLoaded': [
    'Parts and drawings could not be loaded. Check the connection and try again.',
    'Teile und Zeichnungen konnten nicht geladen werden. Prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
  'calculation.accountLacks': [
    'Parts and drawings could not be loaded. The account that the server gave for them was refused; it lacks: {names}. Please tell whoever looks after the server.',
    'Teile und Zeichnungen konnten nicht geladen werden. Das Konto, das der Server dafür nennt, wurde abgelehnt; ihm fehlt: {names}. Bitte wenden Sie sich an die Betreuung des Servers.',
  ],
  'calculation.accountRefused': [
    'Parts and drawings could not be loaded. The account that the server gave for them was refused. Please tell whoever looks after the server.',
    'Teile und Zeichnungen konnten nicht geladen werden. Das Konto, das der Server dafür nennt, wurde abgelehnt. Bitte wenden Sie sich an die Betreuung des Servers.',
  ],
  'calculation.notOnDevice': [
    'The drawings for this calculation did not come along. Damage can be marked when the case is back on the server.',
    'Die Zeichnungen zu dieser Kalkulation wurden nicht mitgenommen. Schäden lassen sich markieren, sobald der Fall wieder auf dem Server ist.',
  ],
  'calculation.otherOnDevice.Title': ['Another calculation opens', 'Eine andere Kalkulation wird geöffnet'],
  'calculation.otherOnDevice.Text': [
    'Only the drawings of the calculation that counts for the case came along. What you mark goes there: {name}',
    'Mitgenommen wurden nur die Zeichnungen der Kalkulation, die für den Fall gilt. Was Sie markieren, kommt dorthin: {name}',
  ],
  'calculation.openElsewhere': [
    'This calculation is open in another tab or window. Finish there, or close it, and try again.',
    'Diese Kalkulation ist in einem anderen Tab oder Fenster geöffnet. Arbeiten Sie dort zu Ende oder schließen Sie es, und versuchen Sie es noch einmal.',
  ],
  'calculation.notChecked': [
    'Marked damage was sent more than once, and it could not be checked that it counts only once. Calculate again.',
    'Markierte Schäden wurden mehrmals gesendet, und es ließ sich nicht prüfen, ob sie nur einmal zählen. Kalkulieren Sie noch einmal.',
  ],
  'calculation.equipment.Title': ['Which of these does the car have?', 'Was davon hat das Fahrzeug?'],
  'calculation.equipment.Text': [
    'The price of a marked part depends on it. What you leave unticked counts as not fitted.',
    'Davon hängt der Preis eines markierten Teils ab. Was Sie nicht ankreuzen, gilt als nicht vorhanden.',
  ],
  'calculation.equipment.refused': ['Not taken over', 'Nicht übernommen'],
  'calculation.equipment.failed': [
    'The price of a marked part depends on the car’s equipment, which could not be asked for or stored. Calculate again.',
    'Der Preis eines markierten Teils hängt von der Ausstattung ab, die sich nicht abfragen oder speichern ließ. Kalkulieren Sie noch einmal.',
  ],
  'calculation.notShown': [
    'The part selection could not be opened. Try again.',
    'Die Teileauswahl konnte nicht geöffnet werden. Versuchen Sie es noch einmal.',
  ],
  'calculation.exclusions': [
    'Some of the equipment does not go together. It was left out of the calculation.',
    'Einige Ausstattungen schließen sich gegenseitig aus. Sie wurden nicht mitkalkuliert.',
  ],
  'calculation.newGraphics.Title': ['New graphics', 'Neue Zeichnungen'],
  'calculation.newGraphics.Text': [
    'New graphics are available for this vehicle. Do you want to download them?',
    'Für dieses Fahrzeug gibt es neue Zeichnungen. Möchten Sie sie herunterladen?',
  ],
  'calculation.newGraphics.Download': ['Download', 'Herunterladen'],
} satisfies Texts

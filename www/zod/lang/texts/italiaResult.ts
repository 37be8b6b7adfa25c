import type { Texts } from '../texts.ts'

/** The positions and the summary of an Italian result. */
export default {
  'solvenra.lbl.selectRow': ['Select the row', 'Zeile auswählen'],
  'solvenra.lbl.showInDrawing': ['Show in the drawing', 'In der Zeichnung zeigen'],
  'solvenra.lbl.showDetails': ['Show the details', 'Details zeigen'],
  'vehicleRepair.lbl.italia.errorLaOrMe': [
    'A position has either panel work (LA) or mechanic’s work (ME), not both.',
    'Eine Position hat entweder Blecharbeit (LA) oder Mechanik (ME), nicht beides.',
  ],
  'solvenra.lbl.discountError': [
    'A type of discount needs a percentage. Without a discount, leave the type empty, too.',
    'Zu einer Rabattart gehört ein Prozentsatz. Ohne Rabatt bleibt auch die Art leer.',
  ],
  'solvenra.lbl.descriptionError': ['A position needs a description.', 'Eine Position braucht eine Bezeichnung.'],
  'vehicleRepair.message.doubleManualPosition': [
    'There is already a manual position with this description.',
    'Es gibt schon eine manuelle Position mit dieser Bezeichnung.',
  ],
  'solvenra.lbl.switchDiscountType': ['Switch between percent and amount', 'Zwischen Prozent und Betrag wechseln'],
  'solvenra.lbl.totalGross': ['Total with VAT', 'Gesamt brutto'],
  'solvenra.lbl.totalWithoutEdits': ['Without unsaved rows', 'Ohne geänderte Zeilen'],
  'solvenra.message.typedValuesBack': [
    'Values that you typed into the result were not saved. They are back in their fields, and count once you save.',
    'Werte, die Sie im Ergebnis eingegeben haben, wurden nicht gespeichert. Sie stehen wieder in ihren Feldern und zählen, sobald Sie speichern.',
  ],
  'solvenra.message.ratesNotSaved': [
    'The changed labour rates and discounts could not be saved and don’t count yet. They wait under “Cost rates”.',
    'Die geänderten Löhne und Rabatte wurden nicht gespeichert und zählen noch nicht. Sie warten unter „Kostensätze“.',
  ],
} as const satisfies Texts

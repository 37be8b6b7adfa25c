import type { Texts } from '../texts.ts'

/** The dialogs in which the user says what is to be done with a part or a manual line. */
export default {
  'zozavarudu.lbl.extendedPartSelectionTitle': ['Choose a part and its work', 'Teil und Arbeiten wählen'],
  'zozavarudu.lbl.partselection': ['Part', 'Teil'],
  'vehicleRepair.lbl.repairCode': ['Work', 'Arbeit'],
  'zozavarudu.lbl.side': ['Side', 'Seite'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.number': ['Number', 'Nummer'],
  'zozavarudu.lbl.selectedRcs': ['Selected:', 'Gewählt:'],
  'zozavarudu.lbl.selectedRcs.sides': ['Left / right:', 'Links / rechts:'],
  'vehicleRepair.lbl.positions.noneSelected': ['Nothing is selected', 'Nichts ist gewählt'],
  'vehicleRepair.lbl.inputTypes.hail': ['Hail damage', 'Hagelschaden'],
  'vehicleRepair.lbl.detail.selectRC': [
    'Tick what is to be done with this part.',
    'Haken Sie an, was mit diesem Teil gemacht werden soll.',
  ],
  'zozavarudu.lbl.dropEntries.title': ['Discard your entries?', 'Eingaben verwerfen?'],
  'zozavarudu.lbl.dropEntries.text': [
    'What you have entered in this window will be lost.',
    'Was Sie in diesem Fenster eingegeben haben, geht verloren.',
  ],
  'zozavarudu.lbl.zavodiDudezHits': [
    'Repair manuals found on ZavodiDudez: {0}',
    'Es wurden {0} Reparaturanleitungen auf ZavodiDudez gefunden',
  ],
  'zozavarudu.lbl.whichSide': ['Left or right?', 'Links oder rechts?'],
  'zozavarudu.lbl.workDetails': ['Details', 'Details'],
  'zozavarudu.lbl.show': ['{0}: show details', '{0}: Details anzeigen'],
  'zozavarudu.lbl.deSelect': ['{0}: select or deselect', '{0}: wählen oder abwählen'],
  'zozavarudu.lbl.newExtensionInfo': [
    'Risk work is not entered here. Choose a repair; a replacement can then be added to it as an extension.',
    'Risikoarbeiten werden nicht hier eingegeben. Wählen Sie eine Instandsetzung; ein Ersatz lässt sich dann als Erweiterung hinzufügen.',
  ],

  'zozavarudu.lbl.repairCodes.all': ['All work', 'Alle Arbeiten'],
  'zozavarudu.lbl.repairCodes.short.E': ['Replace', 'Erneuern'],
  'zozavarudu.lbl.repairCodes.short.I': ['Repair', 'Instand\u00ADsetzen'],
  'zozavarudu.lbl.repairCodes.short./': ['Repair by damage', 'Nach Schadenart'],
  'zozavarudu.lbl.repairCodes.short.R': ['Risk work', 'Risikoarbeit'],
  'zozavarudu.lbl.repairCodes.short.L': ['Paint', 'Lackieren'],
  'zozavarudu.lbl.repairCodes.short.M': ['Paint (2nd method)', 'Lackieren (2. Verfahren)'],
  'zozavarudu.lbl.repairCodes.short.C': ['Spot repair', 'Spot-Repair'],
  'zozavarudu.lbl.repairCodes.short.A': ['Remove, refit', 'Aus- und Einbau'],
  'zozavarudu.lbl.repairCodes.short.N': ['Extra costs', 'Nebenkosten'],
  'zozavarudu.lbl.repairCodes.short.K': ['Optional part', 'Wahlteil'],
  'zozavarudu.lbl.repairCodes.short.B': ['Underbody', 'Unterboden'],
  'zozavarudu.lbl.repairCodes.short.O': ['Cavities', 'Hohlräume'],
  'zozavarudu.lbl.repairCodes.short.J': ['Clean', 'Reinigen'],
  'zozavarudu.lbl.repairCodes.short.Q': ['Measure', 'Vermessen'],
  'zozavarudu.lbl.repairCodes.short.P': ['Check', 'Prüfen'],
  'zozavarudu.lbl.repairCodes.short.S': ['Adjust', 'Einstellen'],
  'zozavarudu.lbl.repairCodes.short.T': ['Dismantle', 'Zerlegen'],
  'zozavarudu.lbl.repairCodes.short.D': ['Diagnose', 'Diagnose'],
  'zozavarudu.lbl.repairCodes.short.Z': ['Extra work', 'Zusatzarbeit'],
  'zozavarudu.lbl.repairCodes.short.hail': ['Hail', 'Hagel'],
  'zozavarudu.lbl.repairCodes.short.goodwill': ['Goodwill', 'Kulanz'],

  'vehicleRepair.lbl.search.show': ['Show in the drawing', 'In der Zeichnung zeigen'],
  'zozavarudu.lbl.btn.italia.toInsuranceSelection': ['To the insurer’s data', 'Zu den Versicherungsdaten'],

  'vehicleRepair.lbl.positions.add': ['Add position', 'Position hinzufügen'],
  'vehicleRepair.lbl.positions.edit': ['Edit position', 'Position bearbeiten'],
  'vehicleRepair.lbl.positions.exists': [
    'There is already a position with this description and work.',
    'Es gibt schon eine Position mit dieser Bezeichnung und Arbeit.',
  ],
  'zozavarudu.lbl.addManualRepairProcess': ['Add manual position', 'Manuelle Position hinzufügen'],
} satisfies Texts

import type { Texts } from '../texts.ts'

/** Toolbars, title bar and menus of the part selection. What stands below an icon is short. */
export default {
  'common.btn.backward': ['Back', 'Zurück'],
  'zozavarudu.lbl.toolbar.done': ['Done', 'Fertig'],
  'zozavarudu.lbl.toolbar.discard': ['Discard', 'Verwerfen'],
  'zozavarudu.lbl.mainToolbar.menu': ['Menu', 'Menü'],
  'zozavarudu.lbl.menu.back': ['Back', 'Zurück'],

  'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsInCadv': ['Damage list', 'Schadenliste'],
  'zozavarudu.lbl.toolbar.damage': ['Damage', 'Schäden'],
  'vehicleRepair.lbl.invalidProcesses': ['Not calculated', 'Nicht kalkuliert'],
  'vehicleRepair.lbl.invalidProcessesExist': [
    'Some positions could not be calculated',
    'Einige Positionen konnten nicht kalkuliert werden',
  ],
  'zozavarudu.lbl.constGroupGraphics': ['Parts', 'Teile'],
  'zozavarudu.lbl.toolbar.hail': ['Hail', 'Hagel'],
  'vehicleRepair.lbl.calculationResultPage': ['Calculation', 'Kalkulation'],
  'vehicleRepair.lbl.positions.addAndEdit': ['Add and edit positions', 'Positionen hinzufügen und bearbeiten'],
  'zozavarudu.lbl.toolbar.add': ['Add', 'Neu'],
  'zozavarudu.lbl.constructionGroup': ['Groups', 'Gruppen'],
  'zozavarudu.lbl.sideBySideDisplay': ['Show two drawings side by side', 'Zwei Zeichnungen nebeneinander zeigen'],
  'zozavarudu.lbl.toolbar.sideBySide': ['Two views', '2 Ansichten'],
  'zozavarudu.lbl.pdoHeadline2': ['Interim result', 'Zwischenergebnis'],
  'zozavarudu.lbl.toolbar.total': ['Total', 'Summe'],
  'zozavarudu.lbl.toolbar.constructionTime': ['Built', 'Bauzeit'],
  'zozavarudu.lbl.toolbar.evaluation': ['Valuation', 'Bewertung'],
  'zozavarudu.lbl.toolbar.damageReport': ['Report', 'Bericht'],
  'zozavarudu.lbl.toolbar.decisionWizard': ['Wizard', 'Assistent'],
  'zozavarudu.lbl.toolbar.tips': ['Tips', 'Tipps'],
  'zozavarudu.lbl.toolbar.portal': ['Portal', 'Portal'],
  'zozavarudu.lbl.toolbar.customise': ['Edit bar', 'Anpassen'],

  'zozavarudu.lbl.toolbar.search': ['Search', 'Suchen'],
  'zozavarudu.lbl.toolbar.clearSearch': ['Clear the search', 'Suche leeren'],
  'vehicleRepair.lbl.search.placeholder': ['Search parts', 'Teile suchen'],

  'zozavarudu.lbl.methodSelectionTitle': ['Paint method', 'Lackiermethode'],
  'vehicleRepair.lbl.lacquerMethodEuroLacquer': ['Eurolack', 'Eurolack'],
  'vehicleRepair.lbl.lacquerMethodManufacturerLacquer': ['Manufacturer', 'Hersteller'],
  'vehicleRepair.lbl.lacquerMethodCz': ['CZ', 'CZ'],
  'vehicleRepair.lbl.lacquerMethodCesvimap': ['Cesvimap', 'Cesvimap'],
  'vehicleRepair.lbl.lacquerMethodAZT': ['AZT', 'AZT'],
  'vehicleRepair.lbl.lacquerMethodFullyManualLacquer': ['Manual', 'Manuell'],

  'vehicleRepair.lbl.calculationResult.warning.noValidPositions': [
    'Nothing is marked yet. Choose a damaged part in the drawing.',
    'Es ist noch nichts markiert. Wählen Sie ein beschädigtes Teil in der Zeichnung.',
  ],
  'vehicleRepair.lbl.calculationResult.warning.calculationError': [
    'There is no result yet',
    'Es gibt noch kein Ergebnis',
  ],
  'vehicleRepair.message.calculation.noFullCalculation': [
    'Positions have changed since the last calculation',
    'Seit der letzten Kalkulation wurden Positionen geändert',
  ],

  'zozavarudu.lbl.changeConstructionGroup': ['Choose a construction group', 'Baugruppe wählen'],
  'zozavarudu.tt.showConstructionGroups': ['Show construction groups', 'Baugruppen anzeigen'],
  'zozavarudu.lbl.prevConstGroup': ['Previous construction group', 'Vorherige Baugruppe'],
  'zozavarudu.lbl.nextConstGroup': ['Next construction group', 'Nächste Baugruppe'],
  'zozavarudu.lbl.extentOfDamageWindowTitle': ['Damage list', 'Schadenliste'],
  'vehicleRepair.lbl.manualTable': ['Manual positions', 'Manuelle Positionen'],

  'vehicleRepair.lbl.execCalculation': ['Calculate', 'Kalkulieren'],
  'vehicleRepair.lbl.createNewPosition': ['New position', 'Neue Position'],
  'vehicleRepair.lbl.positions.delete': ['Delete', 'Löschen'],
  'common.tt.chapterActionUndo': ['Undo', 'Rückgängig'],
  'common.tt.chapterActionSave': ['Save', 'Speichern'],
} as const satisfies Texts

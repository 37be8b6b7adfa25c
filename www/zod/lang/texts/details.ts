import type { Texts } from '../texts.ts'

/** The panels that show the fields of a repair position. */
export default {
  'zozavarudu.lbl.measuresTitle': ['Measures', 'Maße'],
  'vehicleRepair.lbl.detail.work': ['Work', 'Arbeit'],
  'vehicleRepair.lbl.detail.part': ['Spare part', 'Ersatzteil'],
  'vehicleRepair.lbl.protocol.additionalCosts': ['Additional costs', 'Nebenkosten'],
  'zozavarudu.lbl.maintenanceMaterialsLabel': ['Material', 'Material'],
  'vehicleRepair.lbl.detail.lacquer': ['Paint', 'Lackierung'],
  'vehicleRepair.lbl.detail.other': ['Other', 'Sonstiges'],

  'zozavarudu.lbl.deSelectPos': ['Do this work', 'Diese Arbeit ausführen'],
  'zozavarudu.lbl.partDetailInfo': ['Prices and work of this part', 'Preise und Arbeiten zu diesem Teil'],
  'zozavarudu.lbl.partNotInGraphics': [
    'This part is not shown in the drawings.',
    'Dieses Teil ist in den Zeichnungen nicht zu sehen.',
  ],
  'zozavarudu.lbl.lackZAVEuroNotAvailable': [
    'This part has no paint data for the chosen paint method. Another method can be chosen in the cost rates.',
    'Für dieses Teil gibt es keine Lackdaten in der gewählten Lackiermethode. Eine andere lässt sich bei den Kostensätzen wählen.',
  ],
  'zozavarudu.lbl.lackHSTNotAvailable': [
    'The manufacturer gives no paint data for this part. Another paint method can be chosen in the cost rates.',
    'Der Hersteller nennt für dieses Teil keine Lackdaten. Eine andere Lackiermethode lässt sich bei den Kostensätzen wählen.',
  ],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.NoLacquerAutomatic': [
    'Paint work is not added by itself.',
    'Lackierarbeiten kommen nicht von selbst hinzu.',
  ],

  'vehicleRepair.lbl.detail.wear': ['Wear', 'Abnutzung'],
  'zozavarudu.lbl.wearGroup': ['Wear group', 'Abnutzungsgruppe'],
  'zozavarudu.lbl.wearGroup.6': ['Group 6', 'Gruppe 6'],
  'zozavarudu.lbl.wearGroup.3': ['Group 3', 'Gruppe 3'],
  'zozavarudu.lbl.wearGroup.1': ['Group 1', 'Gruppe 1'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.wearGroup.info': ['Wear group', 'Abnutzungsgruppe'],
  'zozavarudu.lbl.wearAdditional': ['Additional wear (%)', 'Zusätzliche Abnutzung (%)'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.wearAdditional': ['Additional wear', 'Zusätzliche Abnutzung'],
  'zozavarudu.lbl.wearAge': ['Age (years)', 'Alter (Jahre)'],
  'zozavarudu.lbl.wearMileage': ['Mileage (km)', 'Laufleistung (km)'],

  'zozavarudu.lbl.repair.cb.general': ['General', 'Allgemein'],
  'zozavarudu.lbl.repair.cb.glass': ['Glass', 'Glas'],
  'zozavarudu.lbl.extendedPartSelection.plasticRepair.hardship': ['Size of the damage', 'Größe des Schadens'],
  'zozavarudu.lbl.extendedPartSelection.plasticRepair.hardship.small': ['Small', 'Klein'],
  'zozavarudu.lbl.extendedPartSelection.plasticRepair.hardship.medium': ['Medium', 'Mittel'],
  'zozavarudu.lbl.extendedPartSelection.plasticRepair.hardship.large': ['Large', 'Groß'],
  'zozavarudu.lbl.extentOfDamage.lacquer.tip.info': [
    'Work time, price and paint level follow from these numbers.',
    'Aus diesen Zahlen ergeben sich Arbeitszeit, Preis und Lackstufe.',
  ],
  'zozavarudu.lbl.extentOfDamage.lacquer.tip.info1': [
    'Level 0 means that the repair needs no paint.',
    'Stufe 0 heißt, dass die Instandsetzung ohne Lackierung auskommt.',
  ],

  'mervalo.lbl.bulgehelp.title': ['Work out dent removal', 'Ausbeulen berechnen'],
  'vehicleRepair.lbl.parkingDentsCalculator': ['Work out parking dents', 'Parkdellen berechnen'],
  'zozavarudu.lbl.dlgBtnCavity': ['Cavity protection', 'Hohlraumkonservierung'],
  'zozavarudu.lbl.dlgBtnUndercoat': ['Underbody coating', 'Unterbodenschutz'],
} satisfies Texts

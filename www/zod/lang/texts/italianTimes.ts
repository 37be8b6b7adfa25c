import type { Texts } from '../texts.ts'

/** The Italian insurers' times of a part; bench, additional work and common discount. */
export default {
  'vehicleRepair.lbl.workingLevel': ['Level', 'Stufe'],
  'zozavarudu.lbl.btn.italia.toDefaultSelection': ['To the standard selection', 'Zur Standardauswahl'],
  'zozavarudu.lbl.italia.partInformation': ['Information on the part', 'Informationen zum Teil'],
  'zozavarudu.lbl.italia.ownInputs': ['Price and own times', 'Preis und eigene Zeiten'],
  'zozavarudu.lbl.italia.insuranceTimes': ['Insurers’ times (h)', 'Zeiten der Versicherer (Std.)'],
  'zozavarudu.lbl.italia.easy': ['Easy', 'Leicht'],
  'zozavarudu.lbl.italia.medium': ['Medium', 'Mittel'],
  'zozavarudu.lbl.italia.hard': ['Hard', 'Schwer'],
  'zozavarudu.lbl.italia.replace': ['Replace', 'Erneuern'],
  'zozavarudu.lbl.italia.timeMin': ['Min.', 'Min.'],
  'zozavarudu.lbl.italia.timeAvg': ['Avg.', 'Ø'],
  'zozavarudu.lbl.italia.timeMax': ['Max.', 'Max.'],
  'zozavarudu.lbl.italia.repairCodes.E': ['Replace (LA)', 'Erneuern (LA)'],
  'zozavarudu.lbl.italia.repairCodes.I': ['Repair (LA)', 'Instandsetzen (LA)'],
  'zozavarudu.lbl.italia.repairCodes.A': ['Remove and refit (SR)', 'Aus- und Einbauen (SR)'],
  'zozavarudu.lbl.italia.repairCodes.L': ['Paint (VE)', 'Lackieren (VE)'],
  'zozavarudu.lbl.italia.repairCodes.info.I': ['Repair', 'Instand\u00adsetzen'],
  'zozavarudu.lbl.italia.repairCodes.info.A': ['Remove and refit', 'Aus- und Einbauen'],
  'zozavarudu.lbl.italia.repairCodes.info.L': ['Paint', 'Lackieren'],

  'solvenra.message.timesNotStored': [
    'What you have chosen here is taken over only with OK.',
    'Was Sie hier gewählt haben, wird erst mit OK übernommen.',
  ],
  'solvenra.message.dialogDataFailed': [
    'error retrieving data for additional positions ',
    'Die Daten für Zusatzpositionen konnten nicht geladen werden: ',
  ],

  'solvenra.lbl.time': ['Working time', 'Arbeitszeit'],
  'solvenra.lbl.repairBench.benchType': ['Type of bench', 'Art der Richtbank'],
  'solvenra.lbl.repairBench.benchType.traditional': ['Traditional', 'Herkömmlich'],
  'solvenra.lbl.repairBench.benchType.universal': ['Universal', 'Universal'],
  'solvenra.lbl.repairBench.benchType.other': ['Other', 'Andere'],
  'solvenra.lbl.repairBench.defaultPrice': ['Price', 'Preis'],
  'solvenra.lbl.repairBench.standardTime': ['Standard time', 'Richtzeit'],
  'solvenra.lbl.repairBench.work.none': ['None', 'Keine'],
  'solvenra.lbl.repairBench.work.front': ['Front', 'Vorn'],
  'solvenra.lbl.repairBench.work.back': ['Rear', 'Hinten'],
  'solvenra.lbl.repairBench.work.total': ['Whole body', 'Gesamt'],
  'solvenra.lbl.repairBench.work.strips': ['Pulling', 'Ziehen'],
  'solvenra.lbl.repairBench.time.obstacles': ['Obstacles', 'Hindernisse'],
  'solvenra.lbl.repairBench.time.preparation': ['Preparation', 'Vorbereitung'],

  'solvenra.lbl.additionalWorkingTimeTitle': ['Additional work', 'Zusatzarbeiten'],
  'solvenra.lbl.additionalWorkingTimeColDescription': ['Work', 'Arbeit'],
  'solvenra.lbl.additionalWorkingTimeColAmount': ['Number', 'Anzahl'],
  'solvenra.lbl.additionalWorkingTimeColWorkingTime': ['Each', 'Je'],
  'solvenra.lbl.additionalWorkingTimeFailureBoxInfoFirstPart': ['The number for “', 'Die Anzahl für „'],
  'solvenra.lbl.additionalWorkingTimeFailureBoxInfoSecondPart': ['” can be at most', '“ ist höchstens'],

  'solvenra.lbl.discountDialog.title': ['Discount for the selected rows', 'Rabatt für die gewählten Zeilen'],
  'solvenra.lbl.discountDialog.discountType': ['Type of discount', 'Rabattart'],
  'solvenra.lbl.discountDialog.discountPercentage': ['Percentage', 'Prozentsatz'],
} as const satisfies Texts

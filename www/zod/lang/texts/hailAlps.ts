import type { Texts } from '../texts.ts'

/** The hail panels of Austria and Switzerland. */
export default {
  'zozavarudu.lbl.hailDamagePressLocation': ['Location', 'Lage'],
  'zozavarudu.lbl.hailDamageNoWage': [
    'The cost rates have neither a labour rate for dents nor one for body work.',
    'Die Kostensätze enthalten weder einen Dellenlohn noch einen Karosserielohn.',
  ],

  'zozavarudu.lbl.hailDamageRenewUnpainted': ['Replace, unpainted', 'Erneuern, unlackiert'],
  'zozavarudu.lbl.hailDamageRenewNeedsPaint': [
    'Painting the new part is not included. Add it under “Paint”.',
    'Die Lackierung des Neuteils ist nicht enthalten. Ergänzen Sie sie unter „Lackieren“.',
  ],

  'zozavarudu.lbl.numDents': ['Number of dents', 'Anzahl der Dellen'],
  'zozavarudu.lbl.range020': ['up to 20 mm', 'bis 20 mm'],
  'zozavarudu.lbl.range2130': ['21–30 mm', '21–30 mm'],
  'zozavarudu.lbl.range3145': ['31–45 mm', '31–45 mm'],
  'zozavarudu.lbl.aluminiumPart': ['Aluminium part', 'Aluminiumteil'],
  'zozavarudu.lbl.adhesiveMethod': ['Pulled with adhesive', 'Klebetechnik'],
  'zozavarudu.lbl.hailDamageNoWorkTime': [
    'These dents have no time yet, and so no price. Enter the working time.',
    'Diese Dellen haben noch keine Zeit und daher keinen Preis. Geben Sie die Arbeitszeit ein.',
  ],
  'zozavarudu.lbl.hailDamageCostCompareSwitzerland': ['Costs (?)', 'Kosten (?)'],
  'mervalo.lbl.repairWageLacquerWageTitle': [
    'The cost rates have no labour rate for paint.',
    'Die Kostensätze enthalten keinen Lacklohn.',
  ],

  'zozavarudu.lbl.hailDamageNoMethod': [
    'Without a method the dents get no price. Choose one to enter them.',
    'Ohne Verfahren erhalten die Dellen keinen Preis. Wählen Sie eines, um sie zu erfassen.',
  ],
  'zozavarudu.lbl.hailDamageMethodLocked': [
    'The method stays fixed while the calculation has pressed dents.',
    'Das Verfahren steht fest, solange die Kalkulation gedrückte Dellen enthält.',
  ],
  'zozavarudu.lbl.hailDamagePressDentNumberLess': ['Dents up to 25 mm', 'Dellen bis 25 mm'],
  'zozavarudu.lbl.hailDamagePressDentNumberMore': ['Dents over 25 mm', 'Dellen über 25 mm'],
  'zozavarudu.lbl.hailDamagePressSetupClass': ['Set-up time of this part', 'Rüstzeit für dieses Teil'],
  'zozavarudu.lbl.hailDamagePressAlloyXPerc': ['Light metal ({0} %)', 'Leichtmetall ({0} %)'],
  'zozavarudu.lbl.hailDamagePressAdhesiveTechnologyXPerc': ['Adhesive ({0} %)', 'Klebetechnik ({0} %)'],
  'zozavarudu.lbl.hailDamagePressContainMicroDents': ['Includes micro dents', 'Enthält Mikrodellen'],
  'zozavarudu.lbl.hailDamagePressFinishwork': ['Finishing work', 'Finisharbeiten'],
  'zozavarudu.lbl.hailDamagePressBlockWageFlatPrice': ['Flat price instead, net', 'Stattdessen Pauschale, netto'],
} satisfies Texts

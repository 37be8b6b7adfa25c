import type { Texts } from '../texts.ts'

/** The depreciation: its calculator and its tables. */
export default {
  'common.lbl.depreciationCalculation.title': ['Calculate the diminution in value', 'Wertminderung berechnen'],
  'common.lbl.depreciationCalculationButton.savedData': [
    'The diminution in value has been saved.',
    'Die Wertminderung wurde gespeichert.',
  ],
  'vehicleRepair.lbl.calculationResultPageProtocolVat': ['VAT', 'MwSt.'],
  'vehicleRepair.lbl.vatRateSpecifiedByZavPercent': ['{0} %', '{0} %'],
  'vehicleRepair.lbl.depreciationCalculation.NP': ['Price when new (NP)', 'Neupreis (NP)'],
  'vehicleRepair.lbl.depreciationCalculation.VW': ['Realisable value (VW)', 'Veräußerungswert (VW)'],
  'vehicleRepair.lbl.depreciationCalculation.RK': ['Repair cost (RK)', 'Reparaturkosten (RK)'],
  'vehicleRepair.lbl.depreciationCalculation.SU': ['Extent of damage (SU)', 'Schadenumfang (SU)'],
  'vehicleRepair.lbl.depreciationCalculation.AK': ['Age in months', 'Alter in Monaten'],
  'vehicleRepair.lbl.depreciationCalculation.FM': ['Marketability (FM)', 'Marktgängigkeit (FM)'],
  'vehicleRepair.lbl.depreciationCalculation.FV': ['Previous damage (FV)', 'Vorschaden (FV)'],
  'vehicleRepair.lbl.depreciationCalculation.LK': ['Labour cost (LK)', 'Lohnkosten (LK)'],
  'vehicleRepair.lbl.depreciationCalculation.MK': ['Material cost (MK)', 'Materialkosten (MK)'],
  'vehicleRepair.lbl.depreciationCalculation.Markt': ['Market (MW)', 'Marktlage (MW)'],
  'vehicleRepair.lbl.depreciationCalculation.oldDamage': ['Old damage (KF)', 'Altschaden (KF)'],
  'vehicleRepair.lbl.depreciationCalculation.PWert4': ['Damage class in percent (P)', 'Schadenklasse in Prozent (P)'],
  'vehicleRepair.lbl.depreciationCalculation.reprocurementValue': [
    'Replacement value (VBW)',
    'Wiederbeschaffungswert (VBW)',
  ],
  'vehicleRepair.lbl.depreciationCalculation.label': ['Diminution in value', 'Wertminderung'],
  'vehicleRepair.lbl.depreciationCalculation.compute': ['Calculate', 'Berechnen'],
  'vehicleRepair.lbl.depreciationCalculation.formula': ['Formula', 'Formel'],
  'vehicleRepair.lbl.depreciationCalculation.samples': [
    'Factors, damage classes and limits are sample values.',
    'Faktoren, Schadenklassen und Grenzen sind Beispielwerte.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.ofCase': [
    'The case has another amount, which stays. If this result is to count, enter it there on the page “Results”.',
    'Im Fall steht ein anderer Betrag, der bleibt. Soll dieses Ergebnis gelten, tragen Sie es dort auf der Seite „Ergebnisse“ ein.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.result.notCalculated': [
    'The diminution in value has not been calculated yet.',
    'Die Wertminderung wurde noch nicht berechnet.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.title.MFM': ['MFM method', 'MFM-Methode'],
  'vehicleRepair.lbl.depreciationCalculation.title.BVSK': ['BVSK method', 'BVSK-Methode'],
  'vehicleRepair.lbl.depreciationCalculation.title.HW': ['HW method', 'HW-Methode'],
  'vehicleRepair.lbl.depreciationCalculation.title.RS': ['RS method', 'RS-Methode'],
  'vehicleRepair.lbl.depreciationCalculation.legend.MFM': [
    '(VW / 100 + VW / NP × RK × SU × AK) × FM × FV\nAK is a factor that falls with the age.',
    '(VW / 100 + VW / NP × RK × SU × AK) × FM × FV\nAK ist ein Faktor, der mit dem Alter sinkt.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.legend.BVSK': ['VBW × KF × (P + MW) / 100', 'VBW × KF × (P + MW) / 100'],
  'vehicleRepair.lbl.depreciationCalculation.legend.HW': [
    'X × (VW + RK) / 100\nX is the sum of three percentages: for the age, for RK against VW, and for LK against MK.',
    'X × (VW + RK) / 100\nX ist die Summe dreier Prozentsätze: für das Alter, für RK zu VW und für LK zu MK.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.legend.RS': [
    'X × (VW + RK) / 100\nX is 3 to 7, by the age and by RK against VW. It is 0 once RK reaches 91 % of VW.',
    'X × (VW + RK) / 100\nX beträgt 3 bis 7, je nach Alter und RK zu VW. Ab RK von 91 % des VW ist X gleich 0.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.configValuesMissing': [
    'The server has no constants for the diminution in value. Please tell your administrator.',
    'Auf dem Server fehlen die Konstanten für die Wertminderung. Bitte wenden Sie sich an Ihre Administration.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.noNumericValues': [
    'Please give a number in every field of the method, and no negative amount. Then choose Calculate.',
    'Bitte geben Sie in jedem Feld der Methode eine Zahl an, keine negativen Beträge, und wählen Sie dann „Berechnen“.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.noResult': [
    'The method has no result for these values. Check the age and the amounts, or choose another method.',
    'Die Methode hat für diese Werte kein Ergebnis. Prüfen Sie Alter und Beträge oder wählen Sie eine andere Methode.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.result.outdated': [
    'Entries had changed since the calculation. The diminution in value is now worked out from them: please check it, then choose OK again.',
    'Seit der Berechnung wurden Angaben geändert. Die Wertminderung ist nun daraus neu berechnet: Bitte prüfen und noch einmal OK wählen.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.newprice': [
    'The price when new must not be 0.',
    'Der Neupreis darf nicht 0 sein.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.realizableValue': [
    'The realisable value must not be 0.',
    'Der Veräußerungswert darf nicht 0 sein.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.materialCost': [
    'The material cost must not be 0.',
    'Die Materialkosten dürfen nicht 0 sein.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.error.workCost': [
    'The labour cost must not be 0.',
    'Die Lohnkosten dürfen nicht 0 sein.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.BVSK.1': [
    'The method finds no diminution in value for these entries.',
    'Die Methode ergibt für diese Werte keine Wertminderung.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.HW.1': [
    'The method is not meant for vehicles of this age.',
    'Die Methode ist für Fahrzeuge dieses Alters nicht vorgesehen.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.HW.2': [
    'The vehicle has kept too little of its price for this method.',
    'Der Wert des Fahrzeugs ist für diese Methode im Verhältnis zum Neupreis zu gering.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.HW.3': [
    'The damage is too slight for this method.',
    'Der Schaden ist für diese Methode zu gering.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.RS.1': [
    'The damage is too slight for this method.',
    'Der Schaden ist für diese Methode zu gering.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.RS.2': [
    'The repair costs too much of the vehicle’s value for this method.',
    'Die Reparatur ist für diese Methode im Verhältnis zum Fahrzeugwert zu teuer.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.RS.3': [
    'The vehicle has kept too little of its price for this method.',
    'Der Wert des Fahrzeugs ist für diese Methode im Verhältnis zum Neupreis zu gering.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.other': [
    'The method does not suit this case.',
    'Die Methode passt nicht zu diesem Fall.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.exclusion.unread': [
    'Whether the method suits this case could not be checked.',
    'Ob die Methode zu diesem Fall passt, konnte nicht geprüft werden.',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.demandHigh': ['In demand', 'Gefragt'],
  'vehicleRepair.lbl.depreciationCalculation.option.demandNormal': ['Normal', 'Normal'],
  'vehicleRepair.lbl.depreciationCalculation.option.demandLow': ['Hard to sell', 'Schwer verkäuflich'],
  'vehicleRepair.lbl.depreciationCalculation.option.demandVeryLow': ['Very hard to sell', 'Sehr schwer verkäuflich'],
  'vehicleRepair.lbl.depreciationCalculation.option.damageNone': ['None', 'Keiner'],
  'vehicleRepair.lbl.depreciationCalculation.option.damageSlight': ['Slight', 'Gering'],
  'vehicleRepair.lbl.depreciationCalculation.option.damageMedium': ['Medium', 'Mittel'],
  'vehicleRepair.lbl.depreciationCalculation.option.damageHeavy': ['Heavy', 'Erheblich'],
  'vehicleRepair.lbl.depreciationCalculation.option.paintOnly': ['Paintwork only', 'Nur Lackierarbeiten'],
  'vehicleRepair.lbl.depreciationCalculation.option.boltedParts': [
    'Bolted parts replaced',
    'Geschraubte Teile ersetzt',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.panelsRepaired': [
    'Body panels straightened',
    'Karosseriebleche instand gesetzt',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.weldedParts': [
    'Welded parts replaced',
    'Geschweißte Teile ersetzt',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.axleParts': [
    'Welded parts and axle parts replaced',
    'Geschweißte Teile und Achsteile ersetzt',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.structure': [
    'Load-bearing parts straightened or replaced',
    'Tragende Teile gerichtet oder ersetzt',
  ],
  'vehicleRepair.lbl.depreciationCalculation.option.frame': [
    'Frame or floor replaced on the straightening bench',
    'Rahmen oder Boden auf der Richtbank ersetzt',
  ],
} satisfies Texts

import type { Texts } from '../texts.ts'

/** The hail panel: its frame, the comparison of costs, and the method BVAT. */
export default {
  'vehicleRepair.lbl.civd.method': ['CIVD', 'CIVD'],
  'vehicleRepair.lbl.huk.method': ['HUK', 'HUK'],
  'zozavarudu.btn.asDefaultMethod': ['Use as default', 'Als Standard'],
  'zozavarudu.lbl.asDefaultMethod.title': ['Default method', 'Standardverfahren'],
  'zozavarudu.lbl.asDefaultMethod.done': [
    'New hail calculations now start with this method.',
    'Neue Hagelkalkulationen beginnen nun mit diesem Verfahren.',
  ],

  'zozavarudu.lbl.hailDamageCostCompare': ['Comparison of costs', 'Kostenvergleich'],
  'zozavarudu.lbl.hailDamageCostCompareRenew': ['Replace', 'Erneuern'],
  'zozavarudu.lbl.hailDamageCostCompareRenewPriceWithLack': ['With paint preparation', 'Mit Lackvorbereitung'],
  'zozavarudu.lbl.hailDamageCostCompareRenewPriceWithoutLack': ['Without paint preparation', 'Ohne Lackvorbereitung'],
  'zozavarudu.lbl.hailDamageCostCompareTipInfo': [
    'Net amounts for this part alone. The open tab is what gets stored.',
    'Nettobeträge nur für dieses Teil. Gespeichert wird der geöffnete Reiter.',
  ],
  'zozavarudu.lbl.hailDamageCostCompareRenewSeeCostCompare': [
    'The part is replaced. The comparison shows what that costs.',
    'Das Teil wird erneuert. Was das kostet, zeigt der Kostenvergleich.',
  ],
  'zozavarudu.lbl.hailDamageRenewInfo': [
    'The part is replaced. The result of the calculation shows what that costs.',
    'Das Teil wird erneuert. Was das kostet, zeigt das Ergebnis der Kalkulation.',
  ],
  'zozavarudu.lbl.hailDamageComparing': ['Being calculated', 'Wird berechnet'],
  'zozavarudu.lbl.hailDamageCompareFailed': [
    'The amount could not be fetched. Your entries can be stored all the same.',
    'Der Betrag ließ sich nicht abrufen. Ihre Eingaben lassen sich trotzdem speichern.',
  ],
  'vehicleRepair.lbl.measuresRequired': [
    'Enter the length and width of the part to see this amount.',
    'Geben Sie Länge und Breite des Teils ein, um diesen Betrag zu sehen.',
  ],
  'vehicleRepair.lbl.updateMeasures': ['Apply measures', 'Maße übernehmen'],

  'zozavarudu.lbl.hailDamageCostComparePressBVAT': ['Press out, BVAT', 'Drücken, BVAT'],
  'zozavarudu.lbl.hailDamageCostComparePrePressBVAT': ['With paint, BVAT', 'Vordrücken, BVAT'],
  'zozavarudu.lbl.hailDamagePressDentNumber': ['Number of dents', 'Anzahl der Dellen'],
  'zozavarudu.lbl.hailDamageLosesPaint': [
    'The painting chosen for this part is left out. If it is still needed, choose “{0}”.',
    'Die gewählte Lackierung dieses Teils entfällt. Wird sie noch gebraucht, wählen Sie „{0}“.',
  ],
  'vehicleRepair.lbl.dentsCountExceeded': [
    'The method covers up to {0} dents of this size. Check whether pressing is still possible.',
    'Das Verfahren gilt bis {0} Dellen dieser Größe. Prüfen Sie, ob Drücken noch möglich ist.',
  ],
  'zozavarudu.lbl.hailDamageNoTableTime': [
    'The table has no time for these dents. Enter your own time or a lump sum.',
    'Die Tabelle hat für diese Dellen keine Zeit. Geben Sie eine eigene Zeit oder einen Pauschallohn ein.',
  ],
  'zozavarudu.lbl.hailDamagePressPartLocation': ['The part lies', 'Lage des Teils'],
  'zozavarudu.lbl.hailDamagePressLocationVertical': ['Vertical', 'Senkrecht'],
  'zozavarudu.lbl.hailDamagePressLocationHorizontal': ['Horizontal', 'Waagerecht'],
  'zozavarudu.lbl.hailDamagePressDentsSize': ['Size of dents (mm)', 'Dellengröße (mm)'],
  'zozavarudu.lbl.hailDamagePressAdditionLM': ['Light metal', 'Leichtmetall'],
  'zozavarudu.lbl.hailDamagePressAdhesiveTechnologyBVAT': ['Pulled with adhesive', 'Klebetechnik'],
  'zozavarudu.lbl.hailDamagePressOutOfReach': ['Hard to reach', 'Schwer zugänglich'],
  'zozavarudu.lbl.hailDamagePressSetupTime': ['Set-up time (once per vehicle)', 'Rüstzeit (einmal je Fahrzeug)'],
  'zozavarudu.lbl.hailDamagePressFinishPerPart': ['Finish of this part', 'Finish für dieses Teil'],
  'zozavarudu.lbl.hailDamageBVATFinishHint': [
    'The finish is paid only for parts that are not painted afterwards.',
    'Das Finish zählt nur für Teile, die danach nicht lackiert werden.',
  ],
  'zozavarudu.lbl.timeType': ['Entered as', 'Eingabe als'],
  'zozavarudu.lbl.hailDamagePressWorkTimeBVAT': ['Own time, before supplements', 'Eigene Zeit ohne Zuschläge'],
  'zozavarudu.lbl.hailDamagePressAllowanceBVAT': ['Lump sum, with supplements', 'Pauschallohn samt Zuschlägen'],
  'zozavarudu.lbl.hailDamagePressWorkTimeDef': ['Time by the table', 'Zeit laut Tabelle'],
  'zozavarudu.lbl.hailDamagePressWorkWageDef': ['Labour by the table', 'Lohn laut Tabelle'],
  'zozavarudu.lbl.hailDamagePressWorkWageDefBVATHint': [
    'With the ticked supplements. It counts as long as no lump sum above 0 is entered.',
    'Mit den gewählten Zuschlägen. Er gilt, solange kein Pauschallohn über 0 eingegeben ist.',
  ],
  'zozavarudu.lbl.hailDamagePressWorkTimeTotal': ['Time with supplements', 'Zeit mit Zuschlägen'],

  'zozavarudu.lbl.hailDamagePrePressLackTime': ['Painting time', 'Lackierzeit'],
  'zozavarudu.lbl.hailDamagePrePressLacquerFlat': ['Flat price of painting, net', 'Lackierpauschale, netto'],
  'zozavarudu.lbl.hailDamagePrePressCalculation': ['Times', 'Zeiten'],
  'zozavarudu.lbl.hailDamagePrePressWorkTime': ['Pressing', 'Vordrücken'],
  'zozavarudu.lbl.hailDamagePrePressLackVZ': ['Paint preparation', 'Lackvorbereitung'],
  'zozavarudu.lbl.hailDamagePrePressTotalTime': ['Total time', 'Gesamtzeit'],
  'zozavarudu.lbl.hailDamagePrePressLacquerGlobalFlat': [
    'The cost rates have no paint labour by time, so the painting of one part cannot be compared.',
    'Die Kostensätze enthalten keinen Lacklohn nach Zeit; die Lackierung eines Teils lässt sich daher nicht vergleichen.',
  ],
  'zozavarudu.lbl.hailDamagePrePressLacquerGlobalMaterialFlat': [
    'Without paint material: the cost rates have one flat amount for it.',
    'Ohne Lackmaterial: Die Kostensätze enthalten dafür eine Pauschale.',
  ],
} satisfies Texts

import type { Texts } from '../texts.ts'

/** The hail methods German Commission, HUK and CIVD, and the change from the earlier method. */
export default {
  'zozavarudu.lbl.hailDamageCostComparePressGerComm': ['Press out, Commission', 'Drücken, Kommission'],
  'zozavarudu.lbl.hailDamageCostComparePrePressGerComm': ['With paint, Commission', 'Vorziehen, Kommission'],
  'zozavarudu.lbl.hailDamagePressWorkTime': ['Own time', 'Eigene Zeit'],
  'zozavarudu.lbl.hailDamagePressAllowance': ['Lump sum, net', 'Pauschallohn, netto'],
  'zozavarudu.lbl.hailDamagePrePullWorkTime': ['Pulling', 'Vorziehen'],

  'vehicleRepair.lbl.huk': ['HUK', 'HUK'],
  'zozavarudu.lbl.hailDamageCostComparePrePressHUK': ['With paint, HUK', 'Vordrücken, HUK'],
  'zozavarudu.lbl.hailDamageCostComparePrePresse': ['Press out, then paint', 'Vordrücken'],
  'vehicleRepair.lbl.huk.alu-tell': ['Aluminium part', 'Aluminiumteil'],
  'vehicleRepair.lbl.huk.rustzeit': ['Set-up, once', 'Rüstzeit, einmalig'],
  'vehicleRepair.lbl.huk.finish': ['Finish, once', 'Finish, einmalig'],
  'vehicleRepair.lbl.huk.fehlerauslese': ['Fault read-out, once', 'Fehlerauslese, einmalig'],
  'zozavarudu.lbl.hailDamagePaidWith': [
    'For the whole vehicle, charged with:',
    'Für das ganze Fahrzeug, berechnet bei:',
  ],
  'vehicleRepair.lbl.huk.preis': ['Lump sum, net', 'Pauschallohn, netto'],
  'vehicleRepair.lbl.hours': ['hours', 'Stunden'],
  'vehicleRepair.lbl.huk.noTablePrice': [
    'The table has no price for dents of this size. Choose another size or enter a lump sum.',
    'Die Tabelle hat für Dellen dieser Größe keinen Preis. Wählen Sie eine andere Größe oder geben Sie einen Pauschallohn ein.',
  ],

  'vehicleRepair.lbl.civd.tabTitle': ['Repair and paint', 'Instandsetzen mit Lack'],
  'vehicleRepair.lbl.civd.dentsPerSquareMeter': ['Dents per m²', 'Dellen je m²'],
  'vehicleRepair.lbl.civd.surface': ['Damaged surface', 'Beschädigte Fläche'],
  'vehicleRepair.lbl.civd.surfaceEntry': ['up to {0} m²', 'bis {0} m²'],
  'vehicleRepair.lbl.civd.avgDentSize': ['Average size of dents', 'Mittlere Dellengröße'],
  'vehicleRepair.lbl.civd.avgDentSizeEntry': ['{0} cm', '{0} cm'],
  'vehicleRepair.lbl.civd.lacquerWarning': [
    'CIVD needs a labour rate for paint by time, without material. Change the cost rates to get an amount.',
    'CIVD braucht einen Lacklohn nach Zeit, ohne Material. Ändern Sie die Kostensätze, um einen Betrag zu erhalten.',
  ],
  'vehicleRepair.lbl.civd.invalid': [
    'The CIVD tables have no amount for these entries. Check them, or count the dents by another method.',
    'Die CIVD-Tabellen haben für diese Angaben keinen Betrag. Prüfen Sie sie, oder erfassen Sie die Dellen nach einem anderen Verfahren.',
  ],
  'vehicleRepair.lbl.civd.renewInfo': [
    'With so many dents of this size, replacing the part is advised.',
    'Bei so vielen Dellen dieser Größe wird empfohlen, das Teil zu erneuern.',
  ],

  'zozavarudu.lbl.hailDamageMethodOfOthers': [
    'Fixed while other parts have hail damage.',
    'Fest wegen Hagelschäden an anderen Teilen.',
  ],
  'zozavarudu.lbl.hailDamageMigrateLegacy': ['Change method', 'Verfahren umstellen'],
  'zozavarudu.lbl.hailDamageMigrateLegacyInfo': [
    'This calculation mixes two methods. Choose the one that all its hail damage is to be counted by. Dents and flat amounts stay. The converted positions lose the times entered by hand, and what you have not yet confirmed in the open dialog is discarded.',
    'Diese Kalkulation mischt zwei Verfahren. Wählen Sie das, nach dem alle Hagelschäden berechnet werden sollen. Dellen und Pauschalen bleiben. Die umgestellten Positionen verlieren von Hand eingegebene Zeiten; was Sie im offenen Dialog noch nicht bestätigt haben, wird verworfen.',
  ],
  'zozavarudu.lbl.hailDamageMigrateLegacyDoneBVAT': [
    'All hail damage is now counted by BVAT. The converted parts count as horizontal, with dents of 20 mm: please check them.',
    'Alle Hagelschäden werden nun nach BVAT berechnet. Die umgestellten Teile gelten als waagerecht, mit Dellen von 20 mm: Bitte prüfen Sie sie.',
  ],
  'zozavarudu.lbl.hailDamageMigrateLegacyDoneGerComm': [
    'All hail damage is now counted by the German Commission method.',
    'Alle Hagelschäden werden nun nach dem Verfahren der Deutschen Kommission berechnet.',
  ],
  'zozavarudu.lbl.hailDamageMigrateLegacyDoneHUK': [
    'All hail damage is now counted by HUK, with dents of 20 mm. Please check the sizes and the extras.',
    'Alle Hagelschäden werden nun nach HUK berechnet, mit Dellen von 20 mm. Bitte prüfen Sie Größen und Zuschläge.',
  ],
} satisfies Texts

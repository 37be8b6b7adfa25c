import type { Texts } from '../texts.ts'

/** Help, release notes, statistics, comments, settings and the damage report. */
export default {
  'common.lbl.help': ['Help', 'Hilfe'],
  'common.lbl.helpForPage': ['Help on this page', 'Hilfe zu dieser Seite'],
  'common.lbl.level': ['Level', 'Stufe'],
  'common.lbl.level.basics': ['Basics', 'Grundlagen'],
  'common.lbl.level.advanced': ['Advanced', 'Fortgeschritten'],
  'common.lbl.level.expert': ['Expert', 'Experte'],
  'common.message.helpNotFound': [
    'Nothing found. Try another word.',
    'Nichts gefunden. Versuchen Sie ein anderes Wort.',
  ],
  'common.lbl.releasenotes': ['Release notes', 'Versionshinweise'],
  'common.lbl.releasenotes.title': ['New in', 'Neu in'],
  'common.lbl.releasenotes.showonstartup': ['Do not show after signing in', 'Nach der Anmeldung nicht anzeigen'],
  'common.lbl.sqlStatisticsDialog': ['SQL statistics', 'SQL-Statistik'],
  'common.lbl.sqlStatisticsOff': ['Switch SQL statistics off', 'SQL-Statistik ausschalten'],
  'common.message.typedUnsaved': [
    'Your entries are not saved yet. Press Escape or go back once more to discard them.',
    'Ihre Eingaben sind noch nicht gespeichert. Drücken Sie noch einmal Escape oder Zurück, um sie zu verwerfen.',
  ],
  'common.message.vinNotChecked': [
    'The check digits of the VIN could not be checked.',
    'Die Prüfziffern der FIN konnten nicht geprüft werden.',
  ],

  'common.lbl.comment.success': ['The comment is saved', 'Der Kommentar ist gespeichert'],
  'vehicleRepair.lbl.search.dvnComment': ['Comment on this part', 'Kommentar zu diesem Teil'],

  'vehicleRepair.lbl.settingsZidAd': ['Part selection', 'Teileauswahl'],
  'vehicleRepair.lbl.settingsForUser': ['Your own settings', 'Ihre persönlichen Einstellungen'],

  'vehicleRepair.lbl.dlgDmgReport_damagedescription': ['Description of the damage', 'Schadenbeschreibung'],
  'vehicleRepair.lbl.dlgDmgReport_accidentdescription': ['Description of the accident', 'Unfallhergang'],
  'vehicleRepair.lbl.vehiclegrafic': ['Points of impact (front at the top)', 'Anstoßpunkte (vorn ist oben)'],
  'vehicleRepair.lbl.impactPoint.1_1': ['Front left corner', 'Ecke vorn links'],
  'vehicleRepair.lbl.impactPoint.1_2': ['Front, left', 'Front links'],
  'vehicleRepair.lbl.impactPoint.1_3': ['Front, middle', 'Front Mitte'],
  'vehicleRepair.lbl.impactPoint.1_4': ['Front, right', 'Front rechts'],
  'vehicleRepair.lbl.impactPoint.1_5': ['Front right corner', 'Ecke vorn rechts'],
  'vehicleRepair.lbl.impactPoint.2_1': ['Left side, front', 'Linke Seite vorn'],
  'vehicleRepair.lbl.impactPoint.2_5': ['Right side, front', 'Rechte Seite vorn'],
  'vehicleRepair.lbl.impactPoint.3_1': ['Left side, middle', 'Linke Seite Mitte'],
  'vehicleRepair.lbl.impactPoint.3_5': ['Right side, middle', 'Rechte Seite Mitte'],
  'vehicleRepair.lbl.impactPoint.4_1': ['Left side, rear', 'Linke Seite hinten'],
  'vehicleRepair.lbl.impactPoint.4_5': ['Right side, rear', 'Rechte Seite hinten'],
  'vehicleRepair.lbl.impactPoint.5_1': ['Rear left corner', 'Ecke hinten links'],
  'vehicleRepair.lbl.impactPoint.5_2': ['Rear, left', 'Heck links'],
  'vehicleRepair.lbl.impactPoint.5_3': ['Rear, middle', 'Heck Mitte'],
  'vehicleRepair.lbl.impactPoint.5_4': ['Rear, right', 'Heck rechts'],
  'vehicleRepair.lbl.impactPoint.5_5': ['Rear right corner', 'Ecke hinten rechts'],
} as const satisfies Texts

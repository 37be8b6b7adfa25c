import type { Texts } from '../texts.ts'

/** The older page of the part selection, and the stand-in for its component. */
export default {
  'vehicleRepair.lbl.graphicPartSelection': ['Graphical part selection', 'Grafische Teileauswahl'],
  'common.btn.btnIFLShortCut': ['IFL positions', 'IFL-Positionen'],
  'vehicleRepair.tt.documentShowAndPrint': ['Show and print', 'Anzeigen und drucken'],
  'vehicleRepair.message.lacquerTypeChanged': [
    'The paint method has changed. Please check the levels of the paint positions.',
    'Die Lackiermethode wurde gewechselt. Bitte prüfen Sie die Lackstufen der Positionen.',
  ],
  'vehicleRepair.message.lacquerTypeChangedNissan': [
    'The paint method has changed, since this manufacturer asks for its own.',
    'Die Lackiermethode wurde gewechselt, da dieser Hersteller seine eigene vorschreibt.',
  ],
  'vehicleRepair.message.lacquerTypeChangedRepair': [
    'The paint method has changed, since the former one has no times for this repair.',
    'Die Lackiermethode wurde gewechselt, da die bisherige für diese Reparatur keine Zeiten hat.',
  ],
  'zozavarudu.message.visualInfoIsOpen': [
    'Please close the open pictures first.',
    'Bitte schließen Sie zuerst die geöffneten Bilder.',
  ],
  'zozavarudu.message.olderPageWithoutDrawings': [
    'There are no drawings of this vehicle. To enter positions, choose “Open” in the list of contracts.',
    'Zu diesem Fahrzeug gibt es keine Zeichnungen. Positionen erfassen Sie über „Öffnen“ in der Liste der Vorgänge.',
  ],

  'mervalo.lbl.component.group': ['Construction group', 'Baugruppe'],
  'mervalo.lbl.component.part': ['Part', 'Teil'],
  'mervalo.lbl.component.choosePart': ['Choose a part …', 'Teil wählen …'],
  'mervalo.lbl.component.zoomIn': ['Zoom in', 'Vergrößern'],
  'mervalo.lbl.component.zoomOut': ['Zoom out', 'Verkleinern'],
  'mervalo.lbl.component.flags': ['Pictures and notes: {0}', 'Bilder und Hinweise: {0}'],
  'mervalo.lbl.component.price': ['Price', 'Preis'],
  'mervalo.lbl.component.codes': ['Codes', 'Codes'],
  'mervalo.lbl.component.photos': ['Photos', 'Fotos'],
  'mervalo.lbl.component.italianTimes': ['Times', 'Zeiten'],
  'mervalo.lbl.component.positions': ['Positions', 'Positionen'],
  'mervalo.lbl.component.search': ['Search positions', 'Positionen suchen'],
  'mervalo.lbl.component.standardTime': ['standard', 'Vorgabe'],
  'mervalo.lbl.component.missingTime': ['missing', 'fehlt'],
  'mervalo.lbl.component.edit': ['Edit', 'Ändern'],
  'mervalo.lbl.component.noPositions': [
    'No positions yet. Tap a part in the drawing.',
    'Noch keine Positionen. Tippen Sie auf ein Teil in der Zeichnung.',
  ],
  'mervalo.lbl.component.noMatch': ['No position has this name.', 'Keine Position hat diesen Namen.'],
  'mervalo.lbl.component.wrongTime': [
    '{0}: enter hours from 0 to 999, or nothing for the standard time.',
    '{0}: Geben Sie Stunden von 0 bis 999 ein, oder nichts für die Vorgabezeit.',
  ],
  'mervalo.lbl.component.wrongRepairTime': [
    '{0}: enter how many hours it takes, from 0 to 999.',
    '{0}: Geben Sie ein, wie viele Stunden sie dauert, von 0 bis 999.',
  ],
  'mervalo.lbl.component.removeTitle': ['Remove position', 'Position entfernen'],
  'mervalo.lbl.component.removeQuestion': [
    'This position will be removed. Continue?',
    'Diese Position wird entfernt. Fortfahren?',
  ],
  'mervalo.lbl.component.total': ['Total without VAT', 'Summe ohne MwSt.'],
  'mervalo.lbl.component.notCalculated': ['not calculated yet', 'noch nicht kalkuliert'],
} as const satisfies Texts

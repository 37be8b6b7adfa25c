import type { Texts } from '../texts.ts'

/** The trial pages of the part selection. */
export default {
  'mervalo.lbl.menu.trialModules': ['Trial: panels', 'Erprobung: Bedienfelder'],
  'mervalo.lbl.menu.trialSvg': ['Trial: drawings', 'Erprobung: Zeichnungen'],
  'vehicleRepair.lbl.graphicPartSelection': ['Graphical part selection', 'Grafische Teileauswahl'],
  'mervalo.lbl.trial.searchHelp': ['Search help', 'Suchhilfe'],
  'mervalo.lbl.trial.dentHelp': ['Dent help', 'Ausbeulhilfe'],
  'mervalo.lbl.trial.storesNothing': [
    'For trying only: nothing is stored.',
    'Nur zum Ausprobieren: Es wird nichts gespeichert.',
  ],
  'mervalo.lbl.trial.gestures': ['Move and zoom', 'Verschieben und zoomen'],
  'mervalo.lbl.trial.groups': ['Assembly Groups:', 'Baugruppen:'],
  'mervalo.lbl.trial.marked': ['A part is marked', 'Ein Teil ist markiert'],
  'mervalo.lbl.trial.left': ['Left', 'Links'],
  'mervalo.lbl.trial.right': ['Right', 'Rechts'],
  'mervalo.lbl.trial.whole': ['Both sides, or the only one', 'Beide Seiten oder die einzige'],
  'mervalo.lbl.trial.quickSelector': ['Repair Code Quick Selector', 'Schnellauswahl'],
  'mervalo.lbl.trial.saveExit': ['Save/Exit', 'Übernehmen'],
  'mervalo.lbl.trial.noDrawing': [
    'The drawing could not be loaded. Choose its group to try again.',
    'Die Zeichnung ließ sich nicht laden. Wählen Sie ihre Baugruppe erneut.',
  ],
  'mervalo.lbl.trial.noGroups': [
    'This vehicle has no drawings. Open another contract.',
    'Zu diesem Fahrzeug gibt es keine Zeichnungen. Öffnen Sie einen anderen Vorgang.',
  ],
} satisfies Texts

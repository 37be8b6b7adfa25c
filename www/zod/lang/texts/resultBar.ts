import type { Texts } from '../texts.ts'

/** The positions and the summary of the result, beside the drawing. */
export default {
  'vehicleRepair.message.calculation.summaryEmpty': [
    'Nothing calculated yet. Mark a damaged part to see the costs here.',
    'Noch nichts kalkuliert. Markieren Sie ein beschädigtes Teil, dann stehen hier die Kosten.',
  ],
  'vehicleRepair.lbl.calculationResultPageProtocolTip': ['Notes of the protocol:', 'Hinweise im Protokoll:'],
  'solvenra.lbl.protocolHints': ['Notes of the calculation', 'Hinweise der Kalkulation'],
  'solvenra.lbl.noProtocolHints': ['The calculation has no notes.', 'Die Kalkulation hat keine Hinweise.'],
  'vehicleRepair.lbl.calculationOptimizer.altParts': ['Alternative parts', 'Alternativteile'],
  'solvenra.lbl.discount.title': ['Discount', 'Rabatt'],
  'solvenra.lbl.calcType.switchToItalia': ['Show the Italian calculation', 'Italienische Kalkulation zeigen'],
  'solvenra.lbl.calcType.switchToQuillmark': ['Show the standard calculation', 'Standardkalkulation zeigen'],
  'vehicleRepair.lbl.newManualPosition': ['Additional work', 'Zusatzarbeit'],
  'zozavarudu.lbl.removeRepairProcess': ['Remove positions', 'Positionen entfernen'],
  'zozavarudu.lbl.confirmMessage.deleteRepairProcess': [
    'Remove the selected positions?',
    'Die gewählten Positionen entfernen?',
  ],
  'solvenra.lbl.repairBench.title': ['Straightening bench', 'Richtbank'],
  'solvenra.lbl.worklogic.title': ['Work logic', 'Arbeitslogik'],
} as const satisfies Texts

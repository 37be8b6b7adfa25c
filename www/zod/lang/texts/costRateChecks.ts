import type { Texts } from '../texts.ts'

/** They follow the name of a field that has no message of its own ("…Vm"). */
export default {
  'vehicleRepair.lbl.costrates.error.missing': ['Please fill in this field.', 'Bitte füllen Sie dieses Feld aus.'],
  'vehicleRepair.lbl.costrates.error.number': ['Please enter a number.', 'Bitte geben Sie eine Zahl ein.'],
  'vehicleRepair.lbl.costrates.error.range': [
    'Please enter a number from {5} to {6}.',
    'Bitte geben Sie eine Zahl von {5} bis {6} ein.',
  ],
  'vehicleRepair.lbl.costrates.error.keyword': [
    'This text contains a reserved word. Please choose another.',
    'Dieser Text enthält ein reserviertes Wort. Bitte wählen Sie einen anderen.',
  ],
  'vehicleRepair.lbl.validateMin': ['The rate set asks for at least {3}.', 'Die Vorlage verlangt mindestens {3}.'],
  'vehicleRepair.lbl.validateMax': ['The rate set allows at most {3}.', 'Die Vorlage erlaubt höchstens {3}.'],
} as const satisfies Texts

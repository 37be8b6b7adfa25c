import type { Texts } from '../texts.ts'

/** What the user is asked or told when something is left, removed or calculated. */
export default {
  'zozavarudu.lbl.error.title': ['Input with errors', 'Eingaben mit Fehlern'],
  'vehicleRepair.lbl.positions.submit.errors': [
    'Some of your input has errors and cannot be taken over. Discard all changes on this page, or go back and correct them?',
    'Einige Ihrer Eingaben enthalten Fehler und können nicht übernommen werden. Möchten Sie alle Änderungen auf dieser Seite verwerfen oder sie korrigieren?',
  ],
  'vehicleRepair.lbl.positions.errors': [
    'Some of your input has errors and cannot be taken over. Please correct it first.',
    'Einige Ihrer Eingaben enthalten Fehler und können nicht übernommen werden. Bitte korrigieren Sie sie zuerst.',
  ],
  'vehicleRepair.lbl.positions.dismiss': ['Discard changes', 'Änderungen verwerfen'],
  'vehicleRepair.lbl.positions.backToInput': ['Back to the input', 'Zurück zur Eingabe'],
  'zozavarudu.lbl.confirmMessage.constructionGroup.deselectAllInGroupTitle': [
    'Remove all positions of the group',
    'Alle Positionen der Baugruppe entfernen',
  ],
  'zozavarudu.lbl.confirmMessage.constructionGroup.deselectAllInGroupMessage': [
    'All repair positions of "{0}" will be removed. Continue?',
    'Alle Reparaturpositionen von „{0}“ werden entfernt. Fortfahren?',
  ],
  'zozavarudu.message.noCalculationPreview': [
    'The result could not be calculated. Your positions are kept; please try again.',
    'Das Ergebnis konnte nicht berechnet werden. Ihre Positionen bleiben erhalten; bitte versuchen Sie es erneut.',
  ],
} as const satisfies Texts

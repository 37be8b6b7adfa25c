import type { Texts } from '../texts.ts'

/** The dialogs of the pages around the part selection. */
export default {
  'mervalo.lbl.bulgehelp.measure': ['Measure on a photo', 'Auf Foto messen'],
  'imageeditor.surfacemeasurement': ['Surface measurement', 'Flächenmessung'],
  'visualInformation.manufacturerDialog.title': ['Manufacturer’s information', 'Herstellerinformationen'],
  'vehicleRepair.message.noPartPrice': ['This part has no price.', 'Für dieses Teil gibt es keinen Preis.'],
  'vehicleRepair.lbl.evalSaveAndShow': ['Save and evaluate', 'Speichern und bewerten'],
  'solvenra.message.noTimesOfPart': [
    'This part has no times yet. Choose its work first.',
    'Dieses Teil hat noch keine Zeiten. Wählen Sie zuerst seine Arbeiten.',
  ],
  'zozavarudu.lbl.methodSelectionNoticeInfo': [
    'All paint work is then calculated by this method. Check its rates afterwards.',
    'Alle Lackarbeiten werden dann nach dieser Methode berechnet. Prüfen Sie danach ihre Sätze.',
  ],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.ruleset1': ['Rule set 1', 'Regelwerk 1'],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.ruleset2': ['Rule set 2', 'Regelwerk 2'],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.rulesetDesc': ['per tenth of an hour,', 'je Zehntelstunde,'],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.ruleset1Desc': ['higher rate', 'höherer Satz'],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.ruleset2Desc': ['lower rate', 'niedrigerer Satz'],
  'imageeditor.frame.baseError': [
    'error retrieving base image information {0}',
    'Die Bilder konnten nicht geladen werden: {0}',
  ],
  'imageeditor.frame.groupError': [
    'error retrieving image information {0}',
    'Die Bilder dieser Gruppe konnten nicht geladen werden: {0}',
  ],
} satisfies Texts

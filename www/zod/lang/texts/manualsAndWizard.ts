import type { Texts } from '../texts.ts'

/** The start picture, the repair manuals and the frame of the decision wizard. */
export default {
  'vehicleRepair.lbl.zidAdWelcome': [
    'Choose a construction group to mark the damage.',
    'Wählen Sie eine Baugruppe, um den Schaden zu markieren.',
  ],

  'zozavarudu.lbl.toolbar.manuals': ['Manuals', 'Anleitungen'],
  'vehicleRepair.lbl.repairManuals.choose': ['Choose a manual in the list.', 'Wählen Sie eine Anleitung in der Liste.'],
  'vehicleRepair.lbl.repairManuals.disclaimer.btn.confirm': ['Accept', 'Akzeptieren'],
  'vehicleRepair.lbl.repairManuals.disclaimer.btn.reject': ['Decline', 'Ablehnen'],
  'vehicleRepair.lbl.repairManuals.filter.allVin': ['This vehicle', 'Dieses Fahrzeug'],
  'vehicleRepair.lbl.repairManuals.filter.constructionGroup': ['This construction group', 'Diese Baugruppe'],
  'vehicleRepair.lbl.repairManuals.filter.noFilter': ['All variants of the model', 'Alle Varianten des Modells'],
  'vehicleRepair.lbl.repairManuals.filter.noResults': [
    'No manual was found. Try a wider filter or another word.',
    'Keine Anleitung gefunden. Versuchen Sie einen weiteren Filter oder ein anderes Wort.',
  ],
  'vehicleRepair.lbl.repairManuals.filter.part': ['The chosen parts', 'Die gewählten Teile'],
  'vehicleRepair.lbl.repairManuals.quickSearch': ['Search the titles', 'In den Titeln suchen'],
  'vehicleRepair.lbl.repairManuals.windowBlocked': [
    'The browser has blocked the print window. Allow pop-ups for this page and try again.',
    'Der Browser hat das Druckfenster blockiert. Erlauben Sie Pop-ups für diese Seite und versuchen Sie es erneut.',
  ],

  'decisionWizard.btn.addFile': ['Add a file', 'Datei hinzufügen'],
  'decisionWizard.btn.choosePicture': ['Choose a picture', 'Bild wählen'],
  'decisionWizard.btn.discard': ['Close without saving', 'Ohne Speichern schließen'],
  'decisionWizard.btn.restart': ['Start again', 'Neu beginnen'],
  'decisionWizard.btn.saveAndExit': ['Save and exit', 'Speichern und beenden'],
  'decisionWizard.lbl.calculationResult': ['Outcome', 'Ergebnis'],
  'decisionWizard.lbl.confirmCancel': [
    'Close the wizard? What you have entered since the last save is lost.',
    'Den Assistenten schließen? Eingaben seit dem letzten Speichern gehen verloren.',
  ],
  'decisionWizard.lbl.confirmReset': [
    'Start again? All answers and attachments are deleted, also the saved ones.',
    'Neu beginnen? Alle Antworten und Anhänge werden gelöscht, auch die gespeicherten.',
  ],
  'decisionWizard.lbl.decisionWizardResultPage': ['Your answers', 'Ihre Antworten'],
  'decisionWizard.lbl.deleteSelectedRow': ['Delete the selected files', 'Markierte Dateien löschen'],
  'decisionWizard.lbl.fileDownload': ['Download', 'Herunterladen'],
  'decisionWizard.lbl.fileName': ['File', 'Datei'],
  'decisionWizard.lbl.fileSize': ['Size', 'Größe'],
  'decisionWizard.lbl.fileUnreadable': ['The file could not be read.', 'Die Datei konnte nicht gelesen werden.'],
  'decisionWizard.lbl.no': ['No', 'Nein'],
  'decisionWizard.lbl.noValueProvided': ['Not given', 'Keine Angabe'],
  'decisionWizard.lbl.preview': ['Preview', 'Vorschau'],
  'decisionWizard.lbl.showResult': ['Save and show the result', 'Speichern und Ergebnis anzeigen'],
  'decisionWizard.lbl.yes': ['Yes', 'Ja'],
} satisfies Texts

import type { Texts } from '../texts.ts'

/** The print-and-send page, and the administration of prints. */
export default {
  'mervalo.lbl.menu.printAndSend': ['Print and send', 'Druck und Versand'],
  'vehicleRepair.lbl.noOwner': [
    'No owner is entered on the page "Contract".',
    'Auf der Seite „Vorgang“ ist kein Halter eingetragen.',
  ],
  'vehicleRepair.lbl.damageReportShort': ['Damage report', 'Schadenbericht'],
  'vehicleRepair.lbl.dateLoss': ['Date of loss', 'Schadentag'],
  'vehicleRepair.lbl.street': ['Street', 'Straße'],
  'vehicleRepair.lbl.zipCity': ['Postcode, town', 'PLZ, Ort'],
  'vehicleRepair.lbl.zipOrt': ['Postcode / town', 'PLZ / Ort'],
  'vehicleRepair.lbl.zipPostfach': ['Postcode / PO box', 'PLZ / Postfach'],

  'common.lbl.description': ['Description', 'Beschreibung'],
  'common.lbl.docType': ['Type of document', 'Dokumentart'],
  'vehicleRepair.lbl.uploadAttachment': ['Add an attachment', 'Anlage hinzufügen'],
  'vehicleRepair.lbl.deleteAttachment': ['Delete the attachment', 'Anlage löschen'],
  'vehicleRepair.lbl.docuUploaded': ['Document upload', 'Dokument-Upload'],
  'vehicleRepair.lbl.noAttachments': ['No attachments yet. Add one with +.', 'Noch keine Anlagen. Hinzufügen mit +.'],
  'vehicleRepair.lbl.attachedPictures': ['Attached pictures', 'Beigefügte Bilder'],

  'vehicleRepair.lbl.sendNow': ['Send', 'Senden'],
  'vehicleRepair.lbl.sendToInsurance': ['Send to the insurer', 'An die Versicherung senden'],
  'vehicleRepair.lbl.sendOrNotsendToGdvMessage': ['Send the case to {0}?', 'Den Fall an {0} senden?'],
  'vehicleRepair.lbl.finishWithoutSending': ['Finish without sending', 'Ohne Senden beenden'],
  'offlineClient.eventList.SendZelkora': ['Send to zelkora', 'An zelkora senden'],
  'offlineClient.eventList.publishContractSelection': [
    'The contract has no insurer. Publish it as a claim in zelkora?',
    'Der Vorgang hat keine Versicherung. Als Schadenfall in zelkora veröffentlichen?',
  ],
  'vehicleRepair.message.printAndSend.insurance.kzVersaG.title': ['Sending is not possible', 'Senden nicht möglich'],
  'vehicleRepair.message.printAndSend.insurance.kzVersaG.text': [
    'This insurer takes no cases over the network. Print the calculation, or send it by e-mail.',
    'Diese Versicherung nimmt keine Fälle über das Netz an. Drucken Sie die Kalkulation oder senden Sie sie per E-Mail.',
  ],
  'vehicleRepair.ttl.serviceProvider': ['Send the case', 'Fall senden'],
  'vehicleRepair.lbl.addAll': ['All', 'Alle'],
  'vehicleRepair.lbl.removeAll': ['None', 'Keine'],
  'vehicleRepair.lbl.itemsCount': ['{0} selected', '{0} ausgewählt'],
  'vehicleRepair.lbl.missingTemplate': ['Please choose a template.', 'Bitte wählen Sie eine Vorlage.'],
  'vehicleRepair.lbl.withoutTemplate': ['(without a template)', '(ohne Vorlage)'],
  'vehicleRepair.lbl.templatesNotLoaded': ['The templates were not loaded.', 'Die Vorlagen wurden nicht geladen.'],
  'vehicleRepair.lbl.printAndSendGDVSuccess': ['The case was sent.', 'Der Fall wurde gesendet.'],

  'mervalo.lbl.menu.printLayouts': ['Print layouts', 'Drucklayouts'],
  'printSrv.lbl.layouts.products': ['Print products', 'Druckprodukte'],
  'printSrv.lbl.layouts.aboutProducts': [
    'These are ticked at first on “Print and send” and in the part selection.',
    'Diese sind in „Druck und Versand“ und in der Teileauswahl vorausgewählt.',
  ],
  'printSrv.lbl.layouts.ofCalculation': ['Layouts of the calculation', 'Layouts der Kalkulation'],
  'printSrv.lbl.layouts.aboutLayouts': [
    'The print dialogs that ask for a layout offer these.',
    'Die Druckdialoge, die nach einem Layout fragen, bieten diese an.',
  ],
  'printSrv.lbl.layouts.name': ['Name of the layout', 'Name des Layouts'],
  'printSrv.lbl.layouts.withPartNumbers': ['Shows part numbers', 'Zeigt Teilenummern'],
  'printSrv.lbl.layouts.add': ['Add a layout', 'Layout hinzufügen'],
  'printSrv.lbl.layouts.remove': ['Remove the layout', 'Layout entfernen'],
  'printSrv.lbl.layouts.nameMissing': [
    'There must be at least one layout, and each needs a name.',
    'Es muss mindestens ein Layout geben, und jedes braucht einen Namen.',
  ],
} as const satisfies Texts

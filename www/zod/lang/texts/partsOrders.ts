import type { Texts } from '../texts.ts'

/** Optimising and ordering parts. */
export default {
  'common.label.spo.suppressed.PRICE_TRESHOLD_MAX': ['Too expensive', 'Zu teuer'],
  'common.label.spo.suppressed.PRICE_TRESHOLD_MIN': ['Too cheap', 'Zu billig'],
  'common.label.spo.suppressed.SUPPLIER_LEVEL': ['Other supplier', 'Anderer Lieferant'],
  'common.label.spo.suppressed.title.PRICE_TRESHOLD_MAX': [
    "The price is above the profile's limit.",
    'Der Preis liegt über der Grenze des Profils.',
  ],
  'common.label.spo.suppressed.title.PRICE_TRESHOLD_MIN': [
    "The price is below the profile's limit.",
    'Der Preis liegt unter der Grenze des Profils.',
  ],
  'common.label.spo.suppressed.title.SUPPLIER_LEVEL': [
    'The profile does not include this supplier.',
    'Das Profil sieht diesen Lieferanten nicht vor.',
  ],
  'vehicleRepair.lbl.hhstPrdatum1': ['Price date', 'Preisstand'],
  'vehicleRepair.lbl.noPictureAvailable': ['No picture', 'Kein Bild vorhanden'],
  'vehicleRepair.lbl.quantity': ['Quantity', 'Menge'],
  'vehicleRepair.lbl.spoProfileName': ['Profile', 'Profil'],
  'vehicleRepair.lbl.spo.dataSource': ['Source', 'Datenquelle'],
  'vehicleRepair.lbl.spo.noProfileDefinedForCountry': [
    'There is no profile for optimising parts in this country.',
    'Für dieses Land gibt es kein Profil zur Teileoptimierung.',
  ],
  'vehicleRepair.lbl.spo.optimisationWithoutFirstRegDate': [
    "The first registration is missing, so the vehicle's age is not considered.",
    'Die Erstzulassung fehlt. Das Fahrzeugalter bleibt daher unberücksichtigt.',
  ],
  'vehicleRepair.lbl.spo.optimizeCalc': ['Choose alternative parts', 'Alternativteile wählen'],
  'vehicleRepair.lbl.spo.Quality': ['Quality', 'Qualität'],
  'vehicleRepair.lbl.spo.selectProfile': ['Choose a profile', 'Profil wählen'],
  'vehicleRepair.lbl.spo.supplierName': ['Supplier', 'Lieferant'],

  'vehicleRepair.btn.result.hashedPdf': ['Archive PDF', 'PDF archivieren'],
  'vehicleRepair.message.hashedPdf': [
    'The PDF is attached to the contract, with its checksum.',
    'Das PDF liegt mit seiner Prüfsumme beim Vorgang.',
  ],
  'vehicleRepair.button.cancel': ['Cancel', 'Abbrechen'],
  'vehicleRepair.button.new': ['New', 'Neu'],
  'vehicleRepair.button.open': ['Open', 'Öffnen'],
  'vehicleRepair.button.order': ['Order', 'Bestellen'],
  'vehicleRepair.button.send': ['Send', 'Senden'],
  'vehicleRepair.lbl.button.close': ['Close', 'Schließen'],
  'vehicleRepair.lbl.button.delete': ['Untick all', 'Alle abwählen'],
  'vehicleRepair.lbl.button.fetch': ['Fetch answer', 'Antwort abholen'],
  'vehicleRepair.lbl.button.ok': ['OK', 'OK'],

  'vehicleRepair.lbl.revudadePartnerLbl': ['Partner', 'Partner'],
  'vehicleRepair.lbl.sendOrderNote': [
    'Nothing can be ordered for this calculation. Check that it has parts with a part number.',
    'Für diese Kalkulation lässt sich nichts bestellen. Prüfen Sie, ob sie Teile mit Teilenummer enthält.',
  ],
  'vehicleRepair.lbl.sendOrderTitle': ['Order all parts', 'Alle Teile bestellen'],
  'vehicleRepair.lbl.sparePartOrder.refused': [
    'The partner has not taken the order.',
    'Der Partner hat die Bestellung nicht angenommen.',
  ],
  'vehicleRepair.lbl.sparePartOrder.response': [
    'The order was sent. Answer of the partner: {0}',
    'Die Bestellung wurde gesendet. Antwort des Partners: {0}',
  ],
  'vehicleRepair.lbl.sparePartOrder.sent': ['Order {0} was sent to {1}.', 'Bestellung {0} wurde an {1} gesendet.'],

  'vehicleRepair.lbl.calculationStartWarning': [
    'You have changed the choice. It counts once you start the calculation.',
    'Sie haben die Auswahl geändert. Sie gilt erst, wenn Sie die Kalkulation starten.',
  ],
  'vehicleRepair.lbl.partsAcquisitionPartnerList': ['Partner', 'Partner'],
  'vehicleRepair.lbl.partsKorb': ['Parts basket', 'Teilekorb'],
  'vehicleRepair.lbl.partsKorb.answer': [
    "The partner's prices: those ticked go into the calculation",
    'Preise des Partners: Die angehakten gehen in die Kalkulation',
  ],
  'vehicleRepair.lbl.partsKorb.calculating': ['Calculating......', 'Kalkulieren......'],
  'vehicleRepair.lbl.partsKorb.fetched': ['fetched successfully', 'erfolgreich zurückgenommen'],
  'vehicleRepair.lbl.partsKorb.fetching': ['Fetching......', 'Zurücknehmen......'],
  'vehicleRepair.lbl.partsKorb.isOut': ['The order is with the partner.', 'Die Bestellung liegt beim Partner.'],
  'vehicleRepair.lbl.partsKorb.noPartner': ['No partner is set up.', 'Es ist kein Partner eingerichtet.'],
  'vehicleRepair.lbl.partsKorb.sending': ['Sending......', 'Senden......'],
  'vehicleRepair.lbl.partsKorb.sent': ['sent successfully', 'erfolgreich gesendet'],
  'vehicleRepair.lbl.partsKorb.successful.sent': ['The order was sent.', 'Die Bestellung wurde gesendet.'],
  'vehicleRepair.lbl.partsKorb.unconfirmed': [
    'The server has not confirmed this step.',
    'Der Server hat diesen Schritt nicht bestätigt.',
  ],
  'vehicleRepair.message.error.cutomerService': [
    'The parts could not be taken over. Please contact customer service.',
    'Die Teile ließen sich nicht übernehmen. Bitte wenden Sie sich an den Kundendienst.',
  ],

  'vehicleRepair.orderbridge.button.changeStatus': ['Change status', 'Status ändern'],
  'vehicleRepair.orderbridge.button.checkStatus': ['Check status', 'Status prüfen'],
  'vehicleRepair.orderbridge.button.export': ['Export', 'Exportieren'],
  'vehicleRepair.orderbridge.button.import': ['Import', 'Importieren'],
  'vehicleRepair.orderbridge.disclaimer': [
    'The VIN and the chosen parts are passed on to the partner.',
    'Die FIN und die gewählten Teile werden an den Partner übermittelt.',
  ],
  'vehicleRepair.orderbridge.disclaimer.accept': ['I agree', 'Ich bin einverstanden'],
  'vehicleRepair.orderbridge.disclaimer.title': ['Passing on data', 'Weitergabe von Daten'],
  'vehicleRepair.orderbridge.lbl.accessToken': ['Reference', 'Kennung'],
  'vehicleRepair.orderbridge.lbl.changed': ['Changed', 'Geändert'],
  'vehicleRepair.orderbridge.lbl.chooseFile': [
    ' Please, select the excel file to import the process',
    'Wählen Sie die Excel-Datei mit der Antwort des Partners.',
  ],
  'vehicleRepair.orderbridge.lbl.confirm.calculate': [
    "Take the partner's prices into the calculation?",
    'Preise des Partners in die Kalkulation übernehmen?',
  ],
  'vehicleRepair.orderbridge.lbl.entered': ['Created', 'Erstellt'],
  'vehicleRepair.orderbridge.lbl.error.invalidVin': [
    'A VIN has 17 characters: digits and capital letters, without I, O and Q.',
    'Eine FIN hat 17 Zeichen: Ziffern und Großbuchstaben ohne I, O und Q.',
  ],
  'vehicleRepair.orderbridge.lbl.error.noExcel': [
    'Please select an excel file to import',
    'Bitte wählen Sie eine Excel-Datei für den Import.',
  ],
  'vehicleRepair.orderbridge.lbl.error.noParts': [
    'The calculation has no parts that could be ordered.',
    'Die Kalkulation enthält keine bestellbaren Teile.',
  ],
  'vehicleRepair.orderbridge.lbl.error.selectOrder': ['Tick an order first.', 'Haken Sie zuerst eine Bestellung an.'],
  'vehicleRepair.orderbridge.lbl.error.selectPart': ['Tick at least one part.', 'Haken Sie mindestens ein Teil an.'],
  'vehicleRepair.orderbridge.lbl.error.selectPartner': ['Choose a partner.', 'Wählen Sie einen Partner.'],
  'vehicleRepair.orderbridge.lbl.error.unreadable': [
    'Error reading excel file',
    'Die Excel-Datei ließ sich nicht lesen.',
  ],
  'vehicleRepair.orderbridge.lbl.itemNumber': ['Parts', 'Teile'],
  'vehicleRepair.orderbridge.lbl.noOrders': [
    'No orders yet. "New" begins one.',
    'Noch keine Bestellung. „Neu“ legt eine an.',
  ],
  'vehicleRepair.orderbridge.lbl.orderNumber': ['Number', 'Nummer'],
  'vehicleRepair.orderbridge.lbl.partner': ['Partner', 'Partner'],
  'vehicleRepair.orderbridge.lbl.partner.combo': ['Choose …', 'Bitte wählen …'],
  'vehicleRepair.orderbridge.lbl.selectAll': ['All parts', 'Alle Teile'],
  'vehicleRepair.orderbridge.lbl.sent': ['Order sent', 'Bestellung gesendet'],
  'vehicleRepair.orderbridge.lbl.status': ['Status', 'Status'],
  'vehicleRepair.orderbridge.lbl.status.completed': ['Answered', 'Beantwortet'],
  'vehicleRepair.orderbridge.lbl.status.new': ['New', 'Neu'],
  'vehicleRepair.orderbridge.lbl.status.transferred': ['Taken over', 'Übernommen'],
  'vehicleRepair.orderbridge.lbl.title': ['Orders', 'Bestellungen'],
  'vehicleRepair.orderbridge.lbl.totalSum': ['Total without VAT', 'Summe ohne MwSt.'],
  'vehicleRepair.orderbridge.lbl.waiting': [
    'No answer is known yet. Update the status in the list of orders.',
    'Noch keine Antwort bekannt. Aktualisieren Sie den Status in der Liste der Bestellungen.',
  ],
} satisfies Texts

import type { Texts } from '../texts.ts'

/** What the server knows of a part, and the questions on equipment. */
export default {
  'zozavarudu.lbl.removedCombi.1': ['Spare part', 'Ersatzteil'],
  'vehicleRepair.lbl.noPartForVehicle': [
    'No spare part is listed for this vehicle.',
    'Für dieses Fahrzeug ist kein Ersatzteil gelistet.',
  ],
  'vehicleRepair.lbl.noWorkForVehicle': [
    'No working time is listed for this vehicle.',
    'Für dieses Fahrzeug ist keine Arbeitszeit gelistet.',
  ],
  'vehicleRepair.lbl.noLacquerForVehicle': [
    'No paint data are listed for this vehicle.',
    'Für dieses Fahrzeug sind keine Lackdaten gelistet.',
  ],
  'vehicleRepair.lbl.proposedLevel': ['Proposal', 'Vorschlag'],
  'vehicleRepair.lbl.acceptCrossSeries': [
    'Use the data of another model series',
    'Daten einer anderen Baureihe verwenden',
  ],
  'vehicleRepair.lbl.mobile.selectEquipment': ['Check equipment', 'Ausstattung prüfen'],
  'vehicleRepair.lbl.noEquipmentDependencies': [
    'This work does not depend on the equipment.',
    'Diese Arbeiten hängen nicht von der Ausstattung ab.',
  ],
  'common.lbl.comment': ['Note', 'Hinweis'],

  'mervalo.lbl.sparepartPriceInfoEtn': ['Part number', 'Teilenummer'],
  'mervalo.lbl.sparepartPriceInfoPrice': ['Price', 'Preis'],
  'mervalo.lbl.sparepartPriceInfoUsePart': ['Use this part', 'Dieses Teil verwenden'],
  'mervalo.lbl.sparepartPriceInfoUsedPart': ['This part is used', 'Dieses Teil wird verwendet'],
  'mervalo.lbl.sparepartPriceInfoConditions': ['Which vehicles it fits', 'Für welche Fahrzeuge es passt'],
  'mervalo.lbl.sparepartPriceInfoDefault': ['Standard', 'Standard'],
  'vehicleRepair.lbl.ArchivePriceList': ['Earlier prices', 'Frühere Preise'],
  'vehicleRepair.lbl.date': ['Date', 'Datum'],

  'mervalo.lbl.sparepartPriceInfoConstTime': ['Built', 'Bauzeit'],
  'mervalo.lbl.sparepartPriceInfoConstTime.from': ['from', 'ab'],
  'mervalo.lbl.sparepartPriceInfoConstTime.to': ['until', 'bis'],
  'mervalo.lbl.sparepartPriceInfoAv': ['With equipment', 'Mit Ausstattung'],
  'mervalo.lbl.sparepartPriceInfoMinusAv': ['Not with', 'Nicht mit'],
  'mervalo.lbl.sparepartPriceInfoManuCodes': ['Maker’s codes', 'Herstellercodes'],
  'mervalo.lbl.sparepartPriceInfoVIN': ['VIN', 'FIN'],
  'mervalo.lbl.sparepartPriceInfo.or': ['or', 'oder'],
  'mervalo.lbl.sparepartPriceInfo.and': ['and', 'und'],
  'mervalo.lbl.internalEquipment': ['Internal equipment', 'Interne Ausstattung'],
  'printSrv.lbl.layouts.cond.none': ['No condition', 'Keine Bedingung'],

  'vehicleSelection.lbl.equipment': ['Equipment', 'Ausstattung'],
  'zozavarudu.lbl.equipment.question': [
    'The repair depends on this equipment. Tick what the vehicle has.',
    'Die Reparatur hängt von dieser Ausstattung ab. Bitte kreuzen Sie an, was das Fahrzeug hat.',
  ],
  'zozavarudu.lbl.equipment.selected': ['Fitted', 'Verbaut'],
  'zozavarudu.lbl.equipment.missing': ['Not fitted', 'Nicht verbaut'],
  'zozavarudu.lbl.equipment.isVin': ['By VIN', 'Laut FIN'],
  'zozavarudu.lbl.equipment.name': ['Equipment', 'Ausstattung'],
  'vehicleRepair.message.equipmentOpen': [
    'You have not said yet which equipment the car has. Until then the plain version of a part is counted, which may cost less.',
    'Welche Ausstattung das Fahrzeug hat, ist noch offen. Bis dahin zählt die einfache Ausführung des Teils, die weniger kosten kann.',
  ],
  'vehicleRepair.message.equipmentNotStored': [
    'The equipment could not be stored. Check the connection and try again.',
    'Die Ausstattung konnte nicht gespeichert werden. Bitte prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
  'vehicleSelection.lbl.zavECodeChanged': [
    'With this equipment the vehicle has another type code.',
    'Mit dieser Ausstattung hat das Fahrzeug einen anderen Typcode.',
  ],
  'vehicleSelection.lbl.zavECodeChangedOld': ['Before', 'Bisher'],
  'vehicleSelection.lbl.zavECodeChangedNew': ['Now', 'Jetzt'],
  'vehicleSelection.lbl.equipmentsDenied': ['Taken away', 'Entfernt'],
  'vehicleSelection.lbl.equipmentsDeniedReason': ['Reason', 'Grund'],
} satisfies Texts

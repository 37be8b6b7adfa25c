import type { Texts } from '../texts.ts'

/** The tyres tab and the choice of a tyre size. */
export default {
  'vehicleSelection.lbl.axle': ['Axle', 'Achse'],
  'vehicleSelection.lbl.tire': ['Tyre', 'Reifen'],
  'vehicleSelection.lbl.make': ['Manufacturer', 'Hersteller'],
  'vehicleSelection.lbl.tireBrand': ['Brand', 'Marke'],
  'vehicleSelection.lbl.tireExFactoryPrice': ['Price, net', 'Preis, netto'],
  'vehicleSelection.lbl.exFactoryPrice': ['Price, net', 'Preis, netto'],
  'vehicleSelection.lbl.left': ['Left', 'Links'],
  'vehicleSelection.lbl.right': ['Right', 'Rechts'],
  'vehicleSelection.lbl.tireSpareIsEmergencyWheel': ['Spare', 'Reserve'],
  'vehicleSelection.lbl.tireSize': ['Size', 'Größe'],
  'vehicleSelection.lbl.tireLoadCapacityIndex': ['Load', 'Lastindex'],
  'vehicleSelection.lbl.tireLoadCapacityIndex2': ['Load 2', 'Lastindex 2'],
  'vehicleSelection.lbl.tireSpeedIndex': ['Speed', 'Geschw.-Index'],
  'vehicleSelection.lbl.tireSafetySystem': ['Run-flat', 'Notlauf'],
  'vehicleSelection.lbl.tireType': ['Type', 'Bauart'],
  'vehicleSelection.lbl.tireTreadDepth': ['Tread', 'Profil'],
  'vehicleSelection.tt.tireSelect': ['Choose tyre', 'Reifen wählen'],
  'zozavarudu.lbl.repairCodes.W': ['W', 'W'],
  'zozavarudu.lbl.repairCodes.info.W': ['Balance', 'Auswuchten'],
  'zozavarudu.tires.other': ['Another size …', 'Andere Größe …'],
  'zozavarudu.tires.noBrandData': ['No brands are known for this size.', 'Zu dieser Größe sind keine Marken bekannt.'],
  'zozavarudu.tires.noData': [
    'No tyres are known for this vehicle. You can enter them by hand.',
    'Zu diesem Fahrzeug sind keine Reifen bekannt. Sie können sie von Hand eingeben.',
  ],
  'zozavarudu.tires.applyFilter': ['Show tyres', 'Anzeigen'],
  'zozavarudu.tires.pleaseApplyFilter': [
    'Show the tyres that match, then choose one from the list.',
    'Lassen Sie die passenden Reifen anzeigen und wählen Sie einen aus der Liste.',
  ],
} as const satisfies Texts

/*
 * Holds the wording of the bodies slide, its confirmations and the options of an auxiliary unit,
 * each key with its English text first and its German one second. Some keys are put together at
 * run time, so a search for the whole key need not find its use: `afterAsking` in the panel adds
 * "UnlockBody" and then ".Title" or ".Text" to "case.vehicle.hgv.confirm".
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The endings after "vehicle.bodies.option." are the flags of `AGGREGATE_OPTIONS`, and those after
 * "vehicle.bodies.options." are its two groups; a new flag or group needs its entry here under the
 * very same name. "case.vehicle.hgv.UnidentifiedBody" is followed by a number when a title is
 * built, as in "Unidentified body 2", so its text must read well before one. `satisfies` checks
 * the shape of the entries and still keeps the exact keys in the type.
 */
export default {
  'case.vehicle.hgv.UnidentifiedBody': ['Unidentified body', 'Nicht identifizierter Aufbau'],
  'case.vehicle.hgv.confirm.DeleteBody.Title': ['Delete this body?', 'Diesen Aufbau löschen?'],
  'case.vehicle.hgv.confirm.DeleteBody.Text': [
    'Its equipment and its auxiliary unit are deleted with it.',
    'Seine Ausstattung und sein Aggregat werden mit gelöscht.',
  ],
  'case.vehicle.hgv.confirm.UnlockBody.Title': ['Identify the body again?', 'Aufbau neu identifizieren?'],
  'case.vehicle.hgv.confirm.UnlockBody.Text': [
    'You can then change your choice. If it is another body, the price entered for it is dropped, and so is equipment that its type does not have.',
    'Danach können Sie Ihre Auswahl ändern. Ist es ein anderer Aufbau, entfällt der dafür eingetragene Preis, ebenso Ausstattung, die es für seine Art nicht gibt.',
  ],
  'case.vehicle.hgv.confirm.UnlockAggregate.Title': [
    'Identify the auxiliary unit again?',
    'Aggregat neu identifizieren?',
  ],
  'case.vehicle.hgv.confirm.UnlockAggregate.Text': [
    'You can then change its manufacturer and model. If it is another one, the price entered for it is dropped.',
    'Danach können Sie Hersteller und Modell ändern. Ist es ein anderes Aggregat, entfällt der dafür eingetragene Preis.',
  ],

  'vehicle.bodies.body': ['Body', 'Aufbau'],
  'vehicle.bodies.aggregate': ['Auxiliary unit', 'Aggregat'],
  'vehicle.bodies.add': ['Add body', 'Aufbau hinzufügen'],
  'vehicle.bodies.delete': ['Delete body', 'Aufbau löschen'],
  'vehicle.bodies.unlockNow': ['Identify again', 'Neu identifizieren'],
  'vehicle.bodies.none': [
    'No body is recorded for this vehicle, such as a box, a flatbed or a tipper.',
    'Für dieses Fahrzeug ist kein Aufbau erfasst, etwa ein Koffer, eine Pritsche oder ein Kipper.',
  ],
  'vehicle.bodies.stored': [
    'The case is on this device. Its bodies can be changed when it has been sent back.',
    'Der Fall liegt auf diesem Gerät. Die Aufbauten können Sie nach dem Zurücksenden ändern.',
  ],
  'vehicle.bodies.notLoaded': ['The bodies could not be loaded.', 'Die Aufbauten konnten nicht geladen werden.'],

  'vehicle.bodies.options.DRIVE_OPTIONS': ['Driven by', 'Antrieb'],
  'vehicle.bodies.options.USE_OPTIONS': ['Used for', 'Verwendung'],
  'vehicle.bodies.option.drive_petrol_engine': ['Petrol engine', 'Benzinmotor'],
  'vehicle.bodies.option.drive_diesel_engine': ['Diesel engine', 'Dieselmotor'],
  'vehicle.bodies.option.drive_electric_motor': ['Electric motor', 'Elektromotor'],
  'vehicle.bodies.option.drive_alternator': ['Alternator', 'Generator'],
  'vehicle.bodies.option.drive_hydraulics': ['Hydraulics', 'Hydraulik'],
  'vehicle.bodies.option.drive_compressor': ['Compressor', 'Kompressor'],
  'vehicle.bodies.option.drive_hcv_engine': ['Vehicle’s engine', 'Fahrzeugmotor'],
  'vehicle.bodies.option.drive_mains_connection': ['Mains connection', 'Netzanschluss'],
  'vehicle.bodies.option.use_heating': ['Heating', 'Heizen'],
  'vehicle.bodies.option.use_cooling': ['Cooling', 'Kühlen'],
} satisfies Texts

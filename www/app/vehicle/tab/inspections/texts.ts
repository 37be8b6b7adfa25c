/*
 * Holds the wording for inspections, their circumstances, the condition ratings and the paint
 * thickness of a vehicle, in English and German. Nothing runs here: the object is plain data found
 * by message key, so renaming a key also means changing the places that name it, such as the label
 * `vehicle.findings.state` given to `FindingsList`. The panel tests find buttons by the English
 * wording, for example "Delete inspection", so rewording such a text affects them too.
 */
import type { Texts } from '../../../shell/texts.ts'

/**
 * Each pair gives English first and German second, and only this order tells the languages apart.
 * `satisfies` checks the object against `Texts` but leaves its own keys in the exported type,
 * where an annotation would replace them with the general type. The marker `{text}` stands in both
 * wordings of `vehicle.findings.remove` and has to survive a rewording in either language.
 */
export default {
  'case.Inspection': ['Inspection', 'Besichtigung'],
  'case.InspectionDate': ['Date of inspection', 'Besichtigt am'],
  'case.InspectionTime': ['Time', 'Uhrzeit'],
  'vehicle.inspection.inspector': ['Inspected by', 'Besichtigt von'],
  'vehicle.inspection.attendees': ['Also present', 'Anwesend'],
  'vehicle.inspection.none': ['No inspection is recorded.', 'Es ist keine Besichtigung erfasst.'],
  'vehicle.inspection.add': ['Add inspection', 'Besichtigung hinzufügen'],
  'vehicle.inspection.remove': ['Delete inspection', 'Besichtigung löschen'],
  'vehicle.inspection.removeText': [
    'The inspection is deleted with its date, its people and its comment.',
    'Die Besichtigung wird mit Datum, Personen und Bemerkung gelöscht.',
  ],

  'vehicle.findings.title': ['Circumstances', 'Umstände'],
  'vehicle.findings.state': ['State when inspected', 'Besichtigungszustand'],
  'vehicle.findings.condition': ['Conditions of the inspection', 'Besichtigungsbedingungen'],
  'vehicle.findings.add': ['Add …', 'Hinzufügen …'],
  'vehicle.findings.remove': ['Remove “{text}”', '„{text}“ entfernen'],

  'vehicle.condition.title': ['Condition', 'Zustand'],
  'vehicle.condition.general': ['General condition', 'Allgemeinzustand'],
  'vehicle.condition.body': ['Bodywork', 'Karosserie'],
  'vehicle.condition.paint': ['Paintwork', 'Lack'],
  'vehicle.condition.interior': ['Interior', 'Innenraum'],
  'vehicle.condition.chassis': ['Chassis', 'Fahrwerk'],
  'vehicle.condition.roadworthiness': ['Roadworthiness', 'Verkehrssicherheit'],

  'vehicle.paintThickness.title': ['Paint thickness', 'Lackschichtdicke'],
  'vehicle.paintThickness.engine_hood': ['Bonnet', 'Motorhaube'],
  'vehicle.paintThickness.fender_front_right': ['Wing, front right', 'Kotflügel vorn rechts'],
  'vehicle.paintThickness.door_front_right': ['Door, front right', 'Tür vorn rechts'],
  'vehicle.paintThickness.door_rear_right': ['Door, rear right', 'Tür hinten rechts'],
  'vehicle.paintThickness.fender_rear_right': ['Wing, rear right', 'Seitenwand hinten rechts'],
  'vehicle.paintThickness.luggage_space': ['Tailgate', 'Heckklappe'],
  'vehicle.paintThickness.fender_rear_left': ['Wing, rear left', 'Seitenwand hinten links'],
  'vehicle.paintThickness.door_rear_left': ['Door, rear left', 'Tür hinten links'],
  'vehicle.paintThickness.door_front_left': ['Door, front left', 'Tür vorn links'],
  'vehicle.paintThickness.fender_front_left': ['Wing, front left', 'Kotflügel vorn links'],
  'vehicle.paintThickness.roof': ['Roof', 'Dach'],
} satisfies Texts

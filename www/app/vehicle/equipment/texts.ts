/*
 * Pairs the message keys of the equipment views with an English and a German text. Code refers to
 * a text by its key, as caseEquipment.ts does with the title of the manual dialog. Some keys end
 * in a data value: the correction types end in codes that `valuation_residual_value_sel` holds,
 * and the short names of the manual kinds end in the kind itself. A new code or kind therefore
 * needs its own entry here. `{name}`, `{count}` and `{number}` mark places to be filled in and are
 * spelled alike in both languages.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * English comes first in each pair and German second. Both are plain strings, so nothing in their
 * type tells a swapped pair from a right one. `satisfies` checks the shape and still keeps the
 * exact keys in the type. Some wording is tied to code: showPackageDialog adds a colon after a
 * section's title, so a text used there must not end in one. The valuation row test compares
 * 'Catalogue', 'Assessor' and 'Assessor’s table' to the letter, curly apostrophe included.
 * 'equipment.hidden' sends the reader to the switch for all equipment, so it should stay in step
 * with 'equipment.printAll'.
 */
export default {
  'case.edit.vehicleData.info.equipment_package': ['This package contains', 'Dieses Paket enthält'],
  'case.edit.vehicleData.info.equipment_contained_in_package': [
    'Already part of these selected packages',
    'Bereits in diesen gewählten Paketen enthalten',
  ],
  'case.edit.vehicleData.info.packaged_equipment_already_selected': [
    'These parts of the package are also selected singly',
    'Diese Teile des Pakets sind auch einzeln gewählt',
  ],
  'equipment.package': ['Package', 'Paket'],
  'equipment.packageOf': ['Contents of {name}', 'Inhalt von {name}'],
  'equipment.twice': ['Selected twice', 'Doppelt gewählt'],
  'equipment.own': ['Own entry', 'Eigener Eintrag'],
  'equipment.new': ['Enter further equipment', 'Weitere Ausstattung eingeben'],
  'equipment.remove': ['Remove {name}', '{name} entfernen'],
  'equipment.untickToRemove': [
    'Unticking one of your own entries removes it.',
    'Ein eigener Eintrag wird entfernt, wenn Sie den Haken abwählen.',
  ],

  'equipment.group.optional': ['Optional extras', 'Sonderausstattung'],
  'equipment.group.serial': ['Standard equipment', 'Serienausstattung'],
  'equipment.group.additional': ['Additional equipment', 'Zusatzausstattung'],
  'equipment.search': ['Search equipment', 'Ausstattung suchen'],
  'equipment.printAll': ['Show and print all equipment', 'Gesamte Ausstattung zeigen und drucken'],
  'equipment.notLoaded': ['The equipment could not be loaded.', 'Die Ausstattung konnte nicht geladen werden.'],
  'equipment.identifyFirst': [
    'The equipment appears once the vehicle is identified.',
    'Die Ausstattung erscheint, sobald das Fahrzeug identifiziert ist.',
  ],
  'equipment.identify': ['Identify the vehicle', 'Fahrzeug identifizieren'],
  'equipment.noMatch': ['Nothing here matches your search.', 'Hier passt nichts zu Ihrer Suche.'],
  'equipment.none': ['None is listed for this vehicle.', 'Für dieses Fahrzeug ist keine verzeichnet.'],
  'equipment.hidden': [
    'Items that do not affect the value are hidden ({count}). Switch on all equipment above to see them.',
    'Einträge ohne Einfluss auf den Wert sind ausgeblendet ({count}). Schalten Sie oben die gesamte Ausstattung ein, um sie zu sehen.',
  ],
  'equipment.images': ['Catalogue pictures', 'Katalogbilder'],
  'equipment.image': ['Catalogue picture {number}', 'Katalogbild {number}'],

  'equipment.manual.open': ['Add or remove own entries', 'Eigene Einträge bearbeiten'],
  'equipment.manual.title': ['Own equipment entries', 'Eigene Ausstattung'],
  'equipment.manual.description': ['Description', 'Bezeichnung'],
  'equipment.manual.kind': ['Kind', 'Art'],
  'equipment.manual.add': ['Add', 'Hinzufügen'],
  'equipment.manual.duplicate': ['This is already in the list.', 'Das steht schon in der Liste.'],
  'equipment.manual.filter': ['Show only', 'Nur anzeigen'],
  'equipment.manual.removeAll': ['Remove all', 'Alle entfernen'],
  'equipment.manual.empty': [
    'No entries yet. Type a description and tap “Add”.',
    'Noch keine Einträge. Geben Sie eine Bezeichnung ein und tippen Sie auf „Hinzufügen“.',
  ],
  'equipment.manual.noneOfKind': ['No entries of this kind.', 'Keine Einträge dieser Art.'],
  'equipment.manual.notSaved': [
    'The list was not saved. Your entries are still here; please try again.',
    'Die Liste wurde nicht gespeichert. Ihre Einträge sind noch da; bitte versuchen Sie es erneut.',
  ],
  'module.case_equipment.modal.addManualEquipment.kind.optional': ['Optional', 'Sonder'],
  'module.case_equipment.modal.addManualEquipment.kind.additional': ['Additional', 'Zusatz'],
  'module.case_equipment.modal.addManualEquipment.kind.serial': ['Standard', 'Serie'],

  'equipment.editValue': ['Edit the value of {name}', 'Wert von {name} bearbeiten'],
  'case.edit.valuation.correctionType.ZAV': ['Catalogue', 'Katalog'],
  'case.edit.valuation.correctionType.ASSESSOR': ['Assessor', 'Sachverständiger'],
  'case.edit.valuation.correctionType.ASSESSOR_TABLE': ['Assessor’s table', 'Tabelle des Sachverständigen'],
} satisfies Texts

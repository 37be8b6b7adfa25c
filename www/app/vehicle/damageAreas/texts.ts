/*
 * Holds the wording of the damage areas panel as pairs, English first and German second, which the
 * translation service finds by key. Some keys are put together at run time, so a search for the
 * whole key finds no use of them: `areaTextKey` appends an area code to
 * `module.damageAreaSelector.graphicName.`, and `readPictures` appends a picture's `graphic_key`
 * to `case.vehicle.damageArea.dropdown.`. A new area or picture needs its entry here under exactly
 * that name.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The area names are more than labels. `getDamageAreaString` joins them with a comma and a space,
 * and the result is saved in the case as `area_description`. With FRONT_LEFT and ROOF marked that
 * is "Front left, Roof" in English and "Front links, Dach" in German. A reworded name leaves saved
 * descriptions as they are until the next change of the damage writes them anew.
 */
export default {
  'damageAreas.title': ['Damaged areas', 'Schadenbereiche'],
  'damageAreas.chooseVehicle': ['Kind of vehicle', 'Fahrzeugart'],
  'damageAreas.left': ['Left', 'Links'],
  'damageAreas.right': ['Right', 'Rechts'],
  'damageAreas.direction': ['Driving direction', 'Fahrtrichtung'],
  'damageAreas.all': ['All areas', 'Alle Bereiche'],
  'damageAreas.marked': ['Marked as damaged', 'Als beschädigt markiert'],
  'damageAreas.none': ['No area', 'Kein Bereich'],
  'damageAreas.tapToMark': [
    'Nothing yet. Tap the damaged areas in the picture.',
    'Noch nichts. Tippen Sie im Bild auf die beschädigten Bereiche.',
  ],
  'damageAreas.noPictures': [
    'The picture of the vehicle could not be loaded.',
    'Das Fahrzeugbild konnte nicht geladen werden.',
  ],

  'damageAreas.description': ['Damage description', 'Schadenbeschreibung'],
  'damageAreas.description.label': ['Damage from this event', 'Schäden aus diesem Ereignis'],
  'case.PreviousDamange': ['Previous damage', 'Vorschäden'],
  'damageAreas.previous.label': ['Earlier damage that has been repaired', 'Frühere Schäden, die repariert wurden'],
  'case.UnrepairedDamange': ['Unrepaired damage', 'Altschäden'],
  'damageAreas.unrepaired.label': ['Earlier damage that is still there', 'Frühere Schäden, die noch vorhanden sind'],

  'case.vehicle.damageArea.dropdown.car': ['Car', 'Pkw'],
  'case.vehicle.damageArea.dropdown.van': ['Van', 'Transporter'],
  'case.vehicle.damageArea.dropdown.lorry': ['Lorry', 'Lkw'],
  'case.vehicle.damageArea.dropdown.motorhome': ['Motorhome', 'Wohnmobil'],

  'module.damageAreaSelector.graphicName.FRONT_LEFT': ['Front left', 'Front links'],
  'module.damageAreaSelector.graphicName.FRONT': ['Front centre', 'Front Mitte'],
  'module.damageAreaSelector.graphicName.FRONT_RIGHT': ['Front right', 'Front rechts'],
  'module.damageAreaSelector.graphicName.SIDE_FRONT_LEFT': ['Left side front', 'Seite vorn links'],
  'module.damageAreaSelector.graphicName.SIDE_REAR_LEFT': ['Left side rear', 'Seite hinten links'],
  'module.damageAreaSelector.graphicName.SIDE_FRONT_RIGHT': ['Right side front', 'Seite vorn rechts'],
  'module.damageAreaSelector.graphicName.SIDE_REAR_RIGHT': ['Right side rear', 'Seite hinten rechts'],
  'module.damageAreaSelector.graphicName.REAR_LEFT': ['Rear left', 'Heck links'],
  'module.damageAreaSelector.graphicName.REAR': ['Rear centre', 'Heck Mitte'],
  'module.damageAreaSelector.graphicName.REAR_RIGHT': ['Rear right', 'Heck rechts'],
  'module.damageAreaSelector.graphicName.WINDSCREEN': ['Windscreen', 'Frontscheibe'],
  'module.damageAreaSelector.graphicName.ROOF': ['Roof', 'Dach'],
  'module.damageAreaSelector.graphicName.UNDERBODY': ['Underbody', 'Unterboden'],
  'module.damageAreaSelector.graphicName.INTERIOR': ['Interior', 'Innenraum'],
  'module.damageAreaSelector.graphicName.ALL_ROUND': ['All round', 'Rundum'],
} satisfies Texts

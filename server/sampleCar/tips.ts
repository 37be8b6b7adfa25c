/*
 * Holds the repair tips of the sample car in English and German, each tied to a group, and turns
 * them into the list of titles that the vehicle data takes.
 */
import type { AircTip } from '../../www/zod/zaziduvarureriv/model/vehicleDependentData.ts'
import type { Language } from './records.ts'
import { type WrittenLanguage, sayIn } from '../language.ts'

/**
 * `Record` demands both texts for every written language, so a tip with a missing translation does
 * not compile.
 */
type Tip = { key: number; group: number } & Record<WrittenLanguage, [title: string, text: string]>

/** Group 0 is the whole vehicle. */
export const repairTips: Tip[] = [
  {
    key: 101,
    group: 0,
    en: ['Before welding', 'Disconnect the battery and fasten the earth clamp as close to the weld as you can.'],
    de: ['Vor dem Schweißen', 'Batterie abklemmen und die Masseklemme so nah wie möglich an der Naht befestigen.'],
  },
  {
    key: 102,
    group: 1,
    en: ['Painting over parking sensors', 'Paint a sensor once only; a thicker coat shortens its range.'],
    de: ['Parksensoren lackieren', 'Einen Sensor nur einmal lackieren; eine dickere Schicht verkürzt die Reichweite.'],
  },
  {
    key: 103,
    group: 5,
    en: ['Teaching the window its end stops', 'After work on the door run the window fully up and down twice.'],
    de: ['Fensterheber anlernen', 'Nach Arbeiten an der Tür die Scheibe zweimal ganz öffnen und schließen.'],
  },
  {
    key: 104,
    group: 9,
    en: ['Camera behind the windscreen', 'A new windscreen needs the camera to be calibrated on level ground.'],
    de: ['Kamera hinter der Windschutzscheibe', 'Nach dem Scheibentausch die Kamera auf ebenem Boden kalibrieren.'],
  },
]

/**
 * Passes on only the title, the first of the two texts; the text itself has to be read from
 * `repairTips` by the same key.
 */
export const aircTips = (language: Language): AircTip[] =>
  repairTips.map(({ key, group, en, de }) => ({ key, name: sayIn(language)(en[0], de[0]), constGrp: group }))

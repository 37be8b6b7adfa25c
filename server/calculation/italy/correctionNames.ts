import type { Text } from '../../language.ts'

/** Of what is added to an Italian calculation afterwards, by the code in its `partNumber`. What it has as its name is a code, too. */
export const correctionNames: Readonly<Record<string, Text>> = {
  99999: { en: 'Straightening bench', de: 'Richtbank' },
  '9999A': { en: 'Bench: obstacles', de: 'Richtbank: Hindernisse' },
  '9999B': { en: 'Bench: preparation', de: 'Richtbank: Vorbereitung' },
  99991: { en: 'Painting neighbouring parts', de: 'Lackierung angrenzender Teile' },
  SHADE: { en: 'Different shade', de: 'Abweichender Farbton' },
  WASTE: { en: 'Waste disposal', de: 'Entsorgung' },
  B0001: { en: 'Common work', de: 'Gemeinsame Arbeit' },
  B0002: { en: 'Neighbouring panel', de: 'Angrenzendes Blechteil' },
  B0003: { en: 'Identical parts', de: 'Gleiche Teile' },
  B0004: { en: 'Common work, indirect', de: 'Gemeinsame Arbeit, indirekt' },
}

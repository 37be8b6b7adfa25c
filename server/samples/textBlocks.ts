/**
 * Holds ready-made passages for describing damage, each as a title and a content in English and
 * German. A block is picked by its key or grouped by its type_code, and the language then selects
 * one of the two pairs. Every content ends with a space, so that texts put one after another do
 * not run together; a new block needs the same ending. The type code is a plain string, so the
 * compiler accepts letters outside the four in use. Keys are not the damage kinds of repairs.ts:
 * 'front' here is 'frontLeft' there.
 */
type Wording = readonly [title: string, content: string]

/** The company's prepared texts. The types: D damage, V repaired earlier damage, N unrepaired earlier damage, F free text. */
export const textBlocks: { key: string; type_code: string; en: Wording; de: Wording }[] = [
  {
    key: 'front',
    type_code: 'D',
    en: ['Impact at the front', 'The vehicle was hit at the front. Bumper and attached parts are deformed. '],
    de: ['Anstoß vorn', 'Das Fahrzeug erhielt einen Anstoß vorn. Stoßfänger und Anbauteile sind verformt. '],
  },
  {
    key: 'rear',
    type_code: 'D',
    en: ['Impact at the rear', 'The vehicle was hit at the rear. Bumper and rear panel are pushed in. '],
    de: ['Anstoß hinten', 'Das Fahrzeug erhielt einen Anstoß hinten. Stoßfänger und Heckblech sind eingedrückt. '],
  },
  {
    key: 'side',
    type_code: 'D',
    en: ['Grazed side', 'The side of the vehicle is dented and scratched lengthwise. '],
    de: ['Streifschaden', 'Die Fahrzeugseite ist in Längsrichtung eingedellt und verkratzt. '],
  },
  {
    key: 'hail',
    type_code: 'D',
    en: ['Hail', 'The horizontal panels show many dents from hail. The paint is intact. '],
    de: ['Hagel', 'Die waagerechten Flächen zeigen zahlreiche Hageldellen. Der Lack ist unbeschädigt. '],
  },
  {
    key: 'repaired',
    type_code: 'V',
    en: ['Earlier damage, repaired', 'Earlier damage has been repaired properly. '],
    de: ['Vorschaden, repariert', 'Ein Vorschaden wurde fachgerecht instand gesetzt. '],
  },
  {
    key: 'wear',
    type_code: 'N',
    en: ['Signs of use', 'Stone chips and light scratches are in keeping with age and mileage. '],
    de: ['Gebrauchsspuren', 'Steinschläge und leichte Kratzer entsprechen Alter und Laufleistung. '],
  },
  {
    key: 'hidden',
    type_code: 'F',
    en: ['Hidden damage possible', 'Further damage may come to light when the vehicle is dismantled. '],
    de: ['Verdeckte Schäden möglich', 'Bei der Zerlegung können weitere Schäden sichtbar werden. '],
  },
]

export type Town = readonly [name: string, region: string, lat: number, lng: number]

/** The towns of the sample data. Two share a name, so that an address there is ambiguous. */
export const towns: Town[] = [
  ['Hamburg', 'DE', 53.551, 9.994],
  ['Bremen', 'DE', 53.079, 8.802],
  ['Glückstadt', 'Stadt, DE', 53.789, 9.424],
  ['Glückstadt', 'Land, DE', 53.83, 9.52],
  ['Wien', 'AT', 48.208, 16.373],
  ['Biel', 'CH', 47.137, 7.247],
  ['Nidau', 'CH', 47.125, 7.24],
  ['Bolzano', 'IT', 46.498, 11.355],
  ['Merano', 'IT', 46.671, 11.152],
]

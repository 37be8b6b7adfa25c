const parts = [
  ['vehicle_type_code', 2],
  ['vehicle_manufacturer_code', 3],
  ['vehicle_model_code', 3],
  ['vehicle_submodel_code', 3],
] as const

/** The eleven characters that name a vehicle. `filler` stands in the places of a missing code. */
export const composeECode = (
  codeOf: (name: (typeof parts)[number][0]) => string | number | undefined,
  filler: ' ' | '0',
): string =>
  parts
    .map(([name, width]) => (codeOf(name) ? String(codeOf(name)).padStart(width, '0') : filler.repeat(width)))
    .join('')

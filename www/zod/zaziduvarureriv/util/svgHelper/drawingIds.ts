/**
 * Ids of the areas that can be hit and chosen: "ZAVID_", three digits without a meaning here, and the three digits of the
 * polygon number that ties the area to its graphic entries. The viewer's own copies and marks carry a suffix.
 */
const selectable = /^ZAVID_(?!000000)\d{6}(?:_\w*)?$/
const plain = /^ZAVID_(?!000000)\d{6}$/

export const isSelectableId = (id: string): boolean => selectable.test(id)
/** An area as drawn, without a suffix. */
export const isAreaId = (id: string): boolean => plain.test(id)
export const polygonOf = (id: string): string => id.slice(9, 12)
export const withoutSuffix = (id: string): string => id.slice(0, 12)

export const labelIdStart = 'ZAVID_STNR_'
export const mainLayerId = 'Standardebene'

/** What a body shop says about its paint. */
type Shop = Record<string, unknown>

/** The start of the names of each method's rates. */
export const paintRates = {
  manufacturer: 'paint_method_man',
  azt: 'paint_method_azt',
  euro: 'paint_method_eurolack',
}

/** Whether the paint rate pays for the material, too. The names of the method's rates begin with `rate`. */
export const includesMaterial = (shop: Shop, rate: string): boolean =>
  shop[`${rate}_rate_type_including`] === true || shop[`${rate}_rate_type`] === 'including'

/** Every new body shop begins with the manufacturer's method. Without an entry about paint nobody has chosen it. */
export const hasChosenPaintMethod = (shop: Shop): boolean =>
  shop.paint_method !== 'manufacturer' ||
  includesMaterial(shop, 'paint_method_man') ||
  shop.material_by_manufacturer === true ||
  (shop.paint_method_man_rate_value ?? '') !== '' ||
  Boolean(Number(shop.option_lacquer_material_percentage))

/** Whether the material costs a share of the wage, and not what it does in a list. */
export function hasMaterialShare(shop: Shop): boolean {
  const isListed =
    shop[`paint_method_${String(shop.paint_method)}_material_index`] === true ||
    (shop.paint_method === 'manufacturer' && shop.material_by_manufacturer === true)
  return !isListed && Boolean(Number(shop.option_lacquer_material_percentage))
}

/** The share is taken over in any case, but counts only beside a paint rate without material. */
export function countsMaterialShare(shop: Shop): boolean {
  const rate = Object.entries(paintRates).find(([code]) => code === shop.paint_method)?.[1]
  return rate !== undefined && !includesMaterial(shop, rate) && hasMaterialShare(shop)
}

/** What a body shop says about its paint. */
type Shop = Record<string, unknown>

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

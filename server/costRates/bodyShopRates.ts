/** What the rates of a body shop make of a calculation. */
import {
  chargePerPoint,
  consumablesType,
  materialIndex,
  shopOptions,
} from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import {
  hasChosenPaintMethod,
  includesMaterial,
  hasMaterialShare,
  paintRates,
} from '../../www/app/calculation/bodyShopPaintFormula.ts'
import { exact, valueOf } from './rates.ts'

type Shop = Record<string, unknown>

/** Time units in an hour, unless the vehicle's maker counts others. */
export const manufacturerUnits = 10

/** The start of the names of a method's rates, and the calculation's choice of material under it. */
const methods = {
  manufacturer: { rate: paintRates.manufacturer, material: 'selLacquerManufacturerSeparatedMaterial' },
  azt: { rate: paintRates.azt, material: 'selLacquerAztSeparated' },
  euro: { rate: paintRates.euro, material: 'selLacquerEuroSeparatedMaterial' },
}

type WageOf = (name: string) => number | undefined

/** A level that the shop has no rate for gets that of the level below, so that no former rate stays. */
function wagesOf(wageOf: WageOf): Shop {
  const groups = {
    mechanic: ['mecanic', 'mechanic'],
    carBody: ['carbody', 'carbody'],
    electric: ['electric', 'electric'],
  }
  const wages: Shop = { 'repair_wages/dents': wageOf('repair_wage_dents') }
  for (const [group, [first, others]] of Object.entries(groups)) {
    let wage: number | undefined
    for (const level of [1, 2, 3]) {
      wage = wageOf(`repair_wage_${level === 1 ? first : `${others}${level}`}`) ?? wage
      wages[`repair_wages/${group}${level}`] = wage
    }
  }
  return wages
}

function paintOf(shop: Shop, wageOf: WageOf): Shop {
  const code = String(shop.paint_method)
  const method = Object.entries(methods).find(([name]) => name === code)?.[1]
  if (!method || !hasChosenPaintMethod(shop)) return {}
  const includes = includesMaterial(shop, method.rate)
  const index = `paint_method_${code}_material_index`
  const hasIndex = shop[index] === true
  return {
    'repair_parameters/lacquerMethod': { code },
    [`repair_wages/${includes ? 'lacquerFree' : 'lacquer'}`]: wageOf(`${method.rate}_rate_value`),
    'additional_parameters/selLacquerManufacturer': Number(includes),
    'additional_parameters/selLacquerManufacturerSeparatedLabour': 0,
    'additional_parameters/selLacquerManufacturerSeparatedMaterialLumpsum': 0,
    [`additional_parameters/${method.material}`]: Number(hasMaterialShare(shop)),
    ...(hasIndex && {
      [materialIndex]: valueOf(shop[`${index}_value`]),
      [chargePerPoint]: valueOf(shop[`paint_method_${code}_material_charge_per_point`]),
    }),
  }
}

/** By their paths in a calculation whose wages are kept in so many units an hour. What the shop leaves empty is not among them. */
export function ratesOfBodyShop(
  shop: Shop,
  unitsPerHour = 1,
  makersUnits = manufacturerUnits,
): [path: string, value: unknown][] {
  const factor = (shop.time_system === 'manufacturer' ? makersUnits : 1) / unitsPerHour
  function wageOf(name: string): number | undefined {
    const wage = valueOf(shop[name])
    return wage === undefined ? undefined : exact(wage * factor)
  }
  const rates = {
    ...wagesOf(wageOf),
    ...paintOf(shop, wageOf),
    ...Object.fromEntries(Object.entries(shopOptions).map(([path, name]) => [path, valueOf(shop[name])])),
    [consumablesType]: valueOf(shop.option_consumables) === undefined ? undefined : 1,
  }
  return Object.entries(rates).filter(([, value]) => value !== undefined)
}

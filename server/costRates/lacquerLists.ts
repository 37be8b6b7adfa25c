/** What the lacquer tabs offer, what the VIN tells about the paint, and the price categories of the material. */
import type {
  AdditionalData,
  CategoryReply,
  LacquerTypeEntry,
  MaterialPrices,
  SelectItem,
} from '../../www/zod/mervalo/costrates/base/records.ts'
import { additionsOf } from '../../www/zod/global/paintRatesFormula.ts'
import { sayIn } from '../language.ts'
import { carMake } from '../sampleCar/vehicle.ts'
import { aztDatasets, isPearl, listPricesOf, paintTypeOfVin, paintTypes } from '../samples/paintMethods.ts'
import { lacquerInfoPath } from '../webAddresses.ts'
import type { RateScope } from './additionalData.ts'
import { lacquerFactorNames } from './rates.ts'

type Text = readonly [english: string, german: string]

/**
 * The level is the same member of a paint type that `typesWithCoats` compares as its coats. Only
 * the type that the VIN tells gets `optData`, which is JSON text within the entry, not an object.
 */
const typesOf = ({ language, vin }: RateScope): LacquerTypeEntry[] =>
  paintTypes.map(([key, name, , level]) => ({
    key,
    level,
    value: sayIn(language)(...name),
    isPearl: String(isPearl(key)),
    ...(key === paintTypeOfVin(vin) && { optData: JSON.stringify({ typeVin: 'J', datastyle: 'vin.svg' }) }),
  }))

/**
 * Every key that `additionsOf` names needs an entry here. The cast in `lacquerLists` hides a
 * missing one from the compiler, and spreading its undefined text would throw.
 */
export const additionNames = {
  A: ['Colour matched by mixing', 'Farbton mit Mischanlage angleichen'],
  B: ['Colour matched by samples', 'Farbton nach Muster angleichen'],
  P: ['Aqua premium paint', 'Aqua-Premium-Lack'],
} satisfies Record<string, Text>

/**
 * Zero counts too: `upTo(4)` has the five entries 0 to 4, of which `czColorCounters` keeps 2, 3
 * and 4.
 */
const upTo = (most: number): SelectItem[] =>
  Array.from({ length: most + 1 }, (_, count) => ({ key: count, value: count }))
const forIndexMethods = (list: SelectItem[]) => ({ EuroLacquerFactor: list, AztLacquerFactor: list })

/** With the cost of a point, which is the same for every type of paint: a dearer one takes more points. */
const categories: [key: number, name: Text, cost: number, isFixed: boolean][] = [
  [1, ['Economy', 'Günstig'], 3.6, true],
  [2, ['Premium', 'Premium'], 5.2, true],
  [3, ['By agreement', 'Nach Vereinbarung'], 4.2, false],
]

/** Without a category the cost stays as it was typed. */
export function categoryPrice(category: string | null, typed: string): CategoryReply {
  // Keys are compared as text, since the form sends "1" and not 1. For null, an empty text or an
  // unknown key the empty array leaves the cost undefined and the fields open. So "1" gives 3.6
  // with both fields locked, "3" gives 4.2 with both open, and "" gives back what was typed.
  const [, , cost, isFixed = false] = categories.find(([key]) => String(key) === category) ?? []
  return { value: cost ?? typed, readOnlyCost: isFixed, readOnlyName: isFixed }
}

/** The stand-in has one manufacturer, with the same prices for all its vehicles. */
export function materialPrices(lacquerType: unknown, additions: unknown): MaterialPrices {
  // The premium paint counts only in a real array. A caller that holds the form's JSON text, such
  // as '["P"]', has to parse it first, or the prices without the addition are returned.
  const prices = listPricesOf(lacquerType, Array.isArray(additions) && additions.includes('P'))
  if (!prices) return {}
  const entry = (name: string, value: number) => [name, { value, label: `vehicleRepair.lbl.${name}` }]
  // The names are those of the rates in `ManufacturerLacquerFactor`, so a reply can be put into
  // that factor by name. Levels count from 1: the first price becomes `materialManufSt1Price`.
  return Object.fromEntries([
    entry('materialManufConstantPrice', prices.constant),
    ...prices.levels.map((price, index) => entry(`materialManufSt${index + 1}Price`, price)),
  ])
}

const typesWithCoats = (count: number): string[] =>
  paintTypes.filter(([, , , coats]) => coats === count).map(([key]) => key)

const ownMethod: Text = [
  'This make is usually calculated by the manufacturer’s method.',
  'Diese Marke wird üblicherweise nach der Methode des Herstellers kalkuliert.',
]

/** A manufacturer with a method of its own tells more about its paint. */
const fromManufacturer = ({ language, vin }: RateScope): AdditionalData => ({
  hasHintDefaultLacquerMethod: true,
  hintDefaultLacquerMethod: sayIn(language)(...ownMethod),
  is2CoatTintedClear: 1,
  coat2TintedClearRemotePath: lacquerInfoPath,
  colorListLFromVin: vin ? [{ optData: { colorCode: `L${vin.slice(-3)}` } }] : [],
})

/**
 * Most lists are the same for every contract; language, rates, country and VIN decide the rest.
 * The car's data are sent whenever the VIN is defined, even if it is empty, but
 * `colorListLFromVin` then has no entry. The hint about the manufacturer's method depends on the
 * method in the profile's rates, not on the one in `scope.rates`, so choosing another method in
 * the contract doesn't remove it.
 */
export function lacquerLists(scope: RateScope): AdditionalData {
  const { language, profile } = scope
  // A contract may lack this factor. Type and additions are then undefined, and `materialPrices`
  // has to cope with both.
  const { type, addition } = scope.rates.ManufacturerLacquerFactor ?? {}
  const additions = (keys: readonly string[] = []): SelectItem[] =>
    keys.map((key) => ({ key, value: sayIn(language)(...additionNames[key as keyof typeof additionNames]) }))
  return {
    lacquerTypes: Object.fromEntries(Object.values(lacquerFactorNames).map((name) => [name, typesOf(scope)])),
    addition: Object.fromEntries(Object.entries(additionsOf).map(([name, keys]) => [name, additions(keys)])),
    maskingWorkGlassCounts: forIndexMethods(upTo(10)),
    matBlackWindowFrameCounts: forIndexMethods(upTo(4)),
    materialCategoryList: categories.map(([key, name, , readOnly]) => ({
      key,
      value: sayIn(language)(...name),
      readOnly,
    })),
    czColorCounters: upTo(4).slice(2),
    hasAztDatasetCounts: 1,
    aztDatasetCounts: {
      AztLacquerFactor: aztDatasets.map(([name], index) => ({ key: index + 1, value: sayIn(language)(...name) })),
    },
    threeLayerLacquerMode: typesWithCoats(3),
    fourLayerLacquerMode: typesWithCoats(4),
    hasLacquerMaterialByManufucturer: true,
    lacquerManufMaterial: materialPrices(type, addition),
    lacquerInfoBasepath: lacquerInfoPath,
    ...(profile.country.iso === 'AT' && language === 'de' && { languagePDF: 'de_AT' }),
    ...(scope.vin !== undefined && {
      ...carMake,
      vtLacquerInfoUsed: String(carMake.vehicleType).padStart(2, '0'),
      mLacquerInfoUsed: String(carMake.manufacturer),
      ...(profile.rates?.CalculationFactor?.selectedLacquerMethod === 2 && fromManufacturer(scope)),
    }),
  }
}

/** Each paint method has rates of its own. What several of them know, such as the wage, the user enters once. */
import { discountIn, discountSwitches } from './wageModesFormula.ts'

type Factor = Record<string, unknown>

/** They say how one method is written down. */
const ofMethodAlone = new Set([
  'blockedPositions',
  'timeUnit',
  'timeUnitsPerHour',
  'hintTypeFromVin',
  'beforeGoodwill',
  ...Object.values(discountSwitches),
])

/** A choice means nothing to a method without the rate that it opens. */
const openedBy: Record<string, string | undefined> = {
  calculationType: 'wageInclMaterial',
  wageMode: 'wageFlatRate',
  wageInclMaterialMode: 'wageInclMaterialFlatRate',
  materialMode: 'materialFlatRatePercent',
}

type Additions = Record<string, readonly string[] | undefined>

/** Codes of the additions: the colour matched by mixing, and by samples; better paint. */
export const additionsOf: Additions = {
  EuroLacquerFactor: ['A', 'B', 'P'],
  ManufacturerLacquerFactor: ['B', 'P'],
  AztLacquerFactor: ['A', 'B'],
}

/** A mode of the manufacturers alone: material by the rates of their goodwill. */
const goodwillMode = 4

const knows = (factor: Factor, name: string): boolean =>
  name === 'newForOld' || (name in factor && (openedBy[name] ?? name) in factor)

export const sharedPaintRates = (one: Factor, other: Factor): string[] =>
  [...new Set([...Object.keys(one), 'newForOld'])].filter(
    (name) => !ofMethodAlone.has(name) && knows(one, name) && knows(other, name),
  )

const textOf = (entry: unknown): string => {
  const value = typeof entry === 'object' && entry !== null && 'value' in entry && (entry.value ?? null) === null
  return JSON.stringify(value || entry === '' ? null : (entry ?? null))
}
const hasValue = (entry: unknown): boolean => !['null', 'false', '0', '[]'].includes(textOf(entry))

const codesIn = ({ addition }: Factor): unknown[] => [addition ?? []].flat()

interface ChosenMethod {
  /** Of its group of rates. */
  name: string
  before: Factor
  now: Factor
}

/** Only what both know changes. A mixed colour is mixed at least once, and any other never. */
function withAdditions({ name, now }: ChosenMethod, other: Factor, otherName: string, known: Additions): Factor {
  const shared = (known[name] ?? []).filter((code) => known[otherName]?.includes(code))
  const codes = [
    ...codesIn(other).filter((code) => !shared.includes(String(code))),
    ...codesIn(now).filter((code) => shared.includes(String(code))),
  ]
  const isMixed = codes.includes('A')
  const isCountRight = !('colourMixCounter' in other) || hasValue(other.colourMixCounter) === isMixed
  return { addition: codes, ...(!isCountRight && { colourMixCounter: isMixed ? 1 : null }) }
}

/** What has changed in the rates of the chosen method, as another one has it. */
export function paintChangesFor(
  otherName: string,
  other: Factor,
  chosen: ChosenMethod,
  additions: Additions = additionsOf,
): Factor {
  const { before, now } = chosen
  const changed = sharedPaintRates(now, other).filter(
    (name) => textOf(discountIn(before, name)) !== textOf(discountIn(now, name)),
  )
  return Object.assign(
    {},
    ...changed.map((name): Factor => {
      if (name === 'addition') return withAdditions(chosen, other, otherName, additions)
      if (name === 'materialMode' && Number(now[name]) === goodwillMode) return {}
      const [value, box] = [discountIn(now, name), discountSwitches[name]]
      return { [name]: value ?? null, ...(box && box in other && hasValue(value) && { [box]: true }) }
    }),
  ) as Factor
}

/** Whether wage and material are charged so that these rates count; where nothing stands here, they always do. */
function isInUse(name: string, factor: Factor): boolean {
  const [includesMaterial, wage, both, material] = [
    Number(factor.calculationType ?? 0) === 1,
    Number(factor.wageMode ?? 0),
    Number(factor.wageInclMaterialMode ?? 0),
    Number(factor.materialMode ?? 0),
  ]
  if (/^(materialIndex|materialPerPoint|materialManuf)/.test(name)) return !includesMaterial && material === 0
  const uses: Record<string, boolean | undefined> = {
    wageInclMaterial: includesMaterial && both === 0,
    wageInclMaterialFlatRate: includesMaterial && both === 1,
    wageFlatRate: !includesMaterial && wage === 1,
    materialFlatRatePercent: !includesMaterial && material === 1,
    materialFlatRateAbsolute: !includesMaterial && material === 2,
    discountWageBiw: !includesMaterial,
    discountMaterialBiw: !includesMaterial,
    discountWageInclMaterialBiw: includesMaterial,
  }
  return uses[name] ?? true
}

/** With these figures a rate changes nothing. */
const usual: Record<string, unknown> = { materialIndex: 100, aztDataset: 1 }

interface PaintMethod {
  /** Of its group of rates. */
  name: string
  factor: Factor
}

/** What is entered for one method and counts no more under the other. */
export function paintRatesMissingIn(other: PaintMethod, { name: ownName, factor }: PaintMethod): string[] {
  const isMissing = (name: string): boolean =>
    name === 'addition'
      ? codesIn(factor).some(
          (code) => additionsOf[ownName]?.includes(String(code)) && !additionsOf[other.name]?.includes(String(code)),
        )
      : !knows(other.factor, name) && hasValue(discountIn(factor, name)) && factor[name] !== usual[name]
  const missing = Object.keys(factor).filter(
    (name) => !ofMethodAlone.has(name) && !(name in openedBy) && isInUse(name, factor) && isMissing(name),
  )
  // Without this box, the discount on both counts only where one wage pays for both.
  const box = 'isDiscountCombined'
  const losesCombined = factor[box] && !(box in other.factor) && hasValue(factor.discountWageInclMaterial)
  return losesCombined ? [...missing, box] : missing
}

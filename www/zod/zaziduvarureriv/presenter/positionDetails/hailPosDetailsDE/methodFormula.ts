/** All hail repairs of a calculation are counted by one method. Which one follows from those that exist. */
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import { isPrePress } from '../hailPosDetails/variantFormula.ts'

/** Positions and the user's default store these numbers. */
export const methodKeys = { GERMAN_COMMISION: 1, BVAT: 2, LEGACY: 3, CIVD: 15, HUK: 16 } as const
export type MethodKey = (typeof methodKeys)[keyof typeof methodKeys]

const { GERMAN_COMMISION, BVAT, LEGACY, CIVD, HUK } = methodKeys

/** On a position, the key of the mixed mode is an old one of the German Commission. */
export const methodOf = ({ method }: RepairPosition): number =>
  Number(method) === LEGACY ? GERMAN_COMMISION : Number(method)

const paidOnce: Lookup<readonly ['isSetupTime', 'finishing', 'readError'] | readonly ['isSetupTime']> = {
  [BVAT]: ['isSetupTime'],
  [HUK]: ['isSetupTime', 'finishing', 'readError'],
}

/** The members of a repair that say what is paid once for the whole vehicle. All repairs by its method have them alike. */
export const paidOnceOf = (repair: RepairPosition) => paidOnce[methodOf(repair)] ?? []

/** The mixed mode borrows two of these. */
export type PositionMethod = Exclude<MethodKey, typeof LEGACY>

/** The methods of the two tabs. */
export function posMethodsOf(method: MethodKey): { press: PositionMethod | null; prepress: PositionMethod } {
  if (method === LEGACY) return { press: BVAT, prepress: GERMAN_COMMISION }
  return { press: method === CIVD ? null : method, prepress: method }
}

export interface MethodChoice {
  selectedMethod: MethodKey
  /** No other part has a hail repair, so the method may be changed. */
  firstHailPosition: boolean
  /** What is paid once for the whole vehicle is ticked alike on all its parts. */
  bvatWithSetup: boolean
  hukWithSetup: boolean
  hukFinishing: boolean
  hukReadError: boolean
}

function selectedMethodOf(repairs: readonly RepairPosition[], defaultMethod: MethodKey | undefined): MethodKey {
  if (repairs.length === 0) return defaultMethod ?? BVAT
  const [press, prePress] = [repairs.findLast((own) => !isPrePress(own)), repairs.findLast(isPrePress)].map(
    (position) => position && methodOf(position),
  )
  if (prePress === CIVD) return CIVD
  if (press === BVAT && prePress === GERMAN_COMMISION) return LEGACY
  return [GERMAN_COMMISION, HUK].find((method) => method === press || method === prePress) ?? BVAT
}

/** From the repairs of the other parts and that of the opened one, which has the last word. */
export function chooseMethod(
  others: readonly RepairPosition[],
  own: Maybe<RepairPosition>,
  defaultMethod?: MethodKey,
): MethodChoice {
  const isShared = (method: MethodKey, flag: string): boolean =>
    (own && methodOf(own) === method ? [own] : others).every((repair) => methodOf(repair) !== method || repair[flag])
  return {
    selectedMethod: selectedMethodOf(own ? [...others, own] : others, defaultMethod),
    firstHailPosition: others.length === 0,
    bvatWithSetup: isShared(BVAT, 'isSetupTime'),
    hukWithSetup: isShared(HUK, 'isSetupTime'),
    hukFinishing: isShared(HUK, 'finishing'),
    hukReadError: isShared(HUK, 'readError'),
  }
}

import type { FieldRule, ModeRule } from './types.ts'

export const msgPrefix = 'vehicleRepair.lbl.'
export const idSeparator = '_'
export const accordionId = 'calculationType'

/** What a set says about a rate: those below it can't change it, lower it, or raise it. */
export const blockType = { ALWAYS: 1, MIN: 3, MAX: 4 } as const

export const COSTRATEPAGE = {
  ACTIVITYRELATEDDATA: 'activityRelatedDataPage',
  ADMINISTRATION: 'administrationPage',
} as const

export const APP = { zelkora: 'zelkora', dorvex: 'pellucor', quintaro: 'quintaro' } as const

export const manufMaterials: readonly string[] = [
  'materialManufConstantPrice',
  'materialManufSurfacePercent',
  ...[1, 2, 3, 4, 5].map((level) => `materialManufSt${level}Price`),
]

const upTo = (val: number, max: number, vmAdditional: string): ModeRule => ({
  val,
  rules: { interval: { min: 0, max }, vmAdditional },
})

/** `val` is what the record holds. */
export const mode = {
  perHour: { val: 0 },
  lumpSum: { val: 1 },
  perPoint: { val: 0 },
  flatRatePercent: { val: 1 },
  flatRateAbsolute: { val: 2 },
  mode0: { val: 0 },
  mode1: { val: 1 },
  mode2: { val: 2 },
  mode3: { val: 3 },
  mode4: { val: 4 },
  color1: { val: 'A1' },
  color2: { val: 'A2' },
  discount: { percent: upTo(1, 100, 'Percent'), absolute: upTo(0, 999_999.99, 'Absolute') } satisfies FieldRule,
  appreciation: {
    percent: upTo(4, 999_999.99, 'Percent'),
    absolute: upTo(5, 999_999.99, 'Absolute'),
    Steuerneutral: upTo(6, 999_999.99, 'Steuerneutral'),
  } satisfies FieldRule,
}

/** A wage's property is its kind and its level. */
export const workKind = {
  title: 'title',
  mechanic: 'mechanicWage',
  electric: 'electricWage',
  body: 'bodyWage',
} as const

/** The choices of the lacquer additions. */
export const paintAllowance = {
  paintToneAdaptMixDevice: { name: 'Paint tone adapt mix device', active_val: 'A' },
  paintToneAdaptSample: { name: 'Paint tone adapt sample', active_val: 'B' },
  paintToneAquaPremium: { name: 'Paint tone aqua premium', active_val: 'P' },
} as const

export const WearoutCalculationGroup = [{ group: 'tyresGroup' }, { group: 'compenentsGroup' }] as const

/** By the code of the lacquer type. */
export const PearlType: Readonly<Record<string, string>> = {
  15: 'Mineral',
  30: 'Pearl effect (2-coat)',
  31: 'Pearl-coloured effect (2-coat)',
  32: 'Pearlescent effect (3-coat)',
  52: 'Pearl paint scratch-res. 2-c.',
  53: 'Pearl paint scratch-res. 3-c.',
}

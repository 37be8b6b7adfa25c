/** Dents cost less to press where the part is painted afterwards. Which of the two holds follows from the paint: level 0 is none. */
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'
import { austrianMethods, prePressShare } from '../hailPosDetailsAT/pressFormula.ts'
import { bvatDefaultTime } from '../hailPosDetailsDE/bvatFormula.ts'
import { commissionDefaultTime, countMemberOf } from '../hailPosDetailsDE/commissionFormula.ts'
import { methodKeys, methodOf } from '../hailPosDetailsDE/methodFormula.ts'
import { supplementOf } from './lightMetalFormula.ts'
import { isPrePress, variants } from './variantFormula.ts'
import { round } from './wageFormula.ts'

const { BVAT, CIVD, GERMAN_COMMISION, HUK } = methodKeys

interface HailTables {
  hailDamageWorkTimes: Lookup<HailWorkTimes>
  maxDentsKommission: number
}

/** Of a German method. The damage list shows it. */
export function tableTimeOf(repair: RepairPosition, tables: HailTables): number | null {
  const method = methodOf(repair)
  if (method === HUK) return null
  if (method === BVAT) return bvatDefaultTime(repair, tables)
  return commissionDefaultTime(isPrePress(repair), repair[countMemberOf(repair)], tables)
}

export interface Surroundings {
  dataCountry: string
  part: Maybe<SelectablePart>
  tables: HailTables
}

type Dents = 'press' | 'prepress'
type Change = Partial<RepairPosition>

/** What a repair keeps, and what it gets, on the other tab of its country's panel. */
function german(repair: RepairPosition, variant: Dents, { tables }: Surroundings): Change {
  const count = repair[methodOf(repair) === GERMAN_COMMISION ? countMemberOf(repair) : 'dentsCount']
  const change = {
    costComparision: variants[variant],
    dentsCount: count,
    dents20Count: count,
    ...(methodOf(repair) === BVAT && { finishing: variant === 'press' }),
  }
  return { ...change, prePressTime: tableTimeOf({ ...repair, ...change }, tables) }
}

function austrian({ time }: RepairPosition, variant: Dents, { part }: Surroundings): Change {
  const hours = time ? round(variant === 'prepress' ? time * prePressShare : time / prePressShare, 2) : time
  return {
    ...{ costComparision: variants[variant], method: austrianMethods[variant], time: hours, workTime: hours },
    ...{ hasAluminium: 0, adhesiveMethod: false },
    ...(variant === 'press' && supplementOf(part)),
  }
}

/** Switzerland paints beside pressing, and the amount of CIVD has the painting in it. */
const followsPaint = (repair: RepairPosition, dataCountry: string): boolean =>
  dataCountry !== 'CH' && methodOf(repair) !== CIVD

export function dentsVariantOf(repair: RepairPosition, paint: Maybe<RepairPosition>, dataCountry: string): Dents {
  const isPainted = followsPaint(repair, dataCountry) ? paint && paint.lacquerLevel !== 0 : isPrePress(repair)
  return isPainted ? 'prepress' : 'press'
}

/** Null for a repair that suits the paint of its part. */
export function changeForPaint(
  repair: RepairPosition,
  paint: Maybe<RepairPosition>,
  surroundings: Surroundings,
): Change | null {
  const { dataCountry } = surroundings
  const variant = dentsVariantOf(repair, paint, dataCountry)
  if (isPrePress(repair) === (variant === 'prepress')) return null
  return (dataCountry === 'A' ? austrian : german)(repair, variant, surroundings)
}

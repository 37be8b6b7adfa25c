/** The six working positions: for each way of repairing, the work and its paint. */
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { livePosition } from '../hailPosDetails/hailMap.ts'
import { supplementOf } from '../hailPosDetails/lightMetalFormula.ts'
import type { HailPanel } from '../hailPosDetails/panel.ts'
import { isPrePress, type Variant } from '../hailPosDetails/variantFormula.ts'
import { methodKeys, methodOf, posMethodsOf, type MethodKey } from './methodFormula.ts'
import { levelInForce } from './paintLevel.ts'

/**
 * Expands to six keys, such as posPress and posPressLacquer.
 */
export type WorkingPositions = Record<`pos${'Press' | 'PrePress' | 'Replace'}${'' | 'Lacquer'}`, RepairPosition>

export interface Measures {
  length: Maybe<number>
  width: Maybe<number>
}

/**
 * Apart from none, these are catalogue levels and have to pass through levelInForce before they go
 * into a position.
 */
const levels = { none: 0, upToHalf: 2, overHalf: 3, newPart: 4 }

/** The amount of CIVD includes the painting. */
export function prePressLevelOf(method: MethodKey): number {
  if (method === methodKeys.CIVD) return levels.none
  // BVAT and HUK start from level 2, the remaining methods, the mixed mode included, from level 3.
  return levelInForce(method === methodKeys.BVAT || method === methodKeys.HUK ? levels.upToHalf : levels.overHalf)
}

/** Those that the part has, and new ones for the other variants. */
export function initPositions(
  panel: HailPanel,
  method: MethodKey,
): { positions: WorkingPositions; opened: Variant; measures: Measures } {
  const map = panel.positionsByRc
  const [repair, replacement, lacquer] = [livePosition(map, 'I'), livePosition(map, 'E'), livePosition(map, 'L', 'M')]
  // Without a repair this is the press tab, which is also the one opened if there is no
  // replacement either.
  const ofRepair = repair && isPrePress(repair) ? 'prepress' : 'press'
  const opened = replacement ? 'replace' : ofRepair
  const methods = posMethodsOf(method)

  const isHorizontal = vehicleDependentData.horizontalParts.includes(panel.processNumber)
  const partPosition = repair?.partPosition ?? (isHorizontal ? 'W' : 'S')
  // The stored repair serves just the variant it belongs to. The other one gets a new position
  // with the same part position.
  const work = (variant: Variant) =>
    (variant === ofRepair && repair) ||
    panel.createPosition('I', variant, { partPosition, ...supplementOf(panel.part) })
  // The stored paint goes with the opened variant, provided there is a repair or replacement to go
  // with. If a repair is opened, the other dents variant gets new paint that takes over the stored
  // code, L or M. In the remaining cases the code is L.
  const paint = (variant: Variant, values: Partial<RepairPosition>) => {
    if (lacquer && variant === opened && (repair || replacement)) return lacquer
    const code = variant !== 'replace' && opened !== 'replace' && repair ? lacquer?.repairCode : null
    return panel.createPosition(code ?? 'L', variant, values)
  }
  // Never above 4: a part with lacquerE 3 gets 3, one with 5 or without a value gets 4.
  const newPartLevel = Math.min(levels.newPart, Number(panel.part?.lacquerE ?? levels.newPart))

  // The measures of a CIVD repair are those of the damage.
  const measured = [lacquer, replacement, repair && methodOf(repair) !== methodKeys.CIVD ? repair : null]
  // Length and width are looked up separately, so they may come from different positions. Zero is
  // passed over: with length 0 on the paint and 80 on the replacement, the result is 80.
  const measure = (name: keyof Measures) => measured.find((position) => position?.[name])?.[name] ?? null
  return {
    positions: {
      posPress: work('press'),
      posPressLacquer: paint('press', { method: methods.press, lacquerLevel: levels.none }),
      posPrePress: work('prepress'),
      posPrePressLacquer: paint('prepress', { method: methods.prepress, lacquerLevel: prePressLevelOf(method) }),
      posReplace: replacement ?? panel.createPosition('E', 'replace'),
      posReplaceLacquer: paint('replace', { lacquerLevel: levelInForce(newPartLevel) }),
    },
    opened,
    measures: { length: measure('length'), width: measure('width') },
  }
}

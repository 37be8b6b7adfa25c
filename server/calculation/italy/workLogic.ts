/** What the rules of the Italian work logic can apply to, among the positions of a contract. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { Language } from '../../handler.ts'
import type { Contract } from '../../contracts/contract.ts'
import { italianCodeOf, italianTimesOf } from '../../sampleCar/italianTimes.ts'
import { carPartOf, nameOf, partOf } from '../catalogue.ts'
import { inputTypes } from '../../inputTypes.ts'
import { cents } from '../money.ts'
import { textIn, sayIn } from '../../language.ts'

/**
 * Gives one entry per position, not per part, so the same part on both sides appears twice. The
 * repair code must match exactly.
 */
function panelsWith(positions: readonly RepairPosition[], repairCode: string, language: Language) {
  return positions
    .filter((own) => own.type === inputTypes.GRAPHICAL && own.repairCode === repairCode && !own.isExtensionPos)
    .flatMap((position) => {
      const part = carPartOf(position)
      const code = italianCodeOf(part)
      // An empty array makes flatMap drop the position, so a panel without an Italian code adds to
      // no count below.
      if (!part || !code) return []
      // "C" for a part in the centre.
      const partNo = `${code}${partOf(position)?.side ?? 'C'}`
      // The part is passed on as the same object because sameParts groups by identity; a copy
      // would put each entry in a group of its own and leave that list empty.
      return { part, code, partNo, description: textIn(language, nameOf(position)), times: italianTimesOf(part) }
    })
}

/** It takes two to be neighbours, or to share work. */
const several = <Item>(items: Item[]): Item[] => (items.length > 1 ? items : [])

/** Times are hours. */
export function workLogicDataOf({ positions }: Pick<Contract, 'positions'>, language: Language = 'en') {
  const panels = (repairCode: string) => panelsWith(positions, repairCode, language)
  const replaced = panels('E')
  // A painting time of 2 hours gives 0.8 complete and 0.4 partial, even for a single panel. The
  // metal and common lists need two entries, and plastic is left out before that count: one metal
  // and one plastic panel give no neighbours.
  return {
    adjacentPaintPositions: panels('L').map(({ times }) => ({
      complete: cents(times.painting * 0.4),
      partial: cents(times.painting * 0.2),
    })),
    sameParts: [...Map.groupBy(replaced, ({ part }) => part)]
      .filter(([, own]) => own.length > 1)
      .map(([part, own]) => ({
        partNo: String(own[0]!.code),
        description: sayIn(language)(part.english, part.german),
        count: own.length,
      })),
    adjacentMetal: several(replaced.filter(({ part }) => part.material !== 'plastic')).map(
      ({ partNo, description }) => ({ partNo, description }),
    ),
    commonTimes: several(panels('A')).map(({ partNo, description, times }) => ({
      partNo,
      description,
      time: cents(times.removal * 0.2),
    })),
  }
}

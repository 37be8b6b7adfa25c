/*
 * Prices each part twice and expects one net amount: once with the repair alone, where the
 * calculation has to bring the paint, and once with the paint position that a dialog would add.
 * Every run pairs a lacquer method with a profile. The parts must be registered in
 * selectablePartsData, which the runs share, before the comparison starts.
 */
import { expect, test } from 'vitest'
import { followWork } from '../../www/zod/zaziduvarureriv/controller/positionsController/automaticPaint.ts'
import { workWithPaint } from '../../www/zod/zaziduvarureriv/controller/positionsController/automaticPaintFormula.ts'
import { createNewDefaultPosition } from '../../www/zod/zaziduvarureriv/controller/positionsController/newPositions.ts'
import type { ModificationsRecord, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../www/zod/zaziduvarureriv/model/selectablePartsData.ts'
import { calculate } from '../calculation/calculate.ts'
import { fillModels } from '../calculation/testing/partSelection.ts'
import { contractWith } from '../calculation/testing/testContract.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { carIn, initialData } from './contractData.ts'
import { takeOver } from './work.ts'

/**
 * A part that is drawn in several groups appears here once for each of them and is then compared
 * again.
 */
const parts = Object.values(carIn('en').groups).flatMap((group) => group.parts)
const repaired = { E: {}, I: { manualWorkTime: 1, time: 1 } }

/** The calculation adds the paint of work that comes alone; the dialogs of a part add it where the user sees it. */
test.each<[number, ProfileName]>([
  [1, 'standard'],
  [2, 'maker'],
  [5, 'austria'],
  [2, 'austria'],
  [2, 'switzerland'],
  [4, 'romania'],
])(
  'by the lacquer method %d (%s) the paint of every part costs the same from the calculation and from a dialog',
  (method, profile) => {
    const contract = contractWith([], { CalculationFactor: { selectedLacquerMethod: method } }, { profile })
    const start = initialData(contract, 'en')
    fillModels(start)
    selectablePartsData.addParts(parts)
    // Works on a clone because takeOver changes the record that it is given; otherwise the
    // positions of one comparison would add to the net of the next. Both variants run with
    // lacquerAutomatics, so the added paint position is their only difference.
    function netOf(...added: RepairPosition[]): number {
      const others = { modified: [], removed: [], italiaOverwritesAdded: [], italiaOverwritesModified: [] }
      const positionsData: ModificationsRecord = { ...others, italiaOverwritesRemoved: [], added }
      const own = structuredClone(contract)
      takeOver(own, { positionsData, lacquerAutomatics: true })
      return calculate(own).net
    }
    const compared = parts.flatMap((part) =>
      (['E', 'I'] as const).flatMap((repairCode) => {
        // Work that takes no paint, or a part that does not offer 'L', has nothing to compare; the
        // empty array disappears in flatMap.
        if (!workWithPaint([repairCode], part.rcsLeft!) || !part.rcsLeft!.includes('L')) return []
        const marked: RepairPosition = { type: 1, processNumber: part.dvnLeft, repairCode, ...repaired[repairCode] }
        const paint = createNewDefaultPosition(part, part.dvnLeft, 'L')
        followWork(paint, repairCode)
        return [{ part: part.desc, repairCode, alone: netOf(marked), dialog: netOf(marked, paint) }]
      }),
    )
    // Without any compared part the list of differences would be empty too, and the next check
    // would pass without proving anything.
    expect(compared.length).toBeGreaterThan(50)
    expect(compared.filter(({ alone, dialog }) => alone !== dialog)).toEqual([])
  },
)

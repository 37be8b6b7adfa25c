import { calculationResultData } from './calculationResultData.ts'
import { positionsData } from './positionsData.ts'
import type { RepairPosition } from './records.ts'

/** By the new part and its repair code, such as "1010E": the smaller ones that come with it. */
const combinations = () => Object.entries(calculationResultData.common?.partCombinations ?? {})

/** The new part has come with another one, and is not paid for again. */
export const isIncluded = ({
  processNumber,
  repairCode,
}: Pick<RepairPosition, 'processNumber' | 'repairCode'>): boolean =>
  repairCode === 'E' &&
  combinations().some(
    ([key, combination]) =>
      combination?.listData.some(({ processNo }) => Number(processNo) === Number(processNumber)) &&
      // It may have been given up since the result.
      positionsData.getPositionByDvnAndRc(Number.parseInt(key, 10), 'E'),
  )

/** Changes when the result knows of others. */
export const describeCombinations = (): string =>
  combinations()
    .map(([key]) => key)
    .join()

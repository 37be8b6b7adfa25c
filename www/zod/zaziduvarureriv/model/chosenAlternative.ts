import type { ResultBlock, ResultRow } from '../../calcResult/model/records.ts'
import { calculationResultData } from './calculationResultData.ts'
import type { RepairPosition } from './records.ts'

const rows = (): ResultRow[] => (calculationResultData.italyCommon?.ItaliaPositions as ResultBlock)?.listData ?? []

export const isAlternative = ({ optimizedPart }: ResultRow): boolean => optimizedPart === 'common.lbl.yes'

/**
 * The part that the user has chosen in place of the maker's, as a row of the result. An Italian contract has no other result for such
 * parts, so that they are what counts.
 */
export const chosenAlternativeFor = ({
  processNumber,
  repairCode,
}: Pick<RepairPosition, 'processNumber' | 'repairCode'>): ResultRow | undefined =>
  repairCode === 'E'
    ? rows().find((row) => isAlternative(row) && Number(row.processNo) === Number(processNumber))
    : undefined

/** Changes when the user chooses others. */
export const describeAlternatives = (): string =>
  rows()
    .filter(isAlternative)
    .map(({ processNo, partNo, partPrice }) => `${processNo} ${partNo} ${partPrice}`)
    .join()

import { common } from './commonFields.ts'

export { limitProblem, missingValue, type Problem } from '../../../global/inputFields/problems.ts'

export const { errorText, report, invalidInteger, invalidFloat } = common.problems

/** Decimals of the hours of a time that is shown in hours and units. */
export const extendedTimeDecimals = 2

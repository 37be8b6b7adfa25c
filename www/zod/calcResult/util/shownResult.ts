import { calculationResultData } from '../model/calculationResultData.ts'
import { currentTypeOf } from './calcResultHelper/blocks.ts'

/** Tells the server which of the results the user looks at. The older page has told it already, and lacks this chapter. */
export function shownResult(): { calculationType?: string } {
  const type = document.getElementById('calculationResultChapter') && currentTypeOf(calculationResultData)
  return type ? { calculationType: type } : {}
}

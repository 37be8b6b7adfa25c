import { calculationResultData } from '../../calcResult/model/calculationResultData.ts'
import type { BlanketValues } from '../../calcResult/model/records.ts'
import { treeOf } from '../../calcResult/util/calcResultHelper/blocks.ts'
import type { PageData } from '../../global/pageRecord.ts'
import type { PartOverwrite, RecalculationReply, ResultPageData, ResultReply } from './records.ts'

interface State {
  /** Where the result is drawn. */
  area: HTMLElement
  /** The page data, as the answers since have changed them. */
  data: PageData & ResultPageData
  /** The renderer's view stands in the area. */
  hasCalcResult: boolean
  /** The last change of a part number, with those before it that have failed; it goes with every recalculation. */
  partOverwrite: PartOverwrite[]
  /** The list of them that the server has confirmed. */
  storedOverwrite: PartOverwrite[] | undefined
  /** Blanket amounts that are not saved yet. */
  typedBlanket: BlanketValues | null
  runningRecalculations: number
  hasRecalculationFailed: boolean
}

/** `initialize` brings area and data. */
export const state = {
  hasCalcResult: false,
  partOverwrite: [],
  storedOverwrite: undefined,
  typedBlanket: null,
  runningRecalculations: 0,
  hasRecalculationFailed: false,
} as Omit<State, 'area' | 'data'> as State

export const hasUnstoredOverwrite = (): boolean =>
  state.partOverwrite.length > 0 && state.partOverwrite !== state.storedOverwrite

export function addOverwrite(added: PartOverwrite): void {
  const unstored = hasUnstoredOverwrite() ? state.partOverwrite : []
  state.partOverwrite = [...unstored.filter(({ dvn }) => dvn !== added.dvn), added]
}

export function takeReply({ calculationResult, ...facts }: ResultReply & Partial<RecalculationReply>): void {
  const result = calculationResultData
  Object.assign(state.data, facts)
  result.initializeData(calculationResult)
  // With the last of its rows a type of result goes, and the choice that would lead away from it.
  if (!treeOf(result)) result.currentCalculationResult = null
  if (result.blanketCalculation) Object.assign(result.blanketCalculation, state.typedBlanket)
}

/** The hosting site may be any, and nothing in these messages is secret. */
export const tellHost = (type: string, message: string | number): void => parent.postMessage({ type, message }, '*')

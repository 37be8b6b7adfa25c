/** The page object and the data of the older result page, as its files see them. */
import { pageData } from '../../../global/pageFrame.ts'
import type { PageData } from '../../../global/pageRecord.ts'
import type { ZavInstance } from '../../../global/zavInstance.ts'
import type { EvalFormHost } from '../../editEvalRelevantData/state.ts'
import type { calculationTypes } from './calculationTypes.ts'
import type { blanket } from './chapters/blanket.ts'
import type { doubleRequest } from './chapters/doubleRequest.ts'
import type { dialogs } from './dialogs.ts'
import type { formatters } from './formatters.ts'
import type { grids } from './grids.ts'
import type { pageLife } from './pageLife.ts'
import type { partners } from './partners.ts'
import type { Recalculation } from './recalculation.ts'
import type { OlderResultData } from './records.ts'
import type { reloading } from './reloading.ts'

/** A file that brings members adds their type here, and the members to the class in `calculationResultPage.ts`. */
export type ResultPageMembers = typeof formatters &
  typeof grids &
  typeof doubleRequest &
  typeof pageLife &
  typeof calculationTypes &
  typeof reloading &
  typeof blanket &
  typeof dialogs &
  typeof partners &
  Pick<EvalFormHost, 'editEvalRelevantData'> &
  Recalculation & {
    render(): void
    onPrint(): void
    doPrint(withEval?: boolean): void
    /** Of the lacquering chapter. */
    lacquerMethod?: string
  }

export type ResultPageData = PageData &
  OlderResultData & {
    isHasVirtualKeyboard?: boolean
    isHideVirtualKeyboardIcons?: boolean | string
    /** The ids of the ticked boxes. */
    togglePosition?: string[]
    /** The overlay with the double request, kept so that it can be shown again. */
    pnlDoubleRequest?: HTMLElement
  }

export const resultPage = () => zavInstance as ZavInstance & ResultPageMembers

/** No result is drawn until the user has confirmed the comparison with an earlier request. */
export const awaitsConfirmation = (data: ResultPageData): boolean =>
  !data.isDoubleRequest && Boolean(data.doubleRequestDialogActive)

/** Every recalculation replaces them: ask anew, and keep nothing. */
export const resultData = (): ResultPageData => pageData()

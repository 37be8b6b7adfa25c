/** What the result page and its server tell each other. Only types stand here. */
import type { PrintData } from '../../calcResult/dialog/printDialog/records.ts'
import type { ResultData, ResultRow } from '../../calcResult/model/records.ts'

/** The rows that the user has ticked since the last recalculation. */
export type Selections = Record<
  'posToRemove' | 'lacquerPosToRemove' | 'extPosToAdd' | 'extPosToRemove' | 'partPosToAdd' | 'optPosToAdd',
  ResultRow[]
>

/** Without number and price the position returns to its own part. */
export interface PartOverwrite {
  dvn: number
  partNo: string | null
  price: number | null
}

/** What the user has entered, as against what the calculation has added. */
export interface InputFacts {
  /** Process number and repair code, such as "4711E". */
  inputPositions: string[]
  inputLacquerJobNos: string[]
  lacquerMethod: string
}

export interface ResultReply {
  calculationResult: ResultData
  printData?: PrintData | null
}

export interface RecalculationReply extends ResultReply, Omit<InputFacts, 'lacquerMethod'> {
  printData: PrintData | null
  /** Positions that were taken over may have links too. */
  clickableDvns?: number[]
  /** By which alternative parts were chosen last. */
  spoProfile?: string | null
}

export interface ResultPageData extends RecalculationReply, InputFacts {
  isRecalcWithoutChange: boolean
  supportMail: string | null
  /** False: the mail is downloaded as a draft. */
  showEmailClient: boolean
  clickableDvns: number[]
  country: string
  /** By result type. */
  calcTypeIds: Record<string, number | undefined>
  evalRegDate: number | null
  evalMileage: number | null
  evalContainer: string | null
  evalContainers: [value: string, label: string][]
  dateFormat: string
  currency: string
  currencyDecimals: number
  thousandsSeparator: string
  decimalSeparator: string
  vehicleType: number
  contractId: string
  /** How far the order of the parts basket has got; 0 without one. */
  partLinkMode: number
}

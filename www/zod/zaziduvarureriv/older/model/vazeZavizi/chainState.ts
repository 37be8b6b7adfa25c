import type { ConnectionParams, Id } from './records.ts'

/** What the steps of the selection chain share; set when it starts. */
export const chainState: {
  requestParams?: ConnectionParams
  eCode: string
  dvnsFromGraphicalSelection?: Id[]
  dvnsByHand?: Id[]
} = { eCode: '' }

import type { EquipmentEntry, ResultTree } from '../../calcResult/model/records.ts'
import { dataHelper } from './dataHelper.ts'
import type { Lookup } from './records.ts'

const values = {
  /** 0 in tabs, 1 as one long page. */
  displayStyle: 0,

  /** Shown instead of the totals. */
  stickyError: null as string | null,
  stickyParts: 0,
  stickyAdditional: 0,
  stickyWorkWage: 0,
  stickyWorkTime: 0,
  stickyLacquerWage: 0,
  stickyLacquerTime: 0,
  stickyLacquerWageInclMat: 0,
  stickyLacquerTimeInclMat: 0,
  stickyLacquerMaterial: 0,
  stickyLacquerTotal: 0,
  stickyTotalNet: 0,
  stickyTotalGross: 0,
  stickyTotalNetDisc: 0,
  stickyTotalGrossDisc: 0,
  stickyTotalNetCorr: 0,
  stickyTotalGrossCorr: 0,
  stickyTimeUnitsPerHour: 1,
  stickyTimeUnitsPerHourLacquer: 1,
  stickyEvalNet: 0 as number | null,
  stickyEvalGross: 0 as number | null,

  /** The result against the value of the vehicle: 0 green, 1 yellow, 2 red. */
  evalWarnLevel: null as number | null,
  evalWarnDesc: null as string | null,
  /** Shown instead of the traffic light. */
  evalError: null as string | null,
  evalDesc: null as string | null,
  evalValue: null as string | number | null,

  /** Each a process number with its repair code, such as "4711E". */
  invalidProcesses: null as string[] | null,
  hasCalcResult: true,
  messages: null as string[] | null,
  /** Message to the place in the result that it is about. */
  messageTargets: {} as Lookup<string>,
  messageHints: {} as Lookup<string>,

  /** Result type shown until the user picks another one. */
  defaultCalculationResult: 'common',
  /** The result no longer matches the positions. */
  calcResultObsolete: false,
  protocol: null as ResultTree | null,
  common: null as ResultTree | null,
  optimized: null as ResultTree | null,
  glass: null as ResultTree | null,
  /** Nothing else is repaired. Otherwise the result for glass is that of a part. */
  isGlassAlone: false,
  extension: null as ResultTree | null,
  spo: null as ResultTree | null,
  italyCommon: null as ResultTree | null,
  italyOptimized: null as ResultTree | null,
  italyGlass: null as ResultTree | null,
  /** Gives the columns of a new Italian position table. */
  italiaPositionsHeader: null as ResultTree | null,
  equipment: null as EquipmentEntry[] | null,
  customerRanking: null as unknown,
  commonSerialSUTC: null as unknown,
  dataCurrency: 'EUR',
}

/** The last calculation result. */
export const calculationResultData = dataHelper.addInitializeData(
  values as typeof values & {
    /** The result type that the user picked; the renderer adds it. */
    currentCalculationResult?: string | null
  },
)

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.calculationResultData': typeof calculationResultData
  }
}

import { dataHelper } from './dataHelper.ts'
import type { ResultData } from './records.ts'

const values: Required<ResultData> & { additionalEquipment: unknown } = {
  displayStyle: 0,
  hasCalcResult: true,
  messages: null,
  messageTargets: {},
  messageHints: {},
  currentCalculationResult: null,
  defaultCalculationResult: 'common',
  calcResultObsolete: false,
  protocol: null,
  common: null,
  optimized: null,
  glass: null,
  extension: null,
  spo: null,
  equipment: null,
  additionalEquipment: null,
  blanketCalculation: null,
  depreciationData: null,
}

/** The result that the web's result page shows. The part selection has a bean of its own. */
export const calculationResultData = dataHelper.addInitializeData(values)

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.model.calculationResultData': typeof calculationResultData
  }
}

import { descriptions, getPartName, previousDamage } from './commonFieldData/descriptions.ts'
import { lacquer } from './commonFieldData/lacquer.ts'
import { lacquerLevels } from './commonFieldData/lacquerLevels.ts'
import { lacquerSpain } from './commonFieldData/lacquerSpain.ts'
import { getMeasureData, measures } from './commonFieldData/measures.ts'
import {
  getAustriaWindshieldData,
  getDefaultPartNo,
  getDefaultPrice,
  getOrderInfo,
  isAustriaWindshield,
  parts,
} from './commonFieldData/parts.ts'
import { getSelectedWagePerHour, getWageCosts, isTimeOrFlatRequired } from './commonFieldData/wages.ts'
import { extensions, workDetails, workTimes } from './commonFieldData/work.ts'
import { catalogueWork, workNumbers } from './commonFieldData/workNumbers.ts'
import type { CommonFieldData } from './fields.ts'

/**
 * Every input of a repair position, described once for all panels, dialogs and tables. The input helper draws, checks and stores a
 * field from its description alone. The catalogue imports nothing that imports it: what a description needs comes with its context.
 */
export const commonFieldData: CommonFieldData = {
  ...descriptions,
  ...previousDamage,
  ...parts,
  ...measures,
  ...workNumbers,
  ...catalogueWork,
  ...workTimes,
  ...extensions,
  ...workDetails,
  ...lacquer,
  ...lacquerSpain,

  getMeasureData,
  isAustriaWindshield,
  getAustriaWindshieldData,
  getPartName,
  getDefaultPartNo,
  getOrderInfo,
  getDefaultPrice,
  getSelectedWagePerHour,
  getWageCosts,
  isTimeOrFlatRequired,
  ...lacquerLevels,
}

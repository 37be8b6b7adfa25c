import type { Calculation, CalculationAnswer, CaseCalculationsService } from '../case/calculationsService.ts'
import { readPath, removePath, writePath } from '../entities/paths.ts'

/** Choices about paint that every calculation has made. */
const additional_parameters = {
  selLacquerManufacturer: 0,
  selLacquerManufacturerSeparatedLabour: 0,
  selLacquerManufacturerSeparatedMaterial: 0,
  selLacquerManufacturerSeparatedMaterialLumpsum: 0,
  selLacquerManufacturerIncluding: 0,
}

/** Marks a calculation for as long as it has no paint type. The mark is never sent. */
export function markPaintType(calculation: Calculation): void {
  const mark = 'errors.repair_parameters.lacquerType'
  if (readPath(calculation, 'repair_parameters.lacquerType.code')) removePath(calculation, mark)
  else writePath(calculation, mark, true)
}

/** The calculation of an answer in the form in which pages edit it. */
export function formatCalculationData(
  { format }: Pick<CaseCalculationsService, 'format'>,
  answer: Partial<CalculationAnswer> | undefined,
): Calculation | null {
  if (!answer?.content) return null
  const calculation = format(answer.content)
  calculation.additional_parameters = { ...additional_parameters, ...calculation.additional_parameters }
  calculation.repair_wages ??= {}
  markPaintType(calculation)
  return calculation
}

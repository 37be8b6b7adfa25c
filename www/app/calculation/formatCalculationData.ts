import type { Calculation, CalculationAnswer, CaseCalculationsService } from '../case/calculationsService.ts'

/** Choices about paint that every calculation has made. */
const additional_parameters = {
  selLacquerManufacturer: 0,
  selLacquerManufacturerSeparatedLabour: 0,
  selLacquerManufacturerSeparatedMaterial: 0,
  selLacquerManufacturerSeparatedMaterialLumpsum: 0,
  selLacquerManufacturerIncluding: 0,
}

/** The calculation of an answer in the form in which pages edit it. */
export function formatCalculationData(
  { format }: Pick<CaseCalculationsService, 'format'>,
  answer: Partial<CalculationAnswer> | undefined,
): Calculation | null {
  if (!answer?.content) return null
  const calculation = format(answer.content)
  return { ...calculation, additional_parameters: { ...additional_parameters, ...calculation.additional_parameters } }
}

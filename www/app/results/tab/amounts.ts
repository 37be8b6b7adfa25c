import { ref } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { CaseAnswer } from '../../entities/case.ts'
import { deepMerge, readPath, type DataRecord } from '../../entities/paths.ts'
import { choiceOperations } from '../../fields/operations.ts'
import type { Option, PatchOperation } from '../../shell/types.ts'
import { granted } from '../answers.ts'
import { calculatedAmounts, partOf, twinFields, type ResultBlock, type TaxType } from '../resultsFormula.ts'
import type { ResultsServices } from '../services.ts'
import { copyMembers, isFilled, resultsOf, type Asking } from './results.ts'

const valuationFields = [
  'replacement_value_tax_type',
  ...['replacement_value', 'actual_cash_value', 'purchase_price', 'selling_price'].flatMap((block) =>
    ['net', 'tax', 'gross'].map((end) => `${block}_${end}`),
  ),
]
const marketFields = ['price_market_gross', 'price_market_nett', 'price_market_tax']

const operationOf = (path: string, value: unknown): PatchOperation =>
  value === undefined || value === ''
    ? { op: 'remove', path }
    : { op: 'replace', path, value: value === 'null' ? null : value }

const calculationIn = ({ casedata }: CaseAnswer) => readPath<DataRecord>(casedata, 'result.calculation')

/** Saving the results, and what the server works out for them. The page does no sums of its own. */
export function resultAmounts(
  services: ResultsServices,
  record: CaseRecord,
  ask: Asking,
  showReplacementValue: () => void,
) {
  const { caseResultsService, caseService, messageService, valuationService } = services
  const { calculation, valuation, vehicle } = resultsOf(record)
  /** What the user has chosen; the record follows when the server has it. */
  const source = ref(record.calculation_values_source)
  const isCalculated = (): boolean => record.calculation_values_source === 'ZAV'

  function showCalculated(): void {
    if (isCalculated()) Object.assign(calculation, calculatedAmounts(calculation))
  }
  showCalculated()

  async function send(operations: PatchOperation[]): Promise<CaseAnswer> {
    const answer = await caseService.patch(record.id, operations)
    deepMerge(calculation, calculationIn(answer))
    showCalculated()
    return answer
  }

  async function mayReplace(held: DataRecord, names: string[], text: string): Promise<boolean> {
    if (!names.some((name) => isFilled(held[name]))) return true
    const buttons = { ok: { text: 'results.replace' }, cancel: { text: 'common.Cancel' } }
    return (await messageService.confirm('results.replace.Title', text, { buttons })) === 'USER_OK'
  }

  const hasVehicleTaxPercentage = (): boolean => isFilled(vehicle.tax_percentage)

  return {
    source,
    isCalculated,
    hasVehicleTaxPercentage,
    disableCalcBtn: (fieldValue: unknown): boolean => !hasVehicleTaxPercentage() || !isFilled(fieldValue),
    /** Takes over what the calculation has come to by now, and leaves the user's own amounts alone. */
    async readCalculated(): Promise<void> {
      const stored = calculationIn(await caseService.get(record.id))
      copyMembers(
        calculation,
        stored,
        twinFields.map((field) => `${field}_zav`),
      )
      showCalculated()
    },
    patch: (model: string, value: unknown) => send([operationOf(model, value)]),
    patchChoice: (model: string, choice: Option | undefined) => send(choiceOperations(model, choice)),

    async switchData(chosen: string): Promise<void> {
      source.value = chosen
      await ask(async () => {
        const answer = await granted(caseService.patch(record.id, [operationOf('calculation_values_source', chosen)]))
        const stored = calculationIn(answer)
        if (stored)
          for (const name of Object.keys({ ...calculation, ...stored })) calculation[name] = stored[name] ?? null
        record.calculation_values_source = readPath<string>(answer.casedata, 'calculation_values_source') ?? chosen
        showCalculated()
      })
      source.value = record.calculation_values_source
    },

    /** Makes the calculation's amounts the start of the user's own. */
    async copyCalcValuesFromZAV(): Promise<void> {
      const amounts = calculatedAmounts(calculation)
      if (!(await mayReplace(calculation, Object.keys(amounts), 'results.replace.calculation'))) return
      await ask(async () => {
        const operations = Object.entries(amounts).map(([name, value]) =>
          operationOf(`result/calculation/${name}`, value),
        )
        await granted(caseService.patch(record.id, operations))
        Object.assign(calculation, amounts)
      })
    },

    async getValuationResults(): Promise<void> {
      const typed = [...valuationFields.slice(1), ...marketFields]
      if (!(await mayReplace({ ...valuation, ...vehicle }, typed, 'results.replace.valuation'))) return
      await ask(async () => {
        const { content } = await granted(valuationService.getValuationResults(record.id))
        copyMembers(valuation, content?.valuation, valuationFields)
        copyMembers(vehicle, content?.vehicle, marketFields)
        showReplacementValue()
      })
    },

    async calculateResultBlock(resultBlock: ResultBlock, taxType: TaxType): Promise<void> {
      if (!hasVehicleTaxPercentage()) return
      await ask(async () => {
        const { content } = await granted(caseResultsService.calculateResultBlock(record.id, resultBlock, taxType))
        deepMerge(resultsOf(record)[partOf(resultBlock)], content)
      })
    },

    calculateRepairDuration: () =>
      ask(async () => {
        const { content } = await granted(caseResultsService.calculateWorkingDays(record.id))
        copyMembers(vehicle, content, ['duration_repair'])
      }),
  }
}

import { ref, shallowReactive, shallowRef } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import type { CaseAnswer } from '../../entities/case.ts'
import { deepMerge, readPath, type DataRecord } from '../../entities/paths.ts'
import { choiceOperations } from '../../fields/operations.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import type { Option, PatchOperation } from '../../shell/types.ts'
import { granted } from '../answers.ts'
import { mayReplaceEntered } from '../../valuation/enteredValues.ts'
import { priceOfBlock } from '../../valuation/priceBlocksFormula.ts'
import {
  calculatedAmounts,
  isClaimUntaxed,
  isLost,
  memberOf,
  partOf,
  resultBlocks,
  twinFields,
  type ResultBlock,
  type ResultPart,
  type TaxType,
} from '../resultsFormula.ts'
import type { ResultsServices } from '../services.ts'
import { followTaxes, noteEdited, numberIn, typedSides, type TaxedCase } from '../taxationFormula.ts'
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

const partIn = ({ casedata }: CaseAnswer, part: ResultPart) => readPath<DataRecord>(casedata, `result.${part}`)
const calculationIn = (answer: CaseAnswer) => partIn(answer, 'calculation')
const parts = ['calculation', 'valuation', 'vehicle'] as const

/** The results whose amounts hang on this member. */
function resultsFrom(name: string): ResultBlock[] {
  const all = Object.values(resultBlocks)
  if (name === 'tax_percentage') return all
  if (name === 'replacement_value_tax_type') return all.filter((block) => block in priceOfBlock)
  return all.filter((block) => [memberOf(block, 'net'), memberOf(block, 'gross')].includes(name))
}

/** Saving the results, and what the server works out for them. The page does no sums of its own while it has a connection. */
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

  /** As the server has them. The record also holds what is being typed. */
  const stored = new Map(parts.flatMap((part) => Object.entries(resultsOf(record)[part])))

  /** As they will be once the server has what was typed without a connection, by their names. The record waits for its answer. */
  const awaited = shallowReactive(new Map<string, unknown>())

  function take(part: ResultPart, members: DataRecord | undefined): void {
    awaited.clear()
    deepMerge(resultsOf(record)[part], members)
    for (const [name, value] of Object.entries(members ?? {})) stored.set(name, value)
    showCalculated()
  }

  async function send(operations: PatchOperation[]): Promise<CaseAnswer> {
    const answer = await caseService.patch(record.id, operations)
    for (const part of parts) take(part, partIn(answer, part))
    hearEntries(answer)
    return answer
  }

  /** What somebody has entered, as far as the server tells it, and which side of an amount. */
  const entries = shallowRef({ entered: record.entered, entered_amounts: record.entered_amounts })

  function hearEntries({ casedata }: Pick<CaseAnswer, 'casedata'>): void {
    entries.value = {
      entered: readPath(casedata, 'entered') ?? entries.value.entered,
      entered_amounts: readPath(casedata, 'entered_amounts') ?? entries.value.entered_amounts,
    }
  }

  const typedCase = (): TaxedCase => ({ entered_amounts: entries.value.entered_amounts, result: resultsOf(record) })

  /** Some servers answer with amounts alone, and not which of them was typed. */
  function noteEntered(name: string): void {
    for (const block of Object.values(resultBlocks)) {
      const side = (['net', 'tax', 'gross'] as const).find((own) => name === memberOf(block, own))
      if (!side) continue
      const edited = typedCase()
      noteEdited(edited, block, [side])
      entries.value = { ...entries.value, entered_amounts: edited.entered_amounts }
    }
  }

  function awaitAnswer(edited: ResultPart, name: string, value: unknown): void {
    const known = (part: ResultPart): DataRecord =>
      Object.fromEntries(
        Object.entries(resultsOf(record)[part]).map(([own, held]) => [
          own,
          awaited.has(own) ? awaited.get(own) : stored.has(own) ? stored.get(own) : held,
        ]),
      )
    const holding = (change: DataRecord): TaxedCase => ({
      ...record,
      entered: { ...entries.value.entered, ...Object.fromEntries(awaited) },
      entered_amounts: entries.value.entered_amounts,
      valuation: { ...record.valuation },
      result: {
        calculation: known('calculation'),
        valuation: known('valuation'),
        vehicle: known('vehicle'),
        [edited]: { ...known(edited), ...change },
      },
    })
    const former = awaited.has(name) ? awaited.get(name) : stored.get(name)
    awaited.set(name, value)
    const after = holding({ [name]: value })
    const followed = followTaxes(after, holding({ [name]: former }))
    entries.value = { ...entries.value, entered_amounts: after.entered_amounts }
    const isOfClaim = (own: string): boolean => own.startsWith('claims_amount')
    const members: DataRecord = { ...followed.calculation, ...followed.valuation, ...followed.vehicle }
    for (const [own, amount] of Object.entries(members)) {
      if (!isOfClaim(own)) awaited.set(own, amount)
      // An excess has no tax, and who has nothing repaired is paid none: only the server knows what is beside an entered claim.
      else if (isOfClaim(name)) awaited.set(own, null)
    }
  }

  async function complete(block: ResultBlock, wanted: TaxType): Promise<void> {
    const { content } = await granted(caseResultsService.calculateResultBlock(record.id, block, wanted))
    take(partOf(block), content)
  }

  /** A server may leave the amounts that hang on an edited one to their calculators. */
  async function completeOthers(name: string, answer: CaseAnswer): Promise<void> {
    const isDone = parts.some((part) => Object.keys(partIn(answer, part) ?? {}).some((told) => told !== name))
    if (isDone || !hasVehicleTaxPercentage()) return
    for (const block of resultsFrom(name)) {
      if (name === 'tax_percentage' && typedSides(typedCase(), block).includes('tax')) continue
      const isHeld = (side: TaxType): boolean => isFilled(stored.get(memberOf(block, side)))
      const isFromGross = isHeld('gross') && name !== memberOf(block, 'net')
      if (isFromGross || isHeld('net')) await complete(block, isFromGross ? 'net' : 'gross')
    }
  }

  async function mayReplaceRepair(): Promise<boolean> {
    const buttons = { ok: { text: 'results.replace' }, cancel: { text: 'common.Cancel' } }
    const isTaxBack = isClaimUntaxed(calculation) && numberIn(calculation.claims_amount_tax_zav) !== 0
    // For a lost vehicle nobody is paid its repair cost.
    const text = isTaxBack && !isLost(vehicle) ? 'results.replace.untaxedClaim' : 'results.replace.calculation'
    return (await messageService.confirm('results.replace.Title', text, { buttons })) === 'USER_OK'
  }

  /** Takes over what repair and claim have come to by now, and leaves what is being typed alone. */
  function takeCalculated(now: DataRecord | undefined): void {
    const names = Object.keys(calculatedAmounts(calculation))
    copyMembers(
      calculation,
      now,
      names.map((name) => `${name}_zav`),
    )
    showCalculated()
    if (isCalculated() || !now) return
    // Amounts by hand follow it, too, unless somebody has entered them.
    for (const name of names) {
      if ((calculation[name] ?? null) === (stored.get(name) ?? null)) calculation[name] = now[name]
      stored.set(name, now[name])
    }
  }

  /** Gives the case, for what else it says by now. */
  async function readCalculated(): Promise<CaseAnswer['casedata']> {
    const known = entries.value
    const answer = await caseService.get(record.id)
    // What was saved meanwhile is newer.
    if (entries.value !== known) return readCalculated()
    hearEntries(answer)
    takeCalculated(calculationIn(answer))
    return answer.casedata
  }

  const hasVehicleTaxPercentage = (): boolean => isFilled(vehicle.tax_percentage)

  return {
    source,
    entries,
    isCalculated,
    hasVehicleTaxPercentage,
    disableCalcBtn: (fieldValue: unknown): boolean => !hasVehicleTaxPercentage() || !isFilled(fieldValue),
    readCalculated,
    awaited,
    async patch(model: string, value: unknown): Promise<CaseAnswer> {
      const [part, name] = model.split('/').slice(-2) as [ResultPart, string]
      const former = stored.get(name)
      const isNew = (former ?? null) !== (value ?? null)
      const answer = await send([operationOf(model, value)]).catch((failure: unknown) => {
        if (isAnswerLost(failure)) awaitAnswer(part, name, value)
        throw failure
      })
      // What was emptied can be worked out by now.
      stored.set(name, partIn(answer, part)?.[name] ?? value)
      noteEntered(name)
      if (isNew && isFilled(value)) await completeOthers(name, answer).catch(console.warn)
      return answer
    },
    patchChoice: (model: string, choice: Option | undefined) => send(choiceOperations(model, choice)),

    async switchData(chosen: string): Promise<void> {
      source.value = chosen
      await ask(async () => {
        const answer = await granted(caseService.patch(record.id, [operationOf('calculation_values_source', chosen)]))
        hearEntries(answer)
        const stored = calculationIn(answer)
        if (stored)
          for (const name of Object.keys({ ...calculation, ...stored })) calculation[name] = stored[name] ?? null
        record.calculation_values_source = readPath<string>(answer.casedata, 'calculation_values_source') ?? chosen
        showCalculated()
      })
      source.value = record.calculation_values_source
    },

    /** Takes back what somebody has entered: then the calculation's amounts count by hand, too. */
    async copyCalcValuesFromZAV(): Promise<void> {
      if (!(await mayReplaceRepair())) return
      await ask(async () => {
        await readCalculated()
        // Some servers don't tell that these are taken back.
        const { costs_repair: _repair, claims_amount: _claim, ...others } = entries.value.entered_amounts ?? {}
        entries.value = { ...entries.value, entered_amounts: others }
        await granted(
          send(twinFields.map((name) => operationOf(`result/calculation/${name}`, calculation[`${name}_zav`]))),
        )
        Object.assign(calculation, calculatedAmounts(calculation))
      })
    },

    async getValuationResults(): Promise<void> {
      if (!(await mayLeaveOutEntries(services, record.id, 'value'))) return
      const mayReplace = await ask(async () => {
        const { content } = await valuationService.getValuation(record.id)
        // None are replaced by values that are out of date: the server says so.
        return content?.valuation.values_outdated || mayReplaceEntered(services, record.id, content)
      })
      if (!mayReplace) return
      await ask(async () => {
        const { content } = await granted(valuationService.getValuationResults(record.id))
        copyMembers(valuation, content?.valuation, valuationFields)
        copyMembers(vehicle, content?.vehicle, marketFields)
        showReplacementValue()
      })
    },

    async calculateResultBlock(resultBlock: ResultBlock, taxType: TaxType): Promise<void> {
      if (!hasVehicleTaxPercentage()) return
      await ask(() => complete(resultBlock, taxType))
    },

    calculateRepairDuration: () =>
      ask(async () => {
        const { content } = await granted(caseResultsService.calculateWorkingDays(record.id))
        copyMembers(vehicle, content, ['duration_repair'])
      }),
  }
}

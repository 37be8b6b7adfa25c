import { computed, ref, shallowRef } from 'vue'
import type { Calculation } from '../../case/calculationsService.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { LacquerLevelData, type LacquerLevelRecord } from '../../entities/lacquerLevels.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { PaintAllowanceCollection, type PaintAllowanceRecord } from '../../entities/paintAllowances.ts'
import type { Services } from '../../services.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import type { Option } from '../../shell/types.ts'
import { fieldOperations } from '../fieldOperations.ts'
import { markPaintType } from '../formatCalculationData.ts'
import type { CalculationForm } from './calculationForm.ts'
import { repair, valueAt } from './fields.ts'
import { pathsMovedTo, type Painting } from './paintFields.ts'
import { mayLose, ratesMissingUnder } from './paintLosses.ts'

interface PaintType extends Option {
  lacquer_level_data?: LacquerLevelRecord
  paint_allowances?: PaintAllowanceRecord[]
}
interface PaintMethod extends Option {
  paintTypes?: PaintType[]
  /** Painted parts for which it has no level of their own, so that the nearest would count. */
  parts_at_other_level?: string[]
}

export const [methodPath, typePath] = [repair('lacquerMethod'), repair('lacquerType')]
const plain = (option: Option | undefined): Option | undefined => option && { code: option.code, value: option.value }

const isRateLocked = (refusal: unknown): boolean =>
  refusal instanceof FailedRequest && refusal.data?.resultCode === 'RateLocked'

/** The paint method of a calculation, its paint type, and what these bring with them. */
export function paintChoice(services: Services, form: CalculationForm, caseData: CaseRecord) {
  const { caseCalculationsService: kinds, i18nService, messageService, settingsService } = services
  const { scope, setValue } = form
  const vehicle = caseData.vehicle_data
  const paintMethods = shallowRef<PaintMethod[]>()
  const hasFailed = ref(false)

  async function load(): Promise<void> {
    hasFailed.value = false
    try {
      const ask = vehicle.vehicle_locked_phantom ? 'getPaintMethodsPhantom' : 'getPaintMethods'
      const { content } = await settingsService[ask](caseData.id)
      if (!Array.isArray(content)) throw new Error('The answer holds no paint methods')
      paintMethods.value = content as PaintMethod[]
    } catch (error) {
      console.warn('The paint methods could not be read', error)
      hasFailed.value = true
    }
  }

  const methodCode = computed(() =>
    String(valueAt(scope.calculation, methodPath) ?? vehicle.vehicle_paint_method_code ?? 'manufacturer'),
  )
  const typeCode = computed(() => String(valueAt(scope.calculation, typePath) ?? ''))
  const paintMethod = computed(() => paintMethods.value?.find(({ code }) => code === methodCode.value))
  const paintTypes = computed(() => paintMethod.value?.paintTypes ?? [])
  const typeIn = (types: PaintType[], wanted: string) => types.find(({ code }) => String(code) === wanted)

  function paintingUnder(method: string): Painting {
    const { calculation } = scope
    const types = paintMethods.value?.find(({ code }) => code === method)?.paintTypes ?? []
    const { lacquer_level_data: levels, paint_allowances } = typeIn(types, typeCode.value) ?? {}
    const lacquerLevelData = levels && new LacquerLevelData(levels, i18nService)
    const paintAllowanceCollection = new PaintAllowanceCollection(paint_allowances)
    lacquerLevelData?.initWithRepairParameters(calculation.repair_parameters)
    paintAllowanceCollection.initWithRepairParameters(calculation.repair_parameters)
    const isAxCalculation = kinds.isAxImportCalculation(calculation) || kinds.isAxQapterCalculation(calculation)
    const { currency } = form
    return {
      calculation,
      method,
      type: typeCode.value,
      isAxCalculation,
      currency,
      lacquerLevelData,
      paintAllowanceCollection,
    }
  }
  const painting = computed(() => paintingUnder(methodCode.value))

  function setType(type: Option | undefined): void {
    setValue(typePath, plain(type))
    markPaintType(scope.calculation)
  }

  /** Prices typed for the material of one paint hold for no other. They go with it, and come back with it. */
  const typedPrices = new Map<string, [path: string, price: unknown][]>()
  /** With what the server has for them. */
  const changedPrices = new Map<string, unknown>()

  /** The type that went with its method. Its prices are still there. */
  let lostType = ''

  /** Whatever the method is: prices that are out of sight count again with the manufacturer's. */
  function pricesOf(parameters: DataRecord, code: string): LacquerLevelData | undefined {
    const types = paintMethods.value?.flatMap((method) => method.paintTypes ?? []) ?? []
    const { lacquer_level_data: levels } = types.find((type) => type.code === code && type.lacquer_level_data) ?? {}
    const prices = levels && new LacquerLevelData(levels, i18nService)
    prices?.initWithRepairParameters(parameters)
    return prices
  }

  function changePrices(parameters: DataRecord, code: string): void {
    const former = typeCode.value || lostType
    if (former === code) return
    const before = { ...parameters }
    const cleared = pricesOf(parameters, former)?.getResetPatchData(parameters) ?? []
    const formerOf = (path: string): unknown => before[path.split('/').at(-1)!] ?? null
    const typed = cleared.map(({ path }): [string, unknown] => [path!, formerOf(path!)])
    typedPrices.set(former, typed)
    const returning = typedPrices.get(code) ?? []
    for (const [path, price] of returning) setValue(path, price)
    for (const [path] of [...typed, ...returning]) if (!changedPrices.has(path)) changedPrices.set(path, formerOf(path))
  }

  function takeType(code: string): void {
    const { repair_parameters: parameters } = scope.calculation
    if (parameters) changePrices(parameters, code)
    setType(typeIn(paintTypes.value, code))
  }

  /** The page shows the choice already, or a later one. */
  function savePaintType(type: PaintType | undefined) {
    const choice = fieldOperations(typePath, plain(type))
    const prices = [...changedPrices.keys()].flatMap((path) =>
      fieldOperations(path, valueAt(scope.calculation, path) ?? undefined),
    )
    // Another paint may be taken before the answer is here, and change prices again.
    const sent = [...changedPrices]
    changedPrices.clear()
    return form.shared.send(scope, [...choice, ...prices]).catch((refusal: unknown) => {
      if (prices.length === 0 || !isRateLocked(refusal)) {
        for (const [path, price] of sent) changedPrices.set(path, price)
        throw refusal
      }
      // A price that the rate set fixes holds for every paint.
      for (const [path, price] of sent) {
        setValue(path, price)
        changedPrices.delete(path)
      }
      return form.shared.send(scope, choice)
    })
  }

  /** The paint type stays if the new method knows it; else the user is asked for another. */
  async function paintTypesCheckDefaultAndPatch(method: PaintMethod | undefined) {
    const former = typeCode.value
    const losesType = former !== '' && !typeIn(method?.paintTypes ?? [], former)
    const operations = [
      ...fieldOperations(methodPath, plain(method)),
      ...(losesType ? fieldOperations(typePath, undefined) : []),
    ]
    const shown = pathsMovedTo(String(method?.code)).map((path) => [path, valueAt(scope.calculation, path)] as const)
    const answer = await form.shared.send(scope, operations)
    for (const [path, before] of shown) {
      const moved = valueAt((answer.content ?? {}) as Calculation, path)
      // Another may have been entered meanwhile.
      if (moved !== undefined && valueAt(scope.calculation, path) === before) setValue(path, moved)
    }
    if (losesType && typeCode.value === former) {
      lostType = former
      setType(undefined)
    }
    return answer
  }

  /** The one before the choice that is being made. */
  let formerMethod: string | undefined
  function takeMethod(code: string): void {
    formerMethod ??= methodCode.value
    setValue(methodPath, { code })
  }

  /** Gives the method that stays when the user would rather not lose what the other one lacks. */
  async function keptInstead(method: PaintMethod | undefined): Promise<string | undefined> {
    const former = formerMethod ?? methodCode.value
    formerMethod = undefined
    if (!method || former === method.code) return undefined
    // Parts may have been marked since the page was opened.
    await load()
    const { parts_at_other_level: parts = [] } = paintMethods.value?.find(({ code }) => code === method.code) ?? {}
    const rates = ratesMissingUnder(paintingUnder(String(method.code)), paintingUnder(former))
    if (await mayLose(services, { method: method.value, rates, parts })) return undefined
    setValue(methodPath, { code: former })
    return former
  }

  function showVehicleColorInformation(): Promise<unknown> {
    const colour = vehicle.vehicle_color
    const text = i18nService.translate(`calculation.colour.${colour ? 'known' : 'unknown'}`, { colour })
    return messageService.confirm('calculation.colour.Title', text, { onlyOk: true })
  }

  return {
    paintMethods,
    paintTypes,
    hasFailed,
    methodCode,
    typeCode,
    painting,
    load,
    takeMethod,
    keptInstead,
    takeType,
    savePaintType,
    paintTypesCheckDefaultAndPatch,
    showVehicleColorInformation,
  }
}

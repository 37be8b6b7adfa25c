import type { Calculation, CalculationAnswer } from '../case/calculationsService.ts'
import { stillHere } from '../case/stillHere.ts'
import { BodyShop, bodyShopTypes } from '../entities/bodyShop.ts'
import { deepMerge, writePath, type DataRecord } from '../entities/paths.ts'
import type { Services } from '../services.ts'
import { isAnswerLost, refusalIn } from '../shell/serverRequests.ts'
import { createTurns } from '../shell/turns.ts'
import { isOk, type OptionLists, type PatchOperation } from '../shell/types.ts'
import { fieldOperations } from './fieldOperations.ts'
import { formatCalculationData } from './formatCalculationData.ts'
import { tellOfLockedRates } from './lockedRates.ts'

type WageLevels = Partial<Record<'MECHANIC' | 'CARBODY' | 'ELECTRIC', unknown>>
export interface AvailablePaintMethods {
  /** What the user must know before he paints by the manufacturer's method. */
  message_key?: string
}

/** What a page holds that edits the rates and options of a calculation. It must be reactive. */
export interface CalculationScope {
  calculation: Calculation | null
  availableWageLevels?: WageLevels
  comboBoxes?: OptionLists
  availablePaintMethods?: AvailablePaintMethods
  /** Whose rates can be taken over: "MULTI" when there is a choice, null when there are none. Not set before that is known. */
  bodyShop?: BodyShop | 'MULTI' | null
  /** False keeps the user on the page: he may only read the case, or is at work on something else by now. */
  mayLeadOn?: () => boolean | Promise<boolean>
}

/** A party that repairs, with its sets of rates. */
interface Repairer {
  participant: DataRecord
  bodyShops: BodyShop[]
}

type PatchAnswer = Awaited<ReturnType<Services['caseCalculationsService']['patchCalculation']>>
type Needs = Pick<
  Services,
  | 'caseCalculationsService'
  | 'caseErrorHandler'
  | 'caseParticipantsService'
  | 'messageService'
  | 'navigation'
  | 'outdatedAmounts'
  | 'state'
>

export const timeSystemPath = 'repair_parameters/timeUnitsOfManufacturer'
const withoutBearingOnAmounts = new Set([
  'displayname',
  ...['printETN', 'printAllEquipment', 'equipmentPrintOption'].map((name) => `additional_parameters/${name}`),
])
const ratesAwaited = [
  'calculation.bodyShop.awaited.Title',
  'calculation.bodyShop.awaited.Text',
  { onlyOk: true, staysOnPageChange: true },
] as const
const firstRates = ['mechanic1', 'carBody1', 'electric1', 'dents', 'lacquerFree', 'lacquer']
export const hasRatesOfItsOwn = ({ calculation }: Pick<CalculationScope, 'calculation'>): boolean =>
  firstRates.some((name) => calculation?.repair_wages?.[name])

/** The server converts wages when the time system changes, so edits must arrive in their order. */
const inTurn = createTurns()

/** Prepares the calculation of a page for editing, and stores its edits. The case is that of the page's address. */
export class CaseCalculationSharedService {
  /** Wages that had no time system are not converted into their first one. */
  timeUnitsOfManufacturerRecalc = false
  readonly #needs: Needs
  /** Those that the server has not been sent yet. */
  readonly #waiting = new Set<PatchOperation>()

  constructor(needs: Needs) {
    this.#needs = needs
  }

  async initSharedCalculationScope(
    page: CalculationScope,
    calculationAnswer: Partial<CalculationAnswer> | undefined,
    availableWageLevels?: WageLevels,
    comboBoxes?: OptionLists,
    availablePaintMethods?: AvailablePaintMethods,
  ): Promise<void> {
    const calculation = this.formatCalculationData(calculationAnswer)
    Object.assign(page, { calculation, availableWageLevels, comboBoxes, availablePaintMethods })
    this.timeUnitsOfManufacturerRecalc = typeof calculation?.repair_parameters?.timeUnitsOfManufacturer === 'boolean'
    if (!calculation || this.#needs.caseCalculationsService.isZAZCalculation(calculation)) return
    await this.checkBodyShopInformationAvailable(page)
  }

  formatCalculationData(calculationAnswer: Partial<CalculationAnswer> | undefined): Calculation | null {
    return formatCalculationData(this.#needs.caseCalculationsService, calculationAnswer)
  }

  /** Stores one value, and then shows it. A failure is told to the user, and the promise rejects with it. */
  async patch(
    fieldPath: string,
    value: unknown,
    _callback: unknown,
    recalculateWages: boolean | undefined,
    page: CalculationScope,
  ): Promise<PatchAnswer> {
    try {
      const answer = await this.saveField(page, fieldPath, value, recalculateWages)
      writePath(page.calculation, fieldPath.replace('/', '.'), value)
      return answer
    } catch (failure) {
      this.#needs.caseErrorHandler(failure)
      throw failure
    }
  }

  /** For fields, which show their value already, or a later one, and tell of their failures themselves. */
  async saveField(
    page: CalculationScope,
    fieldPath: string,
    value: unknown,
    recalculateWages = true,
  ): Promise<PatchAnswer> {
    if (!fieldPath) throw new Error('No field was named')
    const isFirstTimeSystem = fieldPath === timeSystemPath && !this.timeUnitsOfManufacturerRecalc
    const operations = fieldOperations(fieldPath, value)
    const answer = await this.send(page, operations, recalculateWages && !isFirstTimeSystem)
    if (isFirstTimeSystem) this.timeUnitsOfManufacturerRecalc = true
    // The unit of the wages changes together with their figures, and of a wage group only the first level is in sight.
    const unshown = fieldPath === timeSystemPath ? operations : operations.slice(1)
    for (const { path } of unshown) writePath(page.calculation, path!.replace('/', '.'), value)
    return answer
  }

  /** Sends operations that belong together, and shows the rates that follow from them. */
  async send(page: CalculationScope, operations: PatchOperation[], recalculateWages = true): Promise<PatchAnswer> {
    const { caseCalculationsService, navigation, outdatedAmounts } = this.#needs
    const [{ caseId }, { calculation }] = [navigation, page]
    if (!caseId || !calculation) throw new Error('No calculation is open')
    const noteRates = (): void => {
      const isNoted = calculation.calculated && operations.some(({ path }) => !withoutBearingOnAmounts.has(path!))
      if (isNoted) outdatedAmounts.addRates(calculation)
    }
    for (const operation of operations) this.#waiting.add(operation)
    let answer: PatchAnswer
    try {
      answer = await inTurn(calculation.id, () => {
        for (const operation of operations) this.#waiting.delete(operation)
        return caseCalculationsService.patchCalculation(caseId, calculation.id, operations, recalculateWages)
      })
    } catch (failure) {
      // The field keeps what was typed, and sends it later.
      if (isAnswerLost(failure)) noteRates()
      throw failure
    }
    if (!isOk(answer)) throw refusalIn(answer)
    // The server can tell whether the amounts would be others now.
    if (answer.doubts) {
      calculation.doubts = answer.doubts
      outdatedAmounts.deleteRates(calculation)
    } else noteRates()
    this.#showRates(page, 'repair_wages', answer.content?.repair_wages)
    // Another paint method has rates of its own. A field shows what it has sent, or something newer.
    for (const section of ['repair_parameters', 'additional_parameters'] as const)
      this.#showRates(page, section, answer.content?.[section], operations)
    return answer
  }

  /** What was typed meanwhile is newer. */
  #showRates(
    { calculation }: CalculationScope,
    section: string,
    rates: DataRecord | null | undefined,
    shown: PatchOperation[] = [],
  ): void {
    const newer = new Set([...this.#waiting, ...shown].map(({ path }) => path))
    const current = Object.entries(rates ?? {}).filter(([name]) => !newer.has(`${section}/${name}`))
    deepMerge(calculation, { [section]: Object.fromEntries(current) })
  }

  /** In the order of the case's parties. */
  async getRepairers(bodyShopType: string): Promise<Repairer[]> {
    const { caseParticipantsService: parties, navigation } = this.#needs
    const caseId = navigation.caseId!
    const { participants = [] } = await parties.getParticipantsByType(caseId, 'BS')
    return Promise.all(
      participants.map(async (participant) => {
        const { status, data } = await parties.getBodyShops(caseId, participant.id!)
        const usable = status === 'SUCCESS' ? (data ?? []).filter(({ type_code }) => type_code === bodyShopType) : []
        return {
          participant,
          bodyShops: usable.map((entry) => new BodyShop({ participant_id: participant.id, ...entry })),
        }
      }),
    )
  }

  /** Leads on to the body shop's rates when the calculation has none of its own. */
  async checkBodyShopInformationAvailable(page: CalculationScope): Promise<void> {
    const { navigation, state } = this.#needs
    const [caseId, isHere] = [navigation.caseId!, stillHere(navigation)]
    page.bodyShop = undefined
    const repairers = await this.getRepairers(this.#bodyShopTypeOf(page))
    const [first, second] = repairers.find(({ bodyShops }) => bodyShops.length > 0)?.bodyShops ?? []
    page.bodyShop = second ? 'MULTI' : (first ?? null)

    if (!first || hasRatesOfItsOwn(page) || state.discardUseBodyShopInformationDialog[caseId]) return
    if ((await page.mayLeadOn?.()) === false) return
    if (isHere()) await this.openUseBodyShopInformationModal(page)
  }

  openUseBodyShopInformationModal(page: CalculationScope): Promise<void> {
    const { navigation } = this.#needs
    return navigation.go('inner.calculation-loadFromBodyShop', {
      caseId: navigation.caseId,
      calculationId: page.calculation?.id,
      bodyShopType: this.#bodyShopTypeOf(page),
    })
  }

  /** Resolves with whether the calculation has the shop now; a failure is told to the user. */
  async loadBodyShopInformation({ entity }: BodyShop, page: CalculationScope): Promise<boolean> {
    try {
      const { content, hasLockedRates } = await this.send(page, [
        { op: 'replace', path: 'bodyshop_id', value: entity.participant_id },
        { op: 'replace', path: 'bodyshop_detail_id', value: entity.id },
      ])
      // A device without connection does not know what a shop that was entered or changed there makes of the calculation.
      if (!content) void this.#needs.messageService.confirm(...ratesAwaited)
      deepMerge(page.calculation, content)
      if (hasLockedRates) tellOfLockedRates(this.#needs.messageService)
      return true
    } catch (failure) {
      this.#needs.caseErrorHandler(failure)
      return false
    }
  }

  #bodyShopTypeOf({ calculation }: CalculationScope): string {
    const isAx = this.#needs.caseCalculationsService.isAxQapterCalculation(calculation ?? undefined)
    return bodyShopTypes[isAx ? 'AX' : 'ZAV'].code
  }
}

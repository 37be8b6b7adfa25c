import type { AvailablePaintMethods } from './calculation/calculationSharedService.ts'
import { formatCalculationData } from './calculation/formatCalculationData.ts'
import type { CaseRecord } from './case/caseRecord.ts'
import type { ReportRecord } from './conditionReport/types.ts'
import type { Services } from './services.ts'
import type { PageData } from './shell/navigation.ts'
import { FailedRequest, isGone } from './shell/serverRequests.ts'
import type { Option } from './shell/types.ts'

/** Null for a case without one. */
async function readConditionReport(
  services: Services,
  { caseId }: Record<string, string>,
): Promise<ReportRecord | null> {
  const { withConditionReport } = await import('./conditionReport/services.ts')
  const { status, data } = await withConditionReport(services).stateAssessmentService.getCaseStateAssessment(caseId!)
  if (status !== 'SUCCESS') throw new Error('The answer holds no condition report')
  return data ?? null
}

/**
 * Values that pages have before they open, by the names under which they read them with `usePageData()`. This file is part of the
 * start page: a value gets an area's services by `const { withMedia } = await import('./media/services.ts')`.
 */
const values = {
  async caseData({ caseService }: Services, { caseId }: Record<string, string>): Promise<CaseRecord> {
    const { casedata } = await caseService.get(caseId!)
    if (!casedata) throw new Error('The answer holds no case')
    return caseService.format(casedata)
  },
  /** Null for a case without any. In place of one that was deleted comes the one that counts for the case. */
  async calculationData(services: Services, parameters: Record<string, string>) {
    const { caseCalculationsService, caseService, zavZidadInstance } = services
    const { caseId, calculationId, bodyShopType } = parameters
    // It starts while the server is asked, when the processor has nothing else to do. The page tries again if that fails.
    zavZidadInstance.getStored().catch(() => {})
    const open = async (id: string) =>
      id
        ? formatCalculationData(caseCalculationsService, await caseCalculationsService.getCalculation(caseId!, id))
        : null
    const openSelected = async () => open(await caseService.getSelectedCaseCalculationId(caseId!))
    if (!calculationId) return openSelected()
    try {
      return await open(calculationId)
    } catch (error) {
      // The rates of a body shop must not reach another calculation than the user was asked about.
      if (!isGone(error) || bodyShopType) throw error
      return openSelected()
    }
  },
  async vehicleTab(services: Services, { caseId }: Record<string, string>) {
    const { loadVehiclePage } = await import('./vehicle/tab/loadVehiclePage.ts')
    return loadVehiclePage(services, caseId!)
  },
  /** By their ids, in the order of the case. */
  async participants({ caseParticipantsService }: Services, { caseId }: Record<string, string>) {
    const { participants } = await caseParticipantsService.getParticipants(caseId!)
    if (!participants) throw new Error('The answer holds no parties')
    return Object.fromEntries(participants.map((participant) => [participant.id!, participant]))
  },
  /** Picked from the list, which a case on the device can give, too. */
  async participant({ caseParticipantsService }: Services, { caseId, participantId }: Record<string, string>) {
    const { participants } = await caseParticipantsService.getParticipants(caseId!)
    const participant = participants?.find(({ id }) => id === participantId)
    if (!participant) throw new FailedRequest(404, 'The case has no such party')
    return participant
  },
  comboBoxes: async ({ settingsService }: Services) =>
    (await settingsService.comboList('contact_tags')).settingsDataMap,
  countries: async ({ settingsService }: Services) =>
    (await settingsService.comboList('countries')).settingsDataMap.countries ?? [],
  wageLevels: async ({ zavApiService }: Services, { caseId }: Record<string, string>) =>
    (await zavApiService.getCaseWageLevels(caseId!)).content,
  availablePaintMethods: async ({ settingsService }: Services, { caseId }: Record<string, string>) =>
    (await settingsService.getAvailablePaintMethods(caseId!)).content as AvailablePaintMethods | undefined,
  totalLossOptions: async ({ settingsService }: Services) =>
    (await settingsService.comboList('total_loss_assessment')).settingsDataMap.total_loss_assessment ?? [],
  async printConfigurationsCollection(services: Services) {
    const { withResults } = await import('./results/services.ts')
    return (await withResults(services).printConfService.getPrintConfigurations()).content ?? []
  },
  async salvageData(services: Services, { caseId }: Record<string, string>) {
    const { withSalvage } = await import('./salvage/services.ts')
    const { content } = await withSalvage(services).salvageService.getSalvage(caseId!)
    if (!content) throw new Error('The answer holds no salvage data')
    return content
  },
  async salvageBuyerGroups(services: Services, { caseId }: Record<string, string>) {
    const { withSalvage } = await import('./salvage/services.ts')
    return (await withSalvage(services).salvageService.getSalvageBuyerGroups(caseId!)).content ?? []
  },
  async caseAndCombo(
    services: Services,
    parameters: Record<string, string>,
  ): Promise<{ caseData: CaseRecord; comboBoxes: Partial<Record<string, Option[]>> }> {
    const lists = 'mileage_unit,mileage_source,accident_damage,vehicle_state_zav,decrease_type,tire_manufacturers'
    const [caseData, { settingsDataMap }] = await Promise.all([
      values.caseData(services, parameters),
      services.settingsService.comboList(lists),
    ])
    return { caseData, comboBoxes: settingsDataMap }
  },
  async valuationData(services: Services, { caseId }: Record<string, string>) {
    const { withValuation } = await import('./valuation/services.ts')
    const { content } = await withValuation(services).valuationService.getValuation(caseId!)
    if (!content) throw new Error('The answer holds no valuation')
    return content
  },
  /** Undefined if it could not be read, or waits for photos that are being sent: its page tells that itself, and reads it then. */
  conditionReport: (services: Services, parameters: Record<string, string>): Promise<ReportRecord | null | undefined> =>
    Promise.race([
      readConditionReport(services, parameters).catch(() => undefined),
      new Promise<undefined>((resolve) => setTimeout(resolve, 2000)),
    ]),
  offices: async ({ officeService }: Services) => (await officeService.list()).offices,
}
export type PageValues = { [Name in keyof typeof values]: Awaited<ReturnType<(typeof values)[Name]>> }

type Read = (services: Services, parameters: Record<string, string>) => Promise<unknown>

/** What others may change while the page is open. All else are lists, by the names under which values hold them. */
const records: Partial<Record<keyof PageValues, Read>> = {
  caseData: values.caseData,
  calculationData: values.calculationData,
  conditionReport: readConditionReport,
  participants: values.participants,
  participant: values.participant,
  salvageData: values.salvageData,
  valuationData: values.valuationData,
  caseAndCombo: async (...page) => ({ caseData: await values.caseData(...page) }),
  async vehicleTab(services, { caseId }) {
    const { withVehicle } = await import('./vehicle/services.ts')
    return { case2: await withVehicle(services).caseFactoryService.getCase(caseId!).retrieveData() }
  },
}
export const listNames = new Set([
  ...Object.keys(values).filter((name) => !Object.hasOwn(records, name)),
  'comboBoxes',
  'paintMethods',
])

/** For the table of pages: `meta: { fetch: fetchValues('caseData', 'offices') }`. All values are fetched at once. */
export const fetchValues =
  (...names: (keyof PageValues)[]) =>
  async (parameters: Record<string, string>, services: Services, onlyRecords = false): Promise<PageData> => {
    const source: Partial<Record<keyof PageValues, Read>> = onlyRecords ? records : values
    const fetched = names.flatMap((name) => {
      const read = source[name]
      return read ? read(services, parameters).then((value) => [name, value] as const) : []
    })
    return Object.fromEntries(await Promise.all(fetched))
  }

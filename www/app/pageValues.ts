import { formatCalculationData } from './calculation/formatCalculationData.ts'
import type { CaseRecord } from './case/caseRecord.ts'
import type { Services } from './services.ts'
import type { PageData } from './shell/navigation.ts'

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
  /** Null for a case without any. */
  async calculationData(services: Services, parameters: Record<string, string>) {
    const { caseCalculationsService, caseService, zavZidadInstance } = services
    const { caseId } = parameters
    // The large code of the part selection uses the line while the page waits for its few bytes; the page asks again if it fails.
    zavZidadInstance.getStored().catch(console.warn)
    const calculationId = parameters.calculationId || (await caseService.getSelectedCaseCalculationId(caseId!))
    if (!calculationId) return null
    return formatCalculationData(
      caseCalculationsService,
      await caseCalculationsService.getCalculation(caseId!, calculationId),
    )
  },
  async vehicleTab(services: Services, { caseId }: Record<string, string>) {
    const { loadVehiclePage } = await import('./vehicle/tab/loadVehiclePage.ts')
    return loadVehiclePage(services, caseId!)
  },
  offices: async ({ officeService }: Services) => (await officeService.list()).offices,
}
export type PageValues = { [Name in keyof typeof values]: Awaited<ReturnType<(typeof values)[Name]>> }

/** For the table of pages: `meta: { fetch: fetchValues('caseData', 'offices') }`. All values are fetched at once. */
export const fetchValues =
  (...names: (keyof PageValues)[]) =>
  async (parameters: Record<string, string>, services: Services): Promise<PageData> => {
    const fetched = names.map(async (name) => [name, await values[name](services, parameters)] as const)
    return Object.fromEntries(await Promise.all(fetched))
  }

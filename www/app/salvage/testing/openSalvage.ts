import { vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { usePageData } from '../../shell/navigation.ts'
import { openOffice } from '../../testing/office.ts'
import type { DeviceOptions } from '../../testing/platform.ts'
import { shortKeyOf, type MarketId } from '../marketsFormula.ts'
import { withSalvage } from '../services.ts'
import { useSalvageTab, type SalvagePageValues } from '../tab/salvageTab.ts'
import type { SalvageSteps } from '../tab/steps.ts'

interface Opening {
  /** Laid over the case's salvage record on the server first. */
  salvage?: Record<string, unknown>
  prepare?: (record: CaseRecord) => unknown
  steps?: Partial<SalvageSteps>
  device?: DeviceOptions
}

/** An offer that lacks nothing, with these markets chosen. */
export const offerTo = (...ids: MarketId[]) => ({
  location_postalcode: '20457',
  valid_for_hours: 24,
  ...Object.fromEntries(ids.map((id) => [`${shortKeyOf[id]}_selected`, true])),
})

/** The salvage page of a sample case, without its screen. The server does its late work only when the test says so. */
export async function openSalvage({ salvage, prepare, steps, device }: Opening = {}) {
  const office = await openOffice()
  office.world.lateWork.isPaused = true
  const caseId = sampleCaseId(1)
  const cases = office.world.store.collection<CaseRecord>('case')
  cases.update(caseId, (record) => {
    Object.assign(record.salvage, salvage)
    prepare?.(record)
  })
  const app = await office.signIn(undefined, device)
  const services = withSalvage(app.services)
  await services.navigation.go('inner.case-edit-salvage-data', { caseId })
  await services.caseService.enterCase(caseId)
  const screen: SalvageSteps = {
    askForBid: services.messageService.editRegionalBuyerBid,
    askForMail: services.messageService.editRegionalBuyerSettings,
    areEntriesSaved: async () => true,
    ...steps,
  }
  const tab = app.run(() => useSalvageTab(services, usePageData<SalvagePageValues>(), screen))
  await tab.started
  const market = (id: MarketId) => tab.salvage.getMarkets()!.getMarket(id)!

  return {
    ...office,
    ...app,
    services,
    caseId,
    tab,
    market,
    bids: () => tab.salvage.getBids()!.getBids(),
    stored: () => cases.get(caseId)!,
    patches: (resource = 'caseSalvage') => office.control.received(resource, 'PATCH').map(({ body }) => body),
    /** Lets the server take its next step, and waits until the page has heard of it. */
    async advanceTo(id: MarketId, state: string): Promise<void> {
      await office.world.lateWork.finish()
      await vi.waitUntil(() => market(id).getState() === state, { timeout: 15_000, interval: 5 })
    },
  }
}

/*
 * Exchanges depreciation data with the server: one call fetches the constants, the other sends a
 * calculation to be saved. Both first await the same address, which names the component that
 * answers and, where needed, the claim.
 */
import type { ConstantsAnswer, SavedDepreciation } from '../../../global/depreciationFormula.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportedFailure, type RequestData } from '../../../global/requests.ts'

interface ViewRegistry {
  getViewInstance(name: 'claim'): Promise<{ data: { claim: { id: string | number } } }>
}

/** Inside the claims product a depreciation belongs to its claim. */
async function addressOf(mode: string): Promise<RequestData> {
  const request = { action: 'depreciationAjaxCalls', mode }
  const registry = Reflect.get(globalThis, 'module') as unknown as ViewRegistry | undefined
  // Both conditions must hold for the claim to be looked up; otherwise the request goes out
  // without a claim id.
  if (!registry || !zavInstance.serverBasePath.includes('zelkora'))
    return { componentName: 'vehicleRepair.calculationResultRemoteHelper', ...request }
  const { data } = await registry.getViewInstance('claim')
  return { componentName: 'zelkora.depreciationRemoteHelper', claimId: data.claim.id, ...request }
}

/** Null when the server has refused, which the user has been told. */
export async function askConstants(): Promise<ConstantsAnswer | null> {
  const request = await addressOf('getDepreciationConstants')
  const answer = await zavInstance.ajaxCall<ConstantsAnswer>(request, { dataType: 'json' })
  const refused = reportedFailure(answer)
  if (refused) zavInstance.showExceptions(refused.text, refused.title)
  return refused ? null : answer
}

/**
 * The values are spread last, so an entry called action, mode or claimId would replace that of the
 * address.
 */
export const sendDepreciation = async (values: RequestData): Promise<SavedDepreciation> =>
  postAction({ ...(await addressOf('saveDepreciationCalculation')), ...values })

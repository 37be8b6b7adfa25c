import { postAction } from '../../global/postAction.ts'
import { RequestFailure, type RequestData } from '../../global/requests.ts'

/** Null only for a request that has failed, of which the user has been told; an empty answer gives an empty record. */
export async function ask<Reply>(action: string, fields?: RequestData): Promise<Partial<Reply> | null> {
  try {
    return (await postAction<Reply | null>({ componentName: 'vehicleRepair.repairManuals', action, ...fields })) ?? {}
  } catch (error) {
    if (error instanceof RequestFailure) return null
    throw error
  }
}

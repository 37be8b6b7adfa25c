import { postAction } from '../../global/postAction.ts'
import { RequestFailure, type RequestData } from '../../global/requests.ts'
import { repeatable } from '../../global/statusPanel.ts'

const post = repeatable((action: string, fields?: RequestData) =>
  postAction({ componentName: 'vehicleRepair.repairManuals', action, ...fields }),
)

/** Null only for a request that has failed, of which the user has been told; an empty answer gives an empty record. */
export async function ask<Reply>(action: string, fields?: RequestData): Promise<Partial<Reply> | null> {
  try {
    return ((await post(action, fields)) as Reply | null) ?? {}
  } catch (error) {
    if (error instanceof RequestFailure) return null
    throw error
  }
}

/** Reads the fixed-price services that were chosen for the calculation from the outside catalogue. */
import { load } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { Id } from '../../older/model/vazeZavizi/records.ts'
import { tellUser } from '../neighbours.ts'

/**
 * The requests run one after the other because each needs the answer before it: the initial data
 * gives the code and the connection, the code gives the vehicle type, and the type gives the
 * services. Without a code or a connection it ends silently; an unknown vehicle type is reported
 * to the user.
 */
export async function showServices(): Promise<void> {
  if (browserData.mobileMode) return tellUser('common.message.needsWeb')
  const [controller, { catalogueOperations: bridge, getInitialFGData }, { raise }] = await Promise.all([
    load('zod.controller.vazeZaviziController'),
    import('../../older/model/vazeZavizi/operations.ts'),
    import('../../older/model/panelEvents.ts'),
  ])
  controller.start()
  const { eCode, connectionParams, preselectedServices } = (await getInitialFGData()) ?? {}
  if (!eCode || !connectionParams) return
  const [type] = await bridge._loadVehicleTypeId(connectionParams, eCode)
  if (!type) return tellUser('zozavarudu.message.noServicesForVehicle', 'zozavarudu.lbl.vazezaviziTitle')
  // A missing preselection becomes an empty list, since JSON.parse would throw on undefined.
  const chosen = JSON.parse(preselectedServices || '[]') as { id: Id }[]
  const { services } = await bridge._retrieveFgServicesFromCatalog(connectionParams, chosen, type.id)
  if (services)
    raise('vazeZaviziAjaxBridge:renderFgServices', { services: bridge._filterPreselectedServices(chosen, services) })
}

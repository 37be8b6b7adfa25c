/** The backend bridge's requests to the outside catalogue. Each settles after its event, and rejects when the catalogue fails. */
import { postAction } from '../../../../global/postAction.ts'
import { encodeForm, RequestFailure, withQuery, type RequestData } from '../../../../global/requests.ts'
import { askUnlessRefused } from '../../../../global/tools/askAction.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { SelectionPage } from '../../../page/mixin/types.ts'
import { raise } from '../panelEvents.ts'
import type {
  CatalogueService,
  ConnectionParams,
  DvnEntry,
  Id,
  InitialFGData,
  PreselectedService,
  ServiceWithDvns,
  StoredService,
} from './records.ts'
import { descriptionOf } from './texts.ts'

/**
 * Sent with `getInitialFGData` and `saveServicesSelection`, which go to our server; the other
 * operations go straight to the catalogue's address through `read`.
 */
const componentName = 'zaziduvarureriv.ZODRemoteHelper'
/** The taxonomy type of the services that are packages. */
const packageType = '7'

/** As the server has told last. */
export const catalogueSettings = { imageServer: '' }

/**
 * The method's path is appended to the base address unchanged, so any slash between them must come
 * with the connection's data. `contextKey` is set after the query is spread and so wins over an
 * entry of that name.
 */
async function read<Answer>(
  { srvURL, ctxKey }: ConnectionParams,
  path: string,
  query: RequestData = {},
): Promise<Answer> {
  // Paired with the stop in `finally`, which also runs when the request fails or the answer is no
  // JSON.
  zavInstance.ajaxStart()
  try {
    const address = withQuery(srvURL + path, encodeForm({ ...query, contextKey: ctxKey }))
    const headers = { 'Content-Type': 'application/json;charset=UTF-8' }
    // `fetch` rejects when no answer arrives; that becomes null here and then a failure with
    // status 0. An error status such as 404 does not reject, hence the separate check of `ok`.
    const answer = await fetch(address, { headers }).catch(() => null)
    if (!answer) throw new RequestFailure(0, message('common.message.noConnection'))
    if (!answer.ok) throw new RequestFailure(answer.status, answer.statusText)
    // Awaited inside the `try`, so that the stop waits until the body has been read.
    return (await answer.json()) as Answer
  } finally {
    zavInstance.ajaxStop()
  }
}

/** Null when it can't be had; the user knows then. */
export async function getInitialFGData(): Promise<InitialFGData | null> {
  const data = await askUnlessRefused<InitialFGData>({ componentName, action: 'getInitialFGData' })
  // Written at each call, so a refused request empties the address that an earlier one has set.
  catalogueSettings.imageServer = data?.connectionParams?.imageServerURL ?? ''
  return data
}

/**
 * An empty list is sent as an empty text, just like null, and not as `[]`.
 */
const jsonOrEmpty = (list: unknown[] | null | undefined): string => (list?.length ? JSON.stringify(list) : '')

export const catalogueOperations = {
  _loadVehicleTypeId: (connection: ConnectionParams, eCode: string): Promise<{ id: Id }[]> =>
    read(connection, connection.methodVehicleTypes, { externalId: eCode }),

  _retrieveFgServicesFromCatalog(
    connection: ConnectionParams,
    _preselected: unknown,
    vehicleTypeId: Id,
  ): Promise<{ services?: CatalogueService[] }> {
    // Each id is encoded by itself, so that a slash inside one stays within its segment: `a/b`
    // becomes `a%2Fb`.
    const path = [connection.srvCategoryId, vehicleTypeId].map((part) => encodeURIComponent(part)).join('/')
    return read(connection, `${connection.methodServicesFromCatalog}/${path}`)
  },

  // The result follows the order of the preselection, not of the catalogue. Ids are compared as
  // text, so '12' finds 12, and a preselected id that the catalogue lacks drops out.
  _filterPreselectedServices: (
    preselected: { id: Id }[] | null | undefined,
    services: CatalogueService[],
  ): PreselectedService[] =>
    (preselected ?? [])
      .flatMap((chosen) => services.filter(({ id }) => String(id) === String(chosen.id)))
      .map((service) => {
        const description = descriptionOf(service)
        return { id: service.id, name: service.name, ...(description && { description }), image: service.imageList }
      }),

  /** This and the next two tell whether the chain goes on. */
  async loadServicesFromCatalog(connection: ConnectionParams, vehicleTypeId: Id): Promise<boolean> {
    const answer = await catalogueOperations._retrieveFgServicesFromCatalog(connection, null, vehicleTypeId)
    // True in either case, because one of the two events is raised either way: without services
    // the vehicle type is handed on for the wider search.
    if (answer.services?.length) raise('vazeZaviziAjaxBridge:loadServicesComplete', answer)
    else raise('vazeZaviziAjaxBridge:loadAllServices', vehicleTypeId)
    return true
  },

  async loadAllServices(connection: ConnectionParams, vehicleTypeId: Id): Promise<boolean> {
    const all = await read<CatalogueService[]>(connection, connection.methodAllServices, { vehicleTypeId })
    // A service without a taxonomy type gives the text 'undefined' and is left out, while 7 and
    // '7' both pass.
    const services = all.filter(({ taxonomyType }) => String(taxonomyType?.id) === packageType)
    if (services.length > 0) raise('vazeZaviziAjaxBridge:loadServicesComplete', { services })
    return services.length > 0
  },

  async loadDvnsFromServices(
    connection: ConnectionParams,
    zavEcode: string,
    services: CatalogueService[],
  ): Promise<boolean> {
    const servicesWithDvns: ServiceWithDvns[] = []
    // One request after the other, in the order of the services. If one fails, the whole operation
    // rejects and no event is raised, even when earlier services had DVNs.
    for (const service of services) {
      const query = { serviceId: service.id, zavEcode }
      const dvns = await read<DvnEntry[] | null>(connection, connection.methodDvnsFromServices, query)
      if (dvns?.length) servicesWithDvns.push({ service, dvns })
    }
    if (servicesWithDvns.length > 0) raise('vazeZaviziAjaxBridge:loadDvnsComplete', { servicesWithDvns })
    return servicesWithDvns.length > 0
  },

  async saveServicesSelection(services: StoredService[] | null, dvns: string[] | null): Promise<void> {
    await postAction({
      componentName,
      action: 'saveVazeZaviziServicesSelection',
      services: jsonOrEmpty(services),
      dvnsFromServer: jsonOrEmpty(dvns),
    })
    // Reached after the post has resolved; if it rejects, the page isn't reloaded and the dialog
    // gets no event to close. A page without `reloadVehicle` skips that step.
    const page: Partial<SelectionPage> = zavInstance
    page.reloadVehicle?.(false)
    raise('vazeZavizi:closeDialog')
  },
}

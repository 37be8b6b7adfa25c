/** Reads the fixed-price services that were chosen for the calculation from the outside catalogue. */
import { encodeForm, RequestFailure, withQuery, type RequestData } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import { tellUser } from '../neighbours.ts'

interface Connection {
  srvURL: string
  methodVehicleTypes: string
  methodServicesFromCatalog: string
  srvCategoryId: string | number
  ctxKey: string
}
interface CatalogueStart {
  eCode?: string | null
  connectionParams?: Connection | null
  /** A JSON text: a list of services with `id`. */
  preselectedServices?: string | null
}
interface CatalogueService {
  id: string | number
  name: string
  translationsAsMap?: Record<string, { DESCRIPTION?: { value?: string } } | undefined>
  imageList?: unknown
}

async function read<Answer>(address: string, query: RequestData): Promise<Answer> {
  const answer = await fetch(withQuery(address, encodeForm(query))).catch(() => null)
  if (!answer) throw new RequestFailure(0, message('common.message.noConnection'))
  if (!answer.ok) throw new RequestFailure(answer.status, answer.statusText)
  return (await answer.json()) as Answer
}

/** Null when the catalogue doesn't know the vehicle. */
async function readCatalogue(eCode: string, connection: Connection): Promise<{ services?: CatalogueService[] } | null> {
  const { srvURL, methodVehicleTypes, methodServicesFromCatalog, srvCategoryId, ctxKey: contextKey } = connection
  const [type] = await read<{ id: string | number }[]>(srvURL + methodVehicleTypes, { externalId: eCode, contextKey })
  if (!type) return null
  const path = [srvCategoryId, type.id].map((part) => encodeURIComponent(part)).join('/')
  return read(`${srvURL}${methodServicesFromCatalog}/${path}`, { contextKey })
}

export async function showServices(): Promise<void> {
  if (browserData.mobileMode) return tellUser('common.message.needsWeb')
  const { eCode, connectionParams, preselectedServices } = await zavInstance.ajaxCall<CatalogueStart>({
    componentName: 'zaziduvarureriv.ZODRemoteHelper',
    action: 'getInitialFGData',
  })
  if (!eCode || !connectionParams) return
  zavInstance.ajaxStart()
  const catalogue = await readCatalogue(eCode, connectionParams).finally(() => zavInstance.ajaxStop())
  if (!catalogue) return tellUser('zozavarudu.message.noServicesForVehicle', 'zozavarudu.lbl.vazezaviziTitle')
  const offered = catalogue.services
  if (!offered) return
  const services = (JSON.parse(preselectedServices || '[]') as Pick<CatalogueService, 'id'>[])
    .flatMap((chosen) => offered.filter(({ id }) => String(id) === String(chosen.id)))
    .map(({ id, name, translationsAsMap, imageList }) => ({
      id,
      name,
      description: translationsAsMap?.de_DE?.DESCRIPTION?.value,
      image: imageList,
    }))
  const event = new CustomEvent('vazeZaviziAjaxBridge:renderFgServices', { detail: { services } })
  document.getElementById('zidAdMainPanel')?.dispatchEvent(event)
}

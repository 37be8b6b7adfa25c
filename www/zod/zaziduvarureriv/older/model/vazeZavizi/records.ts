/** What the outside catalogue of service packages and our server tell. Only types stand here. */
export type Id = string | number

export interface ConnectionParams {
  srvURL: string
  ctxKey: string
  srvCategoryId: Id
  methodVehicleTypes: string
  methodServicesFromCatalog: string
  methodAllServices: string
  methodDvnsFromServices: string
  /** The base address of the packages' pictures. Without it each has the plain picture. */
  imageServerURL?: string
}

export interface InitialFGData {
  eCode?: string | null
  connectionParams?: ConnectionParams | null
  /** A JSON text: a list of services with `id`. */
  preselectedServices?: string | null
  /** The replaced parts that no service has brought. */
  dvnsByHand?: Id[]
}

type Translation = Partial<Record<'DESCRIPTION' | 'NAME_SYNONYM', { value?: string }>>

export interface CatalogueService {
  id: Id
  name: string
  translationsAsMap?: Record<string, Translation | undefined>
  imageList?: Id[] | null
  taxonomyType?: { id: Id }
}

export interface DvnEntry {
  dvnExternalId: Id
}

/** Compared by identity: a selection holds the very records that were offered. */
export interface ServiceWithDvns {
  service: CatalogueService
  dvns: DvnEntry[]
}

export interface ProcessedDvn {
  id: Id
  /** In how many of the offered services it occurs; -1 for none. */
  num: number
}

export interface PreselectedService {
  id: Id
  name: string
  description?: string
  image?: Id[] | null
}

export interface StoredService {
  id: Id
  dvn: Id[]
}

export interface Selection {
  servicesSelectedByUser: ServiceWithDvns[]
  processedDvns: ProcessedDvn[]
}

declare module '../panelEvents.ts' {
  interface PanelEvents {
    'vazeZaviziAjaxBridge:loadVehicleTypeIdComplete': Id | null
    'vazeZaviziAjaxBridge:loadAllServices': Id | null
    'vazeZaviziAjaxBridge:loadServicesComplete': { services?: CatalogueService[] }
    'vazeZaviziAjaxBridge:loadDvnsComplete': { servicesWithDvns: ServiceWithDvns[] }
    'vazeZaviziAjaxBridge:repaint': Selection & { target: HTMLElement }
    'vazeZaviziAjaxBridge:applySelection': Selection
    'vazeZaviziAjaxBridge:renderFgServices': { services?: PreselectedService[] | null } | null
    'vazeZavizi:closeDialog': undefined
  }
}

/** Wires the chain from the vehicle's type to the stored choice of service packages. */
import { reportFailure } from '../../global/reportFailure.ts'
import { noticeRemover } from '../../global/statusPanel.ts'
import { positionsData } from '../model/positionsData.ts'
import { vazeZaviziController } from './controller/vazeZaviziController.ts'
import { listen, raise } from './model/panelEvents.ts'
import { chainState } from './model/vazeZavizi/chainState.ts'
import { catalogueOperations as bridge, getInitialFGData } from './model/vazeZavizi/operations.ts'
import type { ConnectionParams, Id, Selection } from './model/vazeZavizi/records.ts'
import { allDvnsOf, storedSelectionOf } from './model/vazeZavizi/selection.ts'

let stops: (() => void)[] = []
let isSaving = false
let removeFailure: (() => void) | undefined

const tellNothingFound = (): void =>
  zavInstance.showMsgBox('vehicleRepair.lbl.vazeZavizi.title', 'zozavarudu.message.noServicesForVehicle')

/** The user has asked for the catalogue, and learns why the chain ends without it. */
function runStep(step: (connection: ConnectionParams) => Promise<boolean>): void {
  if (!chainState.requestParams) return
  step(chainState.requestParams)
    .then((goesOn) => goesOn || tellNothingFound())
    .catch(reportFailure)
}

const isId = (id: Id | null): id is Id => id !== null && id !== ''

function apply(selection: Selection): void {
  if (isSaving) return
  isSaving = true
  removeFailure?.()
  bridge
    .saveServicesSelection(storedSelectionOf(selection.servicesSelectedByUser), allDvnsOf(selection))
    .catch((error: unknown) => {
      reportFailure(error)
      removeFailure = noticeRemover()
    })
    .finally(() => (isSaving = false))
}

export const vazeZavizi = {
  /** Listens on the main panel from now on, and only once however often it is asked to. */
  start(): void {
    vazeZaviziController.start()
    for (const stop of stops) stop()
    stops = [
      listen('vazeZaviziAjaxBridge:loadVehicleTypeIdComplete', (id) => {
        if (isId(id)) runStep((connection) => bridge.loadServicesFromCatalog(connection, id))
      }),
      listen('vazeZaviziAjaxBridge:loadAllServices', (id) => {
        if (isId(id)) runStep((connection) => bridge.loadAllServices(connection, id))
      }),
      listen('vazeZaviziAjaxBridge:loadServicesComplete', ({ services }) => {
        if (services?.length)
          runStep((connection) => bridge.loadDvnsFromServices(connection, chainState.eCode, services))
      }),
      listen('vazeZaviziAjaxBridge:applySelection', apply),
    ]
  },

  /** The choice changes the stored contract, so the page's work must be with the server by now. */
  async openSelection(): Promise<void> {
    vazeZavizi.start()
    const data = await getInitialFGData()
    if (!data) return
    const { eCode, connectionParams, dvnsByHand } = data
    if (!eCode || !connectionParams) return tellNothingFound()
    Object.assign(chainState, {
      requestParams: connectionParams,
      eCode,
      dvnsFromGraphicalSelection: positionsData.getReplacedProcessNumbers(),
      dvnsByHand,
    })
    const [type] = await bridge._loadVehicleTypeId(connectionParams, eCode)
    if (type) raise('vazeZaviziAjaxBridge:loadVehicleTypeIdComplete', type.id)
    else tellNothingFound()
  },
}

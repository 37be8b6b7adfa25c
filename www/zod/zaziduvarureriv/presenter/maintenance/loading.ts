/** What the tab needs of the server. */
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import type { MaintenancePlan } from '../../model/maintenancePlan.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { requestPartsOf } from '../damageScope/missingParts.ts'
import { materialsOf } from './choice.ts'

export function plans(): MaintenancePlan[] {
  const { maintenancePlan } = vehicleDependentData
  return Array.isArray(maintenancePlan) ? maintenancePlan : []
}

async function fetchPlans(): Promise<void> {
  if (plans().length > 0) return
  const { maintenancePlan = [] } = await zavInstance.ajaxCall<{ maintenancePlan?: MaintenancePlan[] }>(
    { componentName: REMOTE_HELPER, action: 'getMaintenancePlan', dvn: '' },
    { dataType: 'json', global: false },
  )
  vehicleDependentData.maintenancePlan = maintenancePlan
}

/** Oils and the like are no parts and stay unknown, which is no reason to ask again. */
let plansWithParts: MaintenancePlan[] | undefined

/** The page starts without parts. A material whose part is unknown would be thrown away when it leaves its plan. */
async function fetchParts(): Promise<void> {
  const listed = plans()
  if (listed === plansWithParts) return
  const materials = listed.flatMap(({ activities }) => activities).flatMap(materialsOf)
  const dvns = new Set(materials.flatMap(({ dvn }) => (dvn && !selectablePartsData.partsByDvn[dvn] ? [dvn] : [])))
  if (dvns.size > 0) selectablePartsData.addParts(await requestPartsOf([...dvns]))
  plansWithParts = listed
}

/** Without these the tab works too, but offers no operating supplies. */
const fetchCatalogues = (): Promise<void> =>
  new Promise((done) =>
    addDialogData.loadMissingData(
      ['operatingSupplies', 'fillingQuantities', 'additionalRepairProcesses', 'additionalRepairProcessGroups'],
      () => {
        addDialogData.initialized = true
        done()
      },
      (failure) => {
        alert(`error retrieving data for operating supplies ${failure.message}`)
        done()
      },
    ),
  )

export async function fetchMissingData(): Promise<void> {
  await fetchPlans()
  await Promise.all([fetchParts(), fetchCatalogues()])
}

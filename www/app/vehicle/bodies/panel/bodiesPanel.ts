import { reactive } from 'vue'
import type { StatusEnvelope } from '../../../shell/types.ts'
import type { Equipment } from '../../equipment/equipment.ts'
import { optionalKinds, serialKinds } from '../../equipment/equipmentCollection.ts'
import { panelState, type VehiclePage } from '../../tab/vehiclePage.ts'
import type { BodyAggregate } from '../bodyAggregate.ts'
import { VehicleBodiesCollection } from '../collections.ts'
import { orFail } from '../refusals.ts'
import type { BodyRecord } from '../types.ts'
import type { VehicleBody } from '../vehicleBody.ts'

export function isBodyPossible({ case2, services }: VehiclePage): boolean {
  const vehicle = case2.getVehicle()
  if (!vehicle || !services.securityService.userHasService('VEHICLE_IDENTIFICATION.HGV_PLATFORM_BODIES')) return false
  const main = vehicle.getMainIdentification()
  return (main.isLocked() && main.isBodyPossible()) || vehicle.isManual()
}

/** The bodies slide during one visit. Its operations tell the user themselves when they fail. */
export const bodiesOf = panelState((page) => {
  const { vehicleBodyService, messageService, caseAnywhere, caseErrorHandler, i18nService } = page.services
  const isStored = caseAnywhere.toOffline(page.caseId)
  const bodies = reactive<object>(
    new VehicleBodiesCollection(vehicleBodyService, page.case2),
  ) as VehicleBodiesCollection
  const state = reactive({
    selectedId: undefined as string | undefined,
    loadingBodies: true,
    hasLoadFailed: false,
    /** A command is on its way. */
    isBusy: false,
    tabaccBody: { active: 'tab1' as string | null | undefined },
    tabaccEquipment: { active: 'tab1' as string | null | undefined },
    hgv: { equipmentFilter: '' },
  })
  const selectedBody = (): VehicleBody | undefined => bodies.getBody(state.selectedId)

  function selectBody(body: VehicleBody | undefined): void {
    state.selectedId = body?.getId()
    state.tabaccBody.active = state.tabaccEquipment.active = 'tab1'
  }

  async function command(work: () => Promise<unknown> | undefined): Promise<void> {
    state.isBusy = true
    try {
      await work()
    } catch (failure) {
      caseErrorHandler(failure)
    } finally {
      state.isBusy = false
    }
  }

  const afterAsking = (question: string, button: string, work: () => Promise<StatusEnvelope>): Promise<void> =>
    command(async () => {
      const key = `case.vehicle.hgv.confirm.${question}`
      const ok = { text: button, danger: button === 'common.Delete' }
      const answer = await messageService.confirm(`${key}.Title`, `${key}.Text`, { buttons: { ok } })
      if (answer === 'USER_OK') orFail(await work())
    })

  async function createAndSelect(): Promise<void> {
    const count = bodies.getCount()
    const body = await bodies.createBody().catch(async (failure: unknown) => {
      // Only the answer may have been lost, and another tap would then make a second body.
      await bodies.init().catch(console.warn)
      if (bodies.getCount() === count) throw failure
      return bodies.getBodies().at(-1)
    })
    selectBody(body ?? orFail(undefined))
  }

  return {
    state,
    caseVehicleBodies: bodies,
    /** The device keeps the bodies of a case that was taken along, but only the server can change them. */
    isStored,
    isReadOnly: (): boolean => page.readOnly || isStored,
    selectedBody,
    selectBody,

    /** A failure shows on the slide, with another try; most vehicles have no such slide. */
    async loadBodies(): Promise<void> {
      Object.assign(state, { loadingBodies: true, hasLoadFailed: false })
      try {
        const held = (page.vehicleData.vehicle_truck_bodies ?? []) as BodyRecord[]
        const records = isStored ? held : await bodies.retrieveBodies()
        // Else the slide would say that there are none, and the user would add them again.
        if (!records) throw new Error('The answer has no list')
        selectBody((await bodies.init(records)).getFirstBody())
      } catch (failure) {
        console.warn('The bodies were not loaded', failure)
        state.hasLoadFailed = true
      } finally {
        state.loadingBodies = false
      }
    },

    /** To be called when the vehicle has another first registration: a body that came with it follows. */
    async readBodiesAgain(): Promise<void> {
      if (!isStored) await Promise.all(bodies.getBodies().map((body) => body.reload()))
    },

    addBody: () => command(createAndSelect),
    deleteBody: (body: VehicleBody) =>
      afterAsking('DeleteBody', 'common.Delete', async () => {
        const answer = await bodies.deleteBody(body)
        selectBody(bodies.getFirstBody())
        return answer
      }),
    unlockBody: (body: VehicleBody) => afterAsking('UnlockBody', 'vehicle.bodies.unlockNow', () => body.unlock()),
    unlockBodyAggregate: (aggregate: BodyAggregate) =>
      afterAsking('UnlockAggregate', 'vehicle.bodies.unlockNow', () => aggregate.unlock()),
    editSearchTreeFields: () => command(() => selectedBody()?.editSearchTreeFields()),
    editAggregateSearchTreeFields: () => command(() => selectedBody()?.getAggregate().editSearchTreeFields()),

    getHumanReadableBodyTitle: (body: VehicleBody): string =>
      bodies.getHumanReadableBodyTitle(body, i18nService.translate),

    getBodySerialAndOptionalEquipmentCount: (body: VehicleBody): number =>
      body.getEquipment().getEquipmentCount([...serialKinds, ...optionalKinds], (item) => item.isSelected()),

    /** A row that is still being typed stays, whatever is searched for. */
    filterBodyEquipment: (item: Equipment): boolean =>
      !item.isPersisted() ||
      item.getDescription().toLowerCase().includes(state.hgv.equipmentFilter.trim().toLowerCase()),
  }
})

export const startBodies = (page: VehiclePage): Promise<void> => bodiesOf(page).loadBodies()

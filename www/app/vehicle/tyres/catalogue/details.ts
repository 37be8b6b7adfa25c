/*
 * Loads the catalogue details of an axle's tyre, opens and closes the panel that shows them, and
 * builds the addresses of its pictures. Loaded details are kept in lipkoTireDetails by kind and
 * position; the panel opens and the pictures are found only once they are there. A separate dialog
 * shows a tyre by its id without touching an axle.
 */
import type { CatalogueTyre } from '../../caseEditService.ts'
import type { VehicleServices } from '../../services.ts'
import type { DetailOperations, TyreNeeds, Tyres } from '../types.ts'

/** The best first. */
export const pictureMembers = ['image_full_view', 'image_internet', 'image_front_face', 'image_sidewall'] as const

/** Empty when the tyre has no such picture. */
export function pictureAddress(
  { config, server }: Pick<VehicleServices, 'config' | 'server'>,
  tyre: CatalogueTyre | undefined,
  member: string,
): string {
  const name = tyre?.[member]
  if (typeof name !== 'string' || name === '') return ''
  const address = server.resolve(config.vehicleData.dataProviders.Lipko.tires.images.locationBase) + name
  // The check is on the finished address, so a relative or script address gives none.
  return /^https?:\/\//i.test(address) ? server.withToken(address) : ''
}

export function detailOperations(tyres: Tyres, { services }: TyreNeeds): DetailOperations {
  const { caseEditService, messageService, state } = services
  // Reads may overlap; the loading flag falls only when the last has ended, whether it succeeded
  // or not.
  let loads = 0

  async function readTyre(tireId: string | number): Promise<CatalogueTyre | undefined> {
    loads += 1
    state.loading = true
    try {
      return (await caseEditService.getLipkoTires({ tireId })).data ?? undefined
    } finally {
      loads -= 1
      if (loads === 0) state.loading = false
    }
  }

  return {
    async toggleTireDetails(kind, position, opens) {
      if (position === undefined) return
      // A function, because it is asked again after the wait.
      const isLoaded = (): boolean => tyres.lipkoTireDetails[kind][position] !== undefined
      if (opens && !isLoaded()) await tyres.tireGetDetails(kind, position).catch(console.warn)
      // Closing needs no details; opening without any would show an empty panel.
      if (!opens || isLoaded()) tyres.tireDetailsShow[kind][position]?.setPanelState(opens)
    },

    async tireGetDetails(kind, position) {
      const axle = () => tyres.tiresData[kind]?.[position]
      const { title, tire_id } = axle() ?? {}
      if (!title || !tire_id) return
      const details = await readTyre(tire_id)
      // The axle is read anew: during the request it may have got another tyre, whose panel must
      // not show these details.
      if (!details || axle()?.tire_id !== tire_id) return
      tyres.lipkoTireDetails[kind][position] = details
      tyres.tireDetailsShow[kind][position]?.openPanel()
    },

    tireGetLipkoImageUrl: (kind, position, member) =>
      pictureAddress(services, tyres.lipkoTireDetails[kind][position], member),

    async openTireDetailsModal(tireId) {
      const tyre = await readTyre(tireId)
      if (tyre) await messageService.tireDetailsDialog(tyre)
      else await messageService.error('case.edit.vehicleData.tires.TireDetails', 'vehicle.tyres.details.none')
    },
  }
}

import { shallowReactive, watch } from 'vue'
import { isOk } from '../../../shell/types.ts'
import { panelState, type VehiclePage } from '../../tab/vehiclePage.ts'

/** Only a code that the server has compiled names a vehicle closely enough. */
const shortestCode = 15

/** The catalogue's pictures of the case's vehicle. */
export const zavImagesOf = panelState((page) => {
  const eCode = (): string => String(page.vehicleData.vehicle_zav_e_code ?? '')

  const images = shallowReactive({
    zavImages: [] as { imageBase64: string }[],
    lightboxData: [] as { url: string }[],

    async getZavImages(): Promise<void> {
      const askedFor = eCode()
      if (askedFor.length < shortestCode) images.zavImages = []
      else {
        const answer = await page.services.caseEditService.getZavImages(page.caseId)
        if (!isOk(answer) || askedFor !== eCode()) return
        images.zavImages = answer.content ?? []
      }
      images.processZavImages()
    },

    processZavImages(): void {
      if (images.zavImages.length > 5) images.zavImages = images.zavImages.slice(0, 4)
      images.lightboxData = images.zavImages.map(({ imageBase64 }) => ({ url: `data:image/png;base64,${imageBase64}` }))
    },
  })
  return images
})

/** Start step. Nobody's work depends on the pictures, so a failure only reaches the console. */
export function startZavImages(page: VehiclePage): Promise<void> {
  const load = (): Promise<void> => zavImagesOf(page).getZavImages().catch(console.warn)
  watch(() => page.vehicleData.vehicle_zav_e_code, load)
  return load()
}

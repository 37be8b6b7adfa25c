/*
 * Looks up the addresses of a party and of the case's office and opens a map with both. The office
 * only adds the route, so its failures are swallowed, while a failed lookup of the party ends in a
 * message or a log entry.
 */
import { ref } from 'vue'
import { withMaps } from '../../maps/services.ts'
import type { Place } from '../../maps/types.ts'
import { isOk, isSuccess } from '../../shell/types.ts'
import { canFormatAddress, type AddressParts } from '../addressText.ts'
import type { ParticipantPage } from './participantPage.ts'

type OfficeAddress = AddressParts & { country?: string; postalCode?: string; zip?: string }

/**
 * A status that is not listed here is only logged.
 */
const failureTexts = new Map([
  ['ZERO_RESULTS', 'NoResults'],
  ['UNKNOWN_ERROR', 'Error'],
  ['ERROR', 'Error'],
])

/** Shows where a party lives, with the way there from the office of the case. */
export function useAddressMap(page: ParticipantPage) {
  const { caseAnywhere, caseService, googleAPIService, messageService, navigation, officeService } = withMaps(
    page.services,
  )
  const isOpening = ref(false)

  async function loadOfficeAddress(): Promise<OfficeAddress> {
    if (caseAnywhere.toOffline(page.caseId)) return {}
    const part = await caseService.getPart(page.caseId, ['office_id'])
    if (!isSuccess(part) || !part.data?.office_id) return {}
    const answer = await officeService.get(String(part.data.office_id))
    const address: OfficeAddress = (isOk(answer) && answer.office.address) || {}
    // The first spelling that is present wins, so { zip: '20457' } gives postalcode '20457'. An
    // empty string counts as present.
    return { ...address, postalcode: address.postalCode ?? address.postalcode ?? address.zip }
  }
  // Read once and shared by all openings. The catch turns a failure into an empty address, so
  // awaiting it never rejects.
  const caseOfficeAddress = loadOfficeAddress().catch((failure: unknown): OfficeAddress => {
    console.warn('The address of the office could not be read', failure)
    return {}
  })

  const locate = ({ street, number, postalcode, city }: AddressParts, country = ''): Promise<Place[]> =>
    googleAPIService.getLocationByAddress(
      googleAPIService.getAddressStringFromParts({ street, number, zip: postalcode, city, country }),
    )

  async function openAddressMapModal(): Promise<void> {
    const { address } = page.participant.entity
    isOpening.value = true
    try {
      const office = await caseOfficeAddress
      const origin = canFormatAddress(office) ? await locate(office, office.country).catch(() => undefined) : undefined
      const places = await locate(address, address.country?.value)
      // The lookups take time, and the map must not open over another party's page.
      if (navigation.router.currentRoute.value.params.participantId !== page.participantId) return
      void googleAPIService.openAddressMapModal(places, origin, true)
    } catch (status) {
      const kind = failureTexts.get(String(status))
      if (!kind) return console.warn('The address could not be looked up', status)
      await messageService.error(
        `module.google.maps.geocoding.${kind}.Title`,
        `module.google.maps.geocoding.${kind}.Text`,
      )
    } finally {
      // Also runs after the early returns above, so the button can't stay busy.
      isOpening.value = false
    }
  }

  return {
    isOpening,
    openAddressMapModal,
    isAddressMapBtnEnabled: () => canFormatAddress(page.participant.entity.address),
  }
}

import { reactive } from 'vue'
import { BodyShop } from '../entities/bodyShop.ts'
import { ContactPerson } from '../entities/contactPerson.ts'
import { generateId } from '../entities/ids.ts'
import { Participant, type ParticipantData } from '../entities/participant.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { Services } from '../services.ts'

/** Replaces the contact persons and body shops. A body shop without an id gets one that only this device knows. */
export function takeDetails(participant: Participant, persons: DataRecord[], bodyShops: DataRecord[]): void {
  participant.cleanContactPersons().cleanBodyShops()
  for (const record of persons) participant.appendContactPerson(new ContactPerson(record))
  for (const record of bodyShops) {
    const bodyShop = new BodyShop(record)
    participant.appendBodyShop(bodyShop.getId() ? bodyShop : bodyShop.setId(generateId()))
  }
}

/** The reactive entity of a record, with an entity for each of its contact persons and body shops. */
export function participantEntity(record: ParticipantData): Participant {
  const participant = reactive(new Participant(record)) as Participant
  takeDetails(participant, record.contact_person ?? [], record.bodyshop_details ?? [])
  return participant
}

/** What stands behind a wage, by the time system of its body shop. */
export function timeSystemLabels(services: Pick<Services, 'i18nService' | 'currencyLabelService'>) {
  const { translate } = services.i18nService
  const currency = services.currencyLabelService.clientCurrency
  return {
    hour: translate('case.overview.calculations.overview.timeSystem.hour', { currency }),
    manufacturer: translate('case.overview.calculations.overview.timeSystem.tunit', { currency }),
  }
}

import { BodyShop, type BodyShopData } from '../../entities/bodyShop.ts'
import { clone } from '../../entities/paths.ts'
import { nothingToSave } from '../../fields/useSaving.ts'
import type { Services } from '../../services.ts'
import {
  confirmDeletion,
  dataOf,
  deleteEntry,
  fieldOperations,
  openEntryPage,
  succeeded,
  tellEntryFailure,
  type PartyContext,
} from '../entries/entries.ts'
import { offerRatesAgain, tellOfOtherRates } from '../otherRates.ts'

/** Who changed the rates last, and when; empty where that is not known. */
export function modifiedLine({ i18nService }: Services, shop: BodyShopData): string {
  const datetime = i18nService.qvDateTime(shop.last_modification_date)
  const username = String(shop.last_modification_username ?? '')
  return datetime && i18nService.translate('common.ModifiedByOn', { username, datetime })
}

/** What can be done with the body shops of a party. Field saves reject; the other steps tell their failures themselves. */
export function bodyShops(party: PartyContext) {
  const { caseId, participantId } = party
  const { caseParticipantsService: service, navigation } = party.services
  const deleted = new Set<string>()
  let isCopying = false

  const editBodyShop = (bodyShopId: string) =>
    openEntryPage(party, 'inner.case-edit-participant-body-shop', { bodyShopId })

  /** A copy whose answer was lost is on the server all the same. */
  async function listUnknown(): Promise<void> {
    for (const record of await dataOf(service.getBodyShops(caseId, participantId))) {
      if (record.id && !party.participant.getBodyShopById(record.id))
        party.participant.appendBodyShop(new BodyShop(record))
    }
  }

  return {
    editBodyShop,

    load: async (bodyShopId: string) =>
      new BodyShop(await dataOf(service.getBodyShop(caseId, participantId, bodyShopId))),

    /** Gives whether the server has it. It keeps its id, so another try makes no second one. */
    async saveNewBodyShop(bodyShop: BodyShop): Promise<boolean> {
      // An emptied number field leaves no value, which would drop out of the request.
      const record = Object.fromEntries(
        Object.entries(clone(bodyShop.entity)).map(([name, value]) => [name, value ?? null]),
      )
      try {
        const answer = await party.inTurn(() => succeeded(service.addBodyShop(caseId, participantId, record)))
        void tellOfOtherRates(party.services, answer)
        return true
      } catch (failure) {
        tellEntryFailure(party, 'addEntry', failure)
        return false
      }
    },

    saveBodyShopField(shopId: string, path: string, value: unknown): Promise<unknown> {
      const operations = fieldOperations(path, value)
      offerRatesAgain(party.services, caseId)
      return party.inTurn(async () =>
        party.isDeleted || deleted.has(shopId)
          ? nothingToSave
          : succeeded(service.updateBodyShop(caseId, participantId, shopId, operations)),
      )
    },

    async copyParticipantBodyShopById(shopId: string): Promise<void> {
      if (isCopying) return
      isCopying = true
      const { path } = navigation.router.currentRoute.value
      try {
        const copy = new BodyShop(await party.inTurn(() => dataOf(service.copyBodyShop(caseId, participantId, shopId))))
        party.participant.appendBodyShop(copy)
        if (navigation.router.currentRoute.value.path === path) await editBodyShop(copy.entity.id!)
      } catch (failure) {
        tellEntryFailure(party, 'copyEntry', failure)
        await party.inTurn(listUnknown).catch(console.warn)
      } finally {
        isCopying = false
      }
    },

    async deleteParticipantBodyShopById(shopId: string): Promise<void> {
      if (!(await confirmDeletion(party, 'case.participant.Bodyshop', 'confirm-delete-body-shop:ok', { shopId })))
        return
      try {
        await party.inTurn(async () => {
          await deleteEntry(party, shopId, service.deleteBodyShop(caseId, participantId, shopId))
          deleted.add(shopId)
        })
      } catch (failure) {
        return tellEntryFailure(party, 'deleteEntry', failure)
      }
      const position = party.participant.bodyShops.findIndex(({ entity }) => entity.id === shopId)
      if (position >= 0) party.participant.removeBodyShopByIdx(position)
    },
  }
}

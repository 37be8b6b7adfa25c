/*
 * Finds kept entries whose case, or whose part of a case, no longer exists on the server, and
 * forgets them after the user has agreed. The address of each entry is turned into ids, and each
 * id with a request of its own is looked up. A part counts as deleted only when the server says it
 * is gone, so a failed connection removes nothing. Nothing is forgotten before all lookups are
 * done and the question is answered.
 */
import type { Inspection } from '../case/caseService/vehicle.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { readPath } from '../entities/paths.ts'
import { forgetEntries, listUnsaved, placesWithEntries } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'
import { FailedRequest, isGone } from '../shell/serverRequests.ts'

/**
 * Holds route parameters by name; which ones are present depends on the page, hence the assertions
 * in the requests below.
 */
type Ids = Record<string, string>

/** Asks for what entries belong to beside their case, by the name of its id in the address of their page. */
const requests: Record<string, (services: Services, ids: Ids) => Promise<unknown>> = {
  calculationId: ({ caseCalculationsService: service }, { caseId, calculationId }) =>
    service.getCalculation(caseId!, calculationId!),
  participantId: ({ caseParticipantsService: service }, { caseId, participantId }) =>
    service.getParticipantData(caseId!, participantId!),
  contactPersonId: ({ caseParticipantsService: service }, { caseId, participantId, contactPersonId }) =>
    service.getPerson(caseId!, participantId!, contactPersonId!),
  bodyShopId: ({ caseParticipantsService: service }, { caseId, participantId, bodyShopId }) =>
    service.getBodyShop(caseId!, participantId!, bodyShopId!),
  // Inspections are looked up in the data of their case, and a missing one is turned into the same
  // kind of failure a request would give. Without case data nothing is thrown, so the entry stays;
  // with case data but no list of inspections it counts as gone.
  async inspectionId({ caseService }, { caseId, inspectionId }) {
    const { casedata } = await caseService.get(caseId!)
    const inspections = readPath<Inspection[]>(casedata, 'vehicle_data.vehicle_inspection')
    if (casedata && !inspections?.some(({ id }) => id === inspectionId))
      throw new FailedRequest(404, 'No such inspection')
  },
  async distributionId(services, { caseId, participantId, distributionId }) {
    // Loaded only when an entry of a distribution has to be checked.
    const { withDistribution } = await import('../distribution/services.ts')
    return withDistribution(services).caseDocumentsService.getDistribution(caseId!, participantId!, distributionId!)
  },
}

/** Several of these stand on one page: contact persons and body shops on that of their party, inspections on that of the vehicle. */
const targets: Ids = { person: 'contactPersonId', bodyShop: 'bodyShopId', inspection: 'inspectionId' }

/**
 * For "/inner/case/edit-vehicle-data/7|inspection/3" the route gives caseId "7" and the part after
 * the bar adds inspectionId "3". Without a bar, or with a kind not listed in the targets, only the
 * route's parameters remain.
 */
function idsOf({ navigation }: Services, place: string): Ids {
  const [page = '', target = ''] = place.split('|')
  const [kind = '', id = ''] = target.split('/')
  return { ...(navigation.router.resolve(page).params as Ids), ...(targets[kind] && { [targets[kind]]: id }) }
}

async function isDeleted(services: Services, ids: Ids): Promise<boolean> {
  // Names without a request, such as caseId, yield undefined and count as answered. Waiting for
  // all to settle keeps one failure from hiding the outcome of the others.
  const answers = await Promise.allSettled(Object.keys(ids).map((name) => requests[name]?.(services, ids)))
  return answers.some((answer) => answer.status === 'rejected' && isGone(answer.reason))
}

/**
 * What a colleague has deleted has no fields left in which its kept entries could be saved or discarded. The user reads them once more,
 * then they go.
 */
export async function clearEntriesOfDeleted(services: Services): Promise<void> {
  const { caseService, i18nService, messageService, navigation } = services
  if (!services.state.online) return
  const stored = services.storage.getStorage()
  const places = placesWithEntries(stored).map((place) => ({ place, ids: idsOf(services, place) }))
  const gone: string[] = []
  // The set makes sure that each case is asked for once, however many of its pages hold entries.
  for (const caseId of new Set(places.map(({ ids }) => ids.caseId))) {
    if (caseId === undefined) continue
    // A missing case is told by a code in the answer. If the request itself fails, the whole run
    // ends here with all entries kept.
    const { additional_code } = await caseService.getPart(caseId, ['id'])
    for (const { place, ids } of places.filter((other) => other.ids.caseId === caseId))
      if (additional_code === 'case.not.found' || (await isDeleted(services, ids))) gone.push(place)
  }

  // Pages with nothing to list drop out of the text; if none is left, no question is asked and the
  // pages found are forgotten directly.
  const entries = gone.flatMap((page) => listUnsaved(stored, i18nService.translate, { page }) || []).join('\n')
  if (entries) {
    await endOfTyping()
    // The user may have left the dashboard during the wait, and the question belongs only there.
    if (navigation.current !== 'inner.dashboard') return
    const text = i18nService.translate('dashboard.deletedEntries.Text', { entries })
    const buttons = {
      ok: { text: 'fields.kept.discard', danger: true },
      cancel: { text: 'dashboard.deletedEntries.later' },
    }
    // Any answer but consent keeps the entries, so a later run finds them and asks again.
    if ((await messageService.confirm('dashboard.deletedEntries.Title', text, { buttons })) !== 'USER_OK') return
  }
  for (const page of gone) forgetEntries(stored, page)
}

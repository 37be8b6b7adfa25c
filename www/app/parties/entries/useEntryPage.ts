import { provide } from 'vue'
import { useCaseLock } from '../../case/useCaseLock.ts'
import { readOnlyKey } from '../../fields/useEdit.ts'
import type { PageValues } from '../../pageValues.ts'
import { usePageData } from '../../shell/navigation.ts'
import { createTurns } from '../../shell/turns.ts'
import { useServices } from '../../useServices.ts'
import { processError } from '../details/saving.ts'
import { participantEntity } from '../participantEntity.ts'
import type { PartyContext } from './entries.ts'

const inTurn = createTurns()

/** Starts the page of one contact person or body shop. `slide` is the list that it leads back to. */
export function useEntryPage(slide: 'contacts' | 'body-shops') {
  const services = useServices()
  const { navigation, reportFailure } = services
  const { caseId } = useCaseLock({ tellFailure: (failure) => processError(services, failure) })
  // These pages take input while another user holds the case; it is the server that refuses.
  provide(readOnlyKey, () => false)

  const { participant } = usePageData<Pick<PageValues, 'participant'>>()
  const participantId = participant.id!
  const party: PartyContext = {
    services,
    caseId,
    participantId,
    participant: participantEntity(participant),
    isDeleted: false,
    inTurn: (work) => inTurn(participantId, work),
  }
  const { path, params } = navigation.router.currentRoute.value

  async function back(): Promise<void> {
    // The user may have gone elsewhere while the server took its time.
    if (navigation.router.currentRoute.value.path !== path) return
    await navigation.goBack('inner.case-edit-participant-details-data', { participantId, slide }).catch(reportFailure)
  }
  return { party, back, parameters: params as Record<string, string> }
}

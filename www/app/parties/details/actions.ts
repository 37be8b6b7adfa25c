/*
 * Adds a party to the address book, updates its entry there or deletes the party, and offers these
 * steps in an action sheet. The link in contact_id decides what is possible: adding sets it, and
 * saving needs it. Requests run through page.inTurn, behind the field saves already queued. A
 * refused request ends in a message, not in a rejection.
 */
import { addOutline, bookmarksOutline, trashOutline } from 'ionicons/icons'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { forgetEntriesOf } from '../../fields/keptEntries.ts'
import { gone } from '../../shell/serverRequests.ts'
import { accepted, tellFailure } from '../answers.ts'
import type { ParticipantPage } from './participantPage.ts'

const isLinked = (page: ParticipantPage): boolean => Boolean(page.participant.entity.contact_id)

/** Waits for the fields on their way, since the server copies what it has. */
async function handOver(page: ParticipantPage, done: string, work: () => Promise<unknown>): Promise<void> {
  const { messageService } = page.services
  try {
    await page.inTurn(work)
    messageService.success(`case.participants.success.${done}.Title`, `case.participants.success.${done}.Text`)
  } catch (failure) {
    tellFailure(messageService, 'addressBook', failure)
  }
}

export async function addToAddressBook(page: ParticipantPage): Promise<void> {
  const { caseParticipantsService: service } = page.services
  await handOver(page, 'addToAddressBook', async () => {
    // Checked inside the turn: of two quick taps the second runs after the first has set
    // contact_id, so it makes no second entry.
    if (isLinked(page)) return
    const { participant } = await accepted(service.newAddressBookEntryFromParticipant(page.caseId, page.participantId))
    page.participant.setProperty('contact_id', participant?.contact_id)
  })
}

export async function saveToAddressBook(page: ParticipantPage): Promise<void> {
  if (!isLinked(page)) return
  const { caseParticipantsService: service } = page.services
  await handOver(page, 'saveToAddressBook', async () => {
    await accepted(service.saveAddressBookEntryFromParticipant(page.caseId, page.participantId))
    // Reached only once the server has accepted; after a failure the party still counts as
    // modified.
    page.participant.setProperty('modified', false)
  })
}

export async function deleteParticipant(page: ParticipantPage): Promise<void> {
  const { caseId, participantId } = page
  const { caseParticipantsService, messageService, navigation, reportFailure, storage } = page.services
  const answer = await messageService.confirmDelete({
    title: 'case.participants.confirm.delete.Title',
    text: 'case.participants.confirm.delete.Text',
    events: { ok: 'delete-participants:ok' },
    returnData: { participantId },
    continueButton: true,
    continueButtonTranslationKey: 'common.Delete',
  })
  if (answer !== 'USER_OK') return
  try {
    // When the answer to a first deletion was lost, the second try finds no party on the server,
    // and gone lets that count as success.
    await page.inTurn(() => gone(accepted(caseParticipantsService.deleteParticipant(caseId, participantId))))
  } catch (failure) {
    return tellFailure(messageService, 'delete', failure)
  }
  // From here on a save that looks at isDeleted in its turn, as the one for a contact person's
  // field does, sends nothing.
  page.isDeleted = true
  // Not before the server has confirmed, since a failed deletion must leave the unsaved entries in
  // place.
  forgetEntriesOf(storage.getStorage(), caseId, participantId)
  // The user may have gone elsewhere while the server took its time.
  if (navigation.router.currentRoute.value.params.participantId !== participantId) return
  // The party is deleted by now, so a failing navigation is reported and does not reject.
  await navigation.goBack('inner.case-edit-participants-data').catch(reportFailure)
}

/**
 * Offline, needsServer takes the button out of the sheet, while isPossible only disables it. An
 * action without isPossible depends on the right to edit alone.
 */
interface Action {
  text: string
  icon: string
  needsServer?: boolean
  isPossible?: (page: ParticipantPage) => boolean
  run: (page: ParticipantPage) => Promise<void>
}

const actions: Action[] = [
  {
    text: 'case.participants.addToAddressBook',
    icon: addOutline,
    needsServer: true,
    isPossible: (page) => !isLinked(page),
    run: addToAddressBook,
  },
  {
    text: 'case.participants.saveToAddressBook',
    icon: bookmarksOutline,
    needsServer: true,
    isPossible: isLinked,
    run: saveToAddressBook,
  },
  { text: 'case.participants.delete', icon: trashOutline, run: deleteParticipant },
]

/**
 * The buttons are worked out at each call, so the sheet has to be set up again to show a changed
 * link, connection or right to edit.
 */
export function participantActionSheet(page: ParticipantPage): void {
  const { caseAnywhere, caseService, i18nService, luvanActionSheet } = page.services
  const buttons = actions
    .filter(({ needsServer }) => !needsServer || !caseAnywhere.toOffline(page.caseId))
    .map(({ text, icon, isPossible, run }): SheetButton => ({
      text: i18nService.translate(text),
      icon,
      isDisabled: !caseService.getCanIEditTheCase() || isPossible?.(page) === false,
      callback: () => run(page),
    }))
  luvanActionSheet.setup(buttons, i18nService.translate('common.Cancel'))
}

import { replaceOperation } from '../../entities/patchOperations.ts'
import { clone } from '../../entities/paths.ts'
import { nothingToSave } from '../../fields/useSaving.ts'
import type { Services } from '../../services.ts'
import { FailedRequest, isGone } from '../../shell/serverRequests.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { accepted, tellFailure } from '../answers.ts'
import type { ParticipantPage } from './participantPage.ts'

/** Tells the user why a field of a party was not saved. */
export function processError(services: Services, failure: unknown): void {
  const { caseErrorHandler, caseService, errorKeys, messageService, navigation } = services
  const refusal = failure instanceof FailedRequest ? failure : undefined
  // Without a connection there is nothing wrong with the entry.
  if (refusal?.status === 0 || errorKeys.includes(refusal?.data?.resultCode ?? '')) return caseErrorHandler(failure)
  if (isGone(failure)) return void messageService.error('case.participants.errors.SaveField.Title', 'errors.gone.Text')
  tellFailure(messageService, 'SaveField', failure)
  // Somebody has taken or closed the case, and the page does not show it yet.
  if (refusal?.status === 423 && navigation.caseId) caseService.refreshLock(navigation.caseId).catch(console.warn)
}

/** These are not sent while the server has the same value; for a choice, the same code. */
const conservativeFields = new Set([
  'name1',
  'name2',
  'name3',
  'address/number',
  'address/postalcode',
  'address/city',
  'address/country/code',
])

interface Choice {
  code: unknown
  value: string
}

/** The saves of a party's own fields. They reject when the server does not take them. */
export function participantSaving(page: ParticipantPage) {
  const { caseId, participantId } = page
  const { caseAnywhere, caseParticipantsService } = page.services
  /** What the server has taken since each entity was loaded. */
  const taken = new WeakMap<object, Map<string, unknown>>()
  /** A save without an answer may still arrive, so nobody knows what the server has. */
  const uncertain = new Set<string>()

  function isOnServer(path: string, value: unknown): boolean {
    const known = taken.get(page.participant)
    const stored = known?.has(path) ? known.get(path) : page.participant.getOriginalProperty(path.replaceAll('/', '.'))
    return conservativeFields.has(path) && !uncertain.has(path) && stored === value
  }

  /** The first operation decides whether there is anything to send. */
  const store = (operations: PatchOperation[]) =>
    page.inTurn(async () => {
      const { path = '', value } = operations[0]!
      if (page.isDeleted || isOnServer(path, value)) return nothingToSave
      try {
        const answer = await accepted(caseParticipantsService.updateParticipant(caseId, participantId, operations))
        taken.set(page.participant, (taken.get(page.participant) ?? new Map<string, unknown>()).set(path, value))
        page.participant.setProperty('modified', answer.participant?.modified ?? false)
        return answer
      } catch (failure) {
        const isRefused = failure instanceof FailedRequest && failure.status > 0 && failure.status <= 500
        if (!isRefused) uncertain.add(path)
        throw failure
      }
    })

  return {
    saveField: (path: string, value: unknown) => store([replaceOperation(path, clone(value))]),

    saveOption: (path: string, { code, value }: Choice) =>
      store([replaceOperation(`${path}/code`, code), replaceOperation(`${path}/value`, value)]),

    /** Stores a code, and beside it the options that have it. A case on the device keeps only the code. */
    saveSelect([codePath, recordPath]: [string, string], code: unknown, options: Choice[]) {
      const records = options.filter((option) => option.code === code)
      const operations = [replaceOperation(codePath, code), replaceOperation(recordPath, records)]
      return store(caseAnywhere.toOffline(caseId) ? operations.slice(0, 1) : operations)
    },

    saveTitle() {
      const { gender, is_company } = page.participant.entity
      return store([replaceOperation('gender', gender), replaceOperation('is_company', is_company)])
    },
  }
}
export type ParticipantSaving = ReturnType<typeof participantSaving>

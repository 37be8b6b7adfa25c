import { onScopeDispose, shallowRef, watch } from 'vue'
import { storeOperations } from '../../entities/patchOperations.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { CONST } from '../../session/optionListIds.ts'
import type { Option } from '../../shell/types.ts'
import { accepted } from '../accepted.ts'
import type { InSignDistributionJob } from '../job/inSignDistributionJob.ts'
import type { DistributionServices } from '../services.ts'
import { usesPush } from '../usesPush.ts'
import { orderLanguages, type SigningLanguage } from './signingLanguages.ts'
import { failuresAllowed, openInsignLink, signingEvents, takeSigningState } from './signingSession.ts'

/** A declaration of assignment is not signed a second time. */
export const selectFilesBlackList = (category: string, record: DataRecord): boolean =>
  category === 'OTHER' && record.document_type === 'DECLARATION_OF_ASSIGNMENT'

/**
 * Leads a signing job from its start to the signing page, and follows what happens there. The user is made to wait for that page no
 * longer than `patience`.
 */
export function useInSignForm(
  services: DistributionServices,
  job: InSignDistributionJob,
  isIOS = !usesPush(),
  patience = 60_000,
) {
  const { caseDocumentsService, events, reportFailure, settingsService, state, userService } = services
  const inSignLanguages = shallowRef<SigningLanguage[]>([])
  const isSettled = (): boolean => job.isReady() || job.hasError()
  const readAgain = (): Promise<unknown> => job.init().catch(console.warn)

  async function getInSignLanguages(): Promise<void> {
    const { settingsDataMap } = await settingsService.comboList(CONST.INSIGN_LANGUAGES)
    inSignLanguages.value = orderLanguages(
      settingsDataMap?.[CONST.INSIGN_LANGUAGES],
      userService.getUserClient()?.locales,
    )
  }

  /** A refusal rejects. */
  async function changeInsignLanguage(entry: Option | undefined): Promise<void> {
    const operations = storeOperations({
      insign_language: entry?.code ?? null,
      insign_language_value: entry?.value ?? null,
    })
    accepted(await job.inTurn(() => caseDocumentsService.updateDistributionJob(...job.getIds(), operations)))
    Object.assign(job.record, { insign_language: entry?.code, insign_language_value: entry?.value })
  }

  const onInSignClosed = (): void => void (isIOS && readAgain())
  const signDistribution = (): void => void openInsignLink(services, job.getInsignLink(), onInSignClosed)

  let hasOpened = false
  /** Step by step, the user has read it before. */
  const isRemarkUnread = (): boolean => job.record.insign_send_now === true && job.hasUnprintedRemarks()

  /** Answer, event and polling may all lead here; the page opens by itself only once, and not over a remark that only the app has. */
  function postFinish(): void {
    state.loading = false
    if (hasOpened || !job.signAvailable()) return
    hasOpened = true
    if (!isRemarkUnread()) signDistribution()
  }

  let endWaiting: (() => void) | undefined
  watch(isSettled, (settled) => settled && endWaiting?.())
  onScopeDispose(() => endWaiting?.())

  /** The server goes on by itself. The step, and with it the overlay, lasts until it has got to an end. */
  async function postPrepare(): Promise<void> {
    if (!isSettled()) {
      if (isIOS) job.refreshJobTill(isSettled, undefined, postFinish, failuresAllowed).catch(reportFailure)
      let timer: ReturnType<typeof setTimeout> | undefined
      await new Promise<void>((resolve) => {
        endWaiting = resolve
        timer = setTimeout(() => void readAgain().then(() => resolve()), patience)
      })
      clearTimeout(timer)
    }
    if (!job.$isLeft) postFinish()
  }

  job.$distributionPostPrepare = postPrepare
  job.$distributionPostFinish = () => (isSettled() ? postFinish() : postPrepare())

  for (const name of isIOS ? [] : signingEvents) {
    events.on(`socket:participant.${name}`, ({ data }) => {
      if (data?.id !== job.record.id) return
      job.noteEvent()
      takeSigningState(job, data)
    })
  }

  const loadLanguages = (): Promise<void> => getInSignLanguages().catch(console.warn)
  events.on('socket:connect', () => void (inSignLanguages.value.length === 0 && loadLanguages()))

  return { inSignLanguages, changeInsignLanguage, signDistribution, loaded: loadLanguages() }
}

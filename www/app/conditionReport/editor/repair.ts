/** The repair of one position: its damage is marked in the part selection, on a contract of its own. */
import { reactive } from 'vue'
import { contractOnDevice, type ContractPlace } from '../../calculation/contractOnDevice.ts'
import { areOutdated, doubtTexts, withUnsent, type ShownDoubt } from '../../calculation/doubts.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { deepMerge } from '../../entities/paths.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { DocumentRecord } from '../types.ts'
import type { Findings } from './findings.ts'

interface RepairState extends ContractPlace {
  /** False while the part selection is being opened, or is open. */
  zidadAvailable: boolean
  /** The part selection has the screen. */
  isShown: boolean
}

const calculating = 'case.edit.calculations.calculating'

/**
 * Work runs in layers: the returned actions pass a step to attempt, which handles its failures,
 * and the steps use contract for the damage on the device and the service calls for the amounts.
 * Results are written straight into position.data, so whoever holds the position sees them.
 */
export function repairOperations(
  services: ConditionReportServices,
  position: CheckPosition,
  caseData: CaseRecord,
  findings: Pick<Findings, 'takeRepairCost'>,
) {
  const { documentViewer, messageService, outdatedAmounts, stateAssessmentService: service, zavApiService } = services
  const { data } = position
  const caseId = caseData.id
  const start: RepairState = { caseId, caseData, isLeft: false, zidadAvailable: true, isShown: false }
  // Changes must go through state, not start, because Vue tracks only writes made through the
  // proxy. The cast keeps the plain RepairState type instead of the unwrapped one Vue would infer.
  const state = reactive<object>(start) as RepairState
  // One object serves add, has and delete, so that all of them mean the same entry.
  const amounts = { id: data.id }

  const contract = contractOnDevice(services, state, {
    record: () => data,
    markOutdated: () => outdatedAmounts.add(amounts),
    marked() {
      const page = services.navigation.router.resolve({
        name: 'inner.case-edit-state-assessment-data',
        params: { caseId },
      })
      return { id: data.id, name: position.getProperty<string>('title') ?? '', page: page.path }
    },
    async askForContract() {
      await service.changesEnded(caseId)
      const answer = await zavApiService.getCaseStateItemZAVContract(caseId, data.id)
      // An answer without a contract number counts as a failure even though the request went
      // through. Its fields travel with the error, and attempt can treat it like any other failed
      // request.
      if (!answer.data?.zav_contract_number) throw new FailedRequest(200, '', { ...answer })
      return answer.data.zav_contract_number
    },
  })

  async function handleNoZavContractError(retry: () => Promise<void>): Promise<void> {
    if ((await messageService.noZAVContractForCase(String(data.zav_contract_number ?? ''))) !== 'USER_OK') return
    // The server is changed first. If that call throws, the local number stays and the retry
    // doesn't run.
    dataOf(await service.patchCaseStateAssessmentItem(caseId, data.id, [replaceOperation('zav_contract_number', null)]))
    data.zav_contract_number = null
    await retry()
  }

  /** Tells the user why the work failed. For a contract that is gone he can have a new one. */
  async function attempt(work: () => Promise<void>): Promise<void> {
    try {
      await work()
    } catch (failure) {
      if (!(failure instanceof FailedRequest)) return contract.reportNotShown(failure)
      if (failure.data?.resultCode !== 'ContractNotAvailable') return services.caseErrorHandler(failure)
      // The retry goes through attempt again, so a contract that is gone a second time leads to
      // the same question. The catch takes failures of the question or of the patch itself.
      await handleNoZavContractError(() => attempt(work)).catch(services.caseErrorHandler)
    }
  }

  /** Amounts without the damage that waits on the device would be wrong at once. */
  async function sendWork(): Promise<boolean> {
    // The order matters: damage leaves the device only after it was sent. A missing contract id or
    // a failed send ends here with false, and the unsent work stays.
    if (state.unsentContract) {
      const contractId = await waitFor(services.state, contract.prepare, calculating)
      if (!contractId || !(await contract.send(contractId))) return false
      await contract.remove(contractId)
    }
    return contract.prepareCalculation()
  }

  // The empty object lets callers destructure an answer that carries no data.
  const readCalculation = async (report?: true) =>
    dataOf(await zavApiService.getCaseStateItemZAVCalculation(caseId, data.id, report)) ?? {}

  /** The cost may be one that the user has typed. */
  async function mayRemoveCost(): Promise<boolean> {
    const area = 'assessment.editor.nothingMarked'
    const buttons = { ok: { text: `${area}.remove` }, cancel: { text: `${area}.keep` } }
    return (await messageService.confirm(`${area}.Title`, `${area}.Text`, { buttons })) === 'USER_OK'
  }

  async function calculate(): Promise<void> {
    if (!(await sendWork())) return
    const answer = await waitFor(services.state, () => readCalculation(), calculating)
    const { repair_cost_total: cost = null, documents } = answer
    if (documents) data.documents = documents as DocumentRecord[]
    const hasCost = (data.repair_cost_total ?? null) !== null
    // A cost of 0 is a cost and is taken without asking. With 850 on the position and none in the
    // answer, the user decides: on yes the cost becomes null, on no the 850 stays. With none on
    // either side nothing is written.
    if (cost !== null || (hasCost && (await mayRemoveCost())))
      await waitFor(services.state, () => findings.takeRepairCost(cost), calculating)
    // Reached only when nothing above threw, so a failed calculation leaves the amounts marked as
    // outdated.
    outdatedAmounts.delete(amounts)
    data.doubts = data.doubts?.filter(({ kind }) => kind !== 'outdated')
  }

  async function markDamage(): Promise<void> {
    const contractId = await contract.load()
    if (!contractId) return
    // Must be read before the next line adds the mark, or it would be true every time.
    const wasOutdated = outdatedAmounts.has(amounts)
    outdatedAmounts.add(amounts)
    state.isShown = true
    const isSaved = await contract.show(contractId).finally(() => (state.isShown = false))
    // Leaving here keeps the outdated mark, since the calculation that would clear it hasn't run.
    if (!(await waitFor(services.state, () => contract.removeSent(contractId), 'zidad.syncingZidad'))) return
    // Closing without saving still calculates if the amounts were outdated before. Otherwise
    // nothing changed, and the mark set above is taken back.
    if (isSaved || wasOutdated) await calculate()
    else outdatedAmounts.delete(amounts)
  }

  function doubts(): ShownDoubt[] {
    const known = outdatedAmounts.doubtsAbout({ ...amounts, doubts: data.doubts })
    // Kinds without a text for a single position are dropped, as there would be nothing to show
    // for them.
    return withUnsent(known, state.unsentContract !== undefined).filter(({ kind }) => kind in doubtTexts.atPosition)
  }

  return {
    state,
    leave: contract.leave,
    /** What speaks against the repair cost. */
    doubts,
    isOutdated: (): boolean => areOutdated(doubts()),
    doCalculation: (): Promise<void> => attempt(calculate),

    async findUnsentWork(): Promise<void> {
      if (data.zav_contract_number) await contract.findUnsentWork()
    },

    /** Calculates when the user has saved there. */
    async openZidad(): Promise<void> {
      // A second call while the first still runs does nothing. The flag returns only after attempt
      // has ended, which includes the calculation that follows a save.
      if (!state.zidadAvailable) return
      state.zidadAvailable = false
      await attempt(markDamage)
      state.zidadAvailable = true
    },

    createCalculationReport: (): Promise<void> =>
      attempt(async () => {
        // Unsent damage goes out first here too, so the report is not made without it.
        if (!(await sendWork())) return
        const answer = await waitFor(
          services.state,
          () => readCalculation(true),
          'assessment.documentGeneration.generating',
        )
        // Lists are merged by place, which would leave documents of an older calculation.
        if (answer.documents) data.documents = []
        deepMerge(data, answer)
      }),

    openFile({ link, url, filename }: DocumentRecord): void {
      const name = filename || link || url
      // Takes a last dot followed by one to four characters: "front.jpeg" gives ".jpeg", while
      // "calculation" has no ending and counts as ".pdf". Without filename, link and url,
      // extension is empty and nothing is opened.
      const extension = name && (/\.[^.]{1,4}$/.exec(name)?.[0] ?? '.pdf')
      if (extension) documentViewer.openFileByUrl(link || url, undefined, undefined, extension)
    },
  }
}

export type Repair = ReturnType<typeof repairOperations>

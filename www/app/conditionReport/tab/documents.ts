/** Making the documents of the report: what is asked before, and what follows from the answer. */
import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { CaseValuation } from '../../valuation/caseValuation.ts'
import { mayReplaceEntered } from '../../valuation/enteredValues.ts'
import { askForAccident } from '../../valuation/tab/earlierDamage.ts'
import { askForBodies } from '../../valuation/tab/leftOutBodies.ts'
import { technicalWording } from '../../valuation/tab/requirements.ts'
import type { CreateOption, GeneratedDocuments } from '../types.ts'
import { lacksOf } from './leftovers.ts'
import { getIndexOfFirstProcessDefWithRequiredCheckPosition } from './positions.ts'
import { readReport } from './reading.ts'
import { positionsOf, rebuild } from './reportPage.ts'
import type { TabContext } from './tabContext.ts'

type Answer = StatusEnvelope<GeneratedDocuments>

/**
 * Each code is part of a request and also the end of the translation key of its label. The order
 * here is that of the dialog.
 */
const optionCodes = ['copy_considered_price', 'refresh_valuation_documents', 'create_state_assessment'] as const
/**
 * An empty list has nothing ticked, so users who are not offered the options skip the steps that
 * depend on them.
 */
const isTicked = (options: CreateOption[], wanted: CreateOption['code']): boolean =>
  options.some(({ code, selected }) => code === wanted && selected)

export const templateNotAssigned = 'stateasessment.template.not-assigned'

/** The name of the message that explains an answer, where we have one. */
function knownFaultIn({ status, message, data }: Answer): string | undefined {
  // Error answers name their fault in the message. With other states, such as PARTIAL, the fault
  // stands with a single file, and one file without a template is enough.
  if (status !== 'ERROR' && status !== 'INTERNAL_ERROR')
    return data?.files?.some(({ error }) => error === templateNotAssigned) ? 'template_not_assigned' : undefined
  if (message === 'mandatory items missing') return 'mandatory_check_position'
  return message === 'payload_too_large' ? message : undefined
}

/**
 * The steps before the request can stop the run in two ways: by returning false, or by rejecting
 * with "USER_CANCEL", which is swallowed at the end. Both leave the earlier documents on the page,
 * because these are cleared only after the last question.
 */
export function documentOperations({ services, page, afterSaves }: TabContext) {
  const { messageService, reportFailure, requirementsService, state, valuationService } = services
  const caseId = page.caseData.id

  // Asked anew at each call, since a generation may rebuild the page.
  const isExpertPlusPartner = (): boolean =>
    page.caseStateAssessment.getValuation().hasProductVariant(services.userService.PRODUCT_VARIANTS.EXPERT_PLUS_PARTNER)
  // The search gives a negative index when no mandatory position is open.
  const mandatoryChecked = (): boolean => getIndexOfFirstProcessDefWithRequiredCheckPosition(page) < 0

  /** Rejects with "USER_CANCEL". */
  async function determineCreateOptions(): Promise<CreateOption[]> {
    if (!isExpertPlusPartner()) return []
    const answer = await messageService.openCheckboxedOptionsDialog(
      'case.edit.state_assessment.create_options_modal.title',
      'case.edit.state_assessment.create_options_modal.text',
      optionCodes.map((code) => ({
        code,
        value: `case.edit.state_assessment.create_options_modal.${code}`,
        selected: true,
      })),
    )
    // The dialog resolves with a string on cancelling. Rejecting here spares the caller from
    // telling it apart from a list.
    return answer === 'USER_CANCEL' ? Promise.reject(answer) : answer
  }

  /** Rejects with "USER_CANCEL" when the user does not make up for what the valuation lacks, or keeps his own values. */
  async function performPrerequisitesCheck(options: CreateOption[]): Promise<void> {
    const hasCoverSheet = isExpertPlusPartner() && page.assessmentData.cover_sheet !== 'NONE'
    const isValuedAgain = isTicked(options, 'refresh_valuation_documents')
    // Findings alone need nothing from the valuation, so a case that lacks data for it can still
    // get its report.
    if (!hasCoverSheet && !isValuedAgain) return
    const caseEntity = services.caseFactoryService.generateCaseEntityFromCaseData(page.caseData)
    // Creates the valuation anew for each use, so the dialog about missing data does not work on
    // the one read for the earlier questions.
    const readValuation = () => waitFor(state, () => CaseValuation.create(services, caseEntity).init())
    if (isValuedAgain) {
      const valuation = await readValuation()
      // The question about the accident is put only when that about the bodies did not end the
      // run.
      const goesOn = (await askForBodies(valuation, services)) && (await askForAccident(valuation, services))
      if (!goesOn) throw 'USER_CANCEL'
    }
    const { VALUATION, TECHNICAL_VALUATION } = requirementsService.CONST.REQUIREMENTS.CASE
    // Goes on silently if nothing is missing that is to be shown. Otherwise the dialog decides: a
    // rejection from it passes through and ends the generation.
    async function askFor(target: string, isMandatory: boolean, wording: { title: string; text: string }) {
      const ask = () => requirementsService.getMissingCaseRequirements(caseId, target)
      const { additional_data = [] } = await waitFor(state, ask)
      const missing = requirementsService.filterShownRequirements(additional_data)
      if (missing.length === 0) return
      await requirementsService.showMissingCaseRequirementsModal(
        await readValuation(),
        missing,
        target,
        isMandatory,
        wording,
      )
    }
    // This applies to a cover sheet alone, too; the checks after it matter only when the valuation
    // is run.
    await askFor(VALUATION, true, {
      title: 'case.edit.state_assessment.modal.mandatory.title',
      text: 'case.edit.state_assessment.modal.mandatory.text',
    })
    // Extras without a price would add nothing.
    if (isValuedAgain) await askFor(TECHNICAL_VALUATION, false, technicalWording)
    // Comes last, when it is clear that the valuation has what it needs.
    if (isValuedAgain && !(await mayReplaceEntered(services, caseId))) throw 'USER_CANCEL'
  }

  /** The valuation deducts one amount only, and may have that of an accident. */
  async function mayReplaceRepairCosts(): Promise<boolean> {
    // Reads both amounts from the server, which may know more than the open page.
    const { content } = await waitFor(state, () => valuationService.getValuation(caseId))
    const own = content?.valuation.repair_costs
    const considered = content?.state_assessment_result?.dealer_proc_price_considered
    // There is something to ask only when two different amounts compete. 2954.78 against 300 asks;
    // 300 against 300, an own amount of zero or none, or a report without an amount does not.
    if (!own || typeof own !== 'number' || typeof considered !== 'number' || own === considered) return true
    const { currencyLabelService, i18nService } = services
    const currency = currencyLabelService.getCaseCurrencyValue({ currency: page.caseData.currency })
    const [before, after] = [own, considered].map((amount) => i18nService.qvLocaleCurrency(amount, currency))
    const text = i18nService.translate('assessment.documents.replacesCosts', { before, after })
    const buttons = { ok: { text: 'results.replace' }, cancel: { text: 'common.Cancel' } }
    return (await messageService.confirm('results.replace.Title', text, { buttons })) === 'USER_OK'
  }

  // Null clears the page before a new run. Otherwise the first link is the report, and with three
  // links the second and third belong to the valuation: [a, b, c] gives a and [b, c]. With fewer
  // than three, the valuation gets an empty list.
  function show(files: GeneratedDocuments['files'] | null, link: string[] = []): void {
    if (files) page.caseStateAssessment.setDocuments(files)
    else page.caseStateAssessment.documents = null
    page.documentURL = link[0] || null
    page.areDocumentsOutdated = false
    const valuationLinks = link.length >= 3 ? link.slice(1, 3) : []
    if (page.scheme?.valuation) page.scheme.valuation.link_condition_report = files ? valuationLinks : null
  }

  async function checkAndHandleValidationError(answer: Answer, repeat: (key: string) => Promise<void>): Promise<void> {
    // A back-dated valuation can be refused for users without the options as well, and its handler
    // is the one that can ask and repeat.
    const isAboutValuation = isExpertPlusPartner() || answer.additional_code === 'valuation.back-dated'
    // The handler rejects only when the user has aborted, or has been told.
    if (answer.status === 'FAIL' && isAboutValuation)
      return valuationService.valuationErrorHandler(answer, repeat).catch(() => {})
    const fault = knownFaultIn(answer)
    // Wrapped as a failed request although HTTP succeeded, so that an unknown fault is reported in
    // the same way as the others.
    if (!fault) return reportFailure(new FailedRequest(200, '', { ...answer }))
    const message = `case.edit.state_assessment.error.${fault}`
    void messageService.error(`${message}.title`, `${message}.text`)
  }

  /** Tells of its failures itself. A lost contract is mended once; a server that goes on missing it must not hold the user. */
  async function getDocuments(options: CreateOption[], key?: string, wasContractMissing = false): Promise<void> {
    const request = () => services.stateAssessmentService.getCaseStateAssessmentDocument(caseId, options, key)
    // Passes on whether the contract was missed before, so that a confirmation does not open the
    // way to a second mending.
    const repeat = (confirmation: string) => getDocuments(options, confirmation, wasContractMissing)
    try {
      const answer = await waitFor(state, request, 'assessment.documentGeneration.generating')
      // Copying the price changes the valuation as well, so the report is read again and the page
      // rebuilt. Without it, the links in the answer are enough.
      if (answer.status !== 'SUCCESS') await checkAndHandleValidationError(answer, repeat)
      else if (isTicked(options, 'copy_considered_price')) rebuild(page, await readReport(services, page))
      else show(answer.data?.files ?? [], answer.data?.link)
    } catch (failure) {
      // Failures other than those of a request have no body and fall through to the general
      // report.
      const body = failure instanceof FailedRequest ? failure.data : undefined
      if (body?.resultCode === 'ContractNotAvailable' && !wasContractMissing) {
        // Starts without a key, so a date confirmed before the contract was missed may have to be
        // confirmed again.
        const again = () => getDocuments(options, undefined, true)
        await valuationService.handleNoZavContractError(caseId, page.caseData.valuation ?? {}, again)
      } else if (body?.status === 'ERROR' || body?.status === 'INTERNAL_ERROR') {
        // The same faults can come with an HTTP error, as a payload that is too large does with
        // 413. They get the same explanation as in a normal answer.
        await checkAndHandleValidationError({ ...body, status: body.status }, repeat)
      } else reportFailure(failure)
    }
  }

  // Entries that hold only errors are no loss, so the question is put only if at least one
  // document was made.
  const mayReplaceDocuments = async (): Promise<boolean> =>
    !page.caseStateAssessment.data.documents?.some(({ error }) => !error) ||
    (await messageService.confirm(
      'assessment.documentGeneration.modal.document-exists.title',
      'assessment.documentGeneration.modal.document-exists.text',
    )) === 'USER_OK'

  /** The user may need the report now, and the photo be beyond help. */
  async function mayGoWithoutUnsentWork(): Promise<boolean> {
    const { translate } = services.i18nService
    // Changes still under way must have ended first, or the list would name lacks that are about
    // to vanish.
    await waitFor(state, () => services.stateAssessmentService.changesEnded(caseId))
    // Gives one line for each lack, so a position with two of them appears twice under its title.
    const lines = positionsOf(page).flatMap((position) =>
      lacksOf(services, position).map(
        (lack) => `${position.getProperty<string>('title')}${translate('common.colon')} ${translate(lack)}`,
      ),
    )
    if (lines.length === 0) return true
    const text = [translate('assessment.documents.incomplete.Text'), '', ...lines].join('\n')
    const buttons = { ok: { text: 'assessment.documents.incomplete.generate' } }
    return (await messageService.confirm('assessment.documents.incomplete.Title', text, { buttons })) === 'USER_OK'
  }

  async function generate(): Promise<void> {
    // The saves are awaited before the positions are checked, so that the check sees them settled.
    if (!(await mayReplaceDocuments()) || !(await afterSaves())) return
    if (!mandatoryChecked())
      return messageService.error(
        'case.edit.state_assessment.modal.mandatory-checkpositions.title',
        'case.edit.state_assessment.modal.mandatory-checkpositions.text',
      )
    if (!(await mayGoWithoutUnsentWork()) || !(await mayLeaveOutEntries(services, caseId))) return
    const options = await determineCreateOptions()
    await performPrerequisitesCheck(options)
    if (isTicked(options, 'copy_considered_price') && !(await mayReplaceRepairCosts())) return
    // Stands after the last question and before the request: cancelling keeps the old documents,
    // while a failure does not leave them looking like the new ones.
    show(null)
    await getDocuments(options)
  }

  return {
    isExpertPlusPartner,
    mandatoryChecked,

    async startDocumentGeneration(): Promise<void> {
      // The flag is set before anything is awaited, so a second click finds it and does nothing.
      if (page.isGenerating) return
      page.isGenerating = true
      // Cancelling is no failure and is not reported. As the rejection is caught here, the flag is
      // released afterwards and the next start is possible.
      await generate().catch((failure: unknown) => failure === 'USER_CANCEL' || reportFailure(failure))
      page.isGenerating = false
    },

    openGeneratedDocument(link: string | null | undefined): void {
      if (link) services.documentViewer.openFileByUrl(link)
      else void messageService.error('Error', 'Valuation data missing?')
    },
  }
}

/*
 * Drives the dialog in which the user works through the check positions of a report. `createSteps`
 * holds the selected position and writes its place back into `modalData`, which is why both share
 * that one object. Reading `work` builds the findings, photo and repair operations of the selected
 * position on first use and keeps them in a map, so going back finds the same ones. The closing
 * buttons all go through `end`, which finishes photo deletions, broadcasts the events and then
 * calls `close`.
 */
import { computed, onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { actionButtons } from '../../calculation/actionButtons.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { CheckPositionItemCommentsCollection } from '../entities/textBlocks.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import { findingOperations, type Findings } from './findings.ts'
import type { EditorParameters } from './parameters.ts'
import { photoOperations, type Photos } from './photos.ts'
import { repairOperations, type Repair } from './repair.ts'
import { createSteps } from './steps.ts'

/** All that can be done with one position. What it starts stays with that position, also when the user moves on. */
export interface PositionWork {
  position: CheckPosition
  findings: Findings
  photos: Photos
  repair: Repair
}

/** The editor of the check positions. Every change is stored at once, so closing decides nothing. */
export function StateAssessmentTotalsDialogController(
  services: ConditionReportServices,
  parameters: EditorParameters,
  close: () => void,
) {
  const { caseService, conditionReportMarks: marks, events, i18nService, navigation, stateAssessmentService } = services
  const { caseData, calculationData, returnData, scope } = parameters
  // A copy, so the place that the steps write here does not change `parameters`. The spread comes
  // last: an entry of the same name in `parameters` wins over these defaults.
  const modalData = {
    okButton: !parameters.continueButton,
    continueButtonTranslationKey: 'common.Continue',
    cancelButtonTranslationKey: 'common.Cancel',
    ...parameters,
  }
  const steps = createSteps(modalData)
  const { selectedPosition } = steps
  const defaultLanguage = (): string => selectedPosition.value.getDefaultLanguage() || ''
  const positionTabacc = reactive({ active: parameters.activeTab ?? 'tab1' })
  const positionLangTabacc = reactive({ active: defaultLanguage() })
  const imageTextBlocks = shallowRef(new CheckPositionItemCommentsCollection())
  const currency = services.currencyLabelService.getCaseCurrencyValue({ currency: scope.caseData.currency })
  const containsZAZVehicleOrCalculation =
    caseService.isZAZSelected(caseData) || Boolean(calculationData?.not_velmora_calculation)
  /** Those of the calculation page; a vehicle without drawings is calculated by hand. */
  const repairButtons = actionButtons(caseData, containsZAZVehicleOrCalculation, containsZAZVehicleOrCalculation)

  let isClosed = false
  const record = { data: selectedPosition.value.data, ...(returnData !== undefined && { returnData }) }
  /** False for a second tap, which finds the dialog on its way out. */
  function end(...eventNames: EditorParameters['events']['cancel'][]): boolean {
    if (isClosed) return false
    // Set before the broadcasts, so that a listener that closes the dialog again gets false and
    // does not start a second round.
    isClosed = true
    finishDeletions()
    // An event name may be undefined when the caller has not asked for that event; it is skipped.
    for (const name of eventNames) if (name) events.broadcast(name, record)
    close()
    return true
  }
  const continueButton = (): void => void end(modalData.events.ok)
  const cancelButton = (): void => void end(modalData.events.cancel, modalData.events.ok)
  /** The user is back on the group that he came from, where others may still be open. */
  const okButton = (): void => void end(modalData.events.ok)
  function toDocuments(): void {
    // The slider moves only for the call that really closed the dialog. Otherwise a double tap
    // would skip a slide.
    if (end(modalData.events.ok)) scope.slider.next()
  }

  // Closes the editor to open another page, and leaves a mark of the place for the way back. The
  // mark is set before closing and stays only if the route has changed. When `open` fails or the
  // user stays on the same path, the mark is cleared again, and an error still reaches the caller.
  async function leaveFor(open: () => Promise<void>): Promise<void> {
    const { processDefinitionId, positionIndex, slideIndex } = modalData
    const { currentRoute } = navigation.router
    // Kept as a plain string, because `currentRoute` follows the navigation and could not be
    // compared with itself afterwards.
    const page = currentRoute.value.path
    marks.lastOpenedCheckPosition = { processDefinitionId, positionIndex, slideIndex }
    cancelButton()
    try {
      await open()
    } finally {
      if (currentRoute.value.path === page) marks.lastOpenedCheckPosition = null
    }
  }

  const works = new Map<CheckPosition, PositionWork>()
  function workOn(position: CheckPosition): PositionWork {
    const findings = findingOperations(services, position, containsZAZVehicleOrCalculation, parameters.commentGreen)
    const photos = photoOperations(services, position, leaveFor)
    // The repair operations are given the same `findings` object that the work exposes, so it has
    // to be created first.
    const work = { position, findings, photos, repair: repairOperations(services, position, caseData, findings) }
    works.set(position, work)
    return work
  }
  /** Before the user leaves a position, from which alone he could have the photo back. */
  const finishDeletions = (): void => works.forEach(({ photos }) => void photos.finishDeletion())
  // Goes through every position worked on so far, not only the one just left, so `finishDeletion`
  // is called repeatedly on the same photos.
  watch(selectedPosition, finishDeletions)
  onScopeDispose(() => {
    finishDeletions()
    // Only here, not on a change of position: what was started for a position goes on while the
    // user looks at another.
    works.forEach(({ repair }) => repair.leave())
  })

  // Joins the parts that the position offers. With both available, three photos and no cost yet,
  // it reads as the amount for 0 with its currency, then ' / ', then 'Photos: 3'. If only photos
  // are available, the separator goes too, and if neither is, the header is empty.
  const calculationTabHeader = computed(() => {
    const { repair_costs_available, repair_cost_total, image_upload_available, images } = selectedPosition.value.data
    const amount = i18nService.qvLocaleCurrency(Number(repair_cost_total ?? 0), '')
    return [
      repair_costs_available && i18nService.translate('assessment.totals.tab.calculation.amount', { amount, currency }),
      image_upload_available &&
        i18nService.translate('assessment.totals.tab.calculation.images', { imageCount: images?.length ?? 0 }),
    ]
      .filter(Boolean)
      .join(' / ')
  })

  async function loadImageTextBlocks(): Promise<void> {
    const records = dataOf(await stateAssessmentService.getStateAssessmentImageTextBlocks(scope.caseData.id))
    const languages = selectedPosition.value.getAvailableLanguages()
    // The whole collection is replaced, since a `shallowRef` does not notice changes inside its
    // value.
    imageTextBlocks.value = new CheckPositionItemCommentsCollection(records, languages, defaultLanguage())
  }

  return {
    ...steps,
    modalData,
    currency,
    positionTabacc,
    positionLangTabacc,
    imageTextBlocks,
    calculationTabHeader,
    containsZAZVehicleOrCalculation,
    repairButtons,
    work: computed(() => works.get(selectedPosition.value) ?? workOn(selectedPosition.value)),
    okButton,
    continueButton,
    cancelButton,

    nextButton(): void {
      if (!steps.nextPositionAvailable()) return toDocuments()
      // The move comes first, because `defaultLanguage` below asks the position that is selected
      // at that moment.
      steps.getNextCheckPosition()
      positionTabacc.active = 'tab1'
      positionLangTabacc.active = defaultLanguage()
    },

    /** The editor works without what this loads. The part selection is started again when it is opened. */
    async init(): Promise<void> {
      // Each load catches its own error, so the failure of one neither rejects `init` nor hides
      // the other. Without a calculate button the second entry is no promise, and `Promise.all`
      // takes it as done.
      await Promise.all([
        loadImageTextBlocks().catch((error: unknown) => console.warn('The texts about photos are missing', error)),
        repairButtons.calculate &&
          services.zavZidadInstance
            .initialize(caseData, false)
            .catch((error: unknown) => console.warn('The part selection did not start', error)),
      ])
    },
  }
}

export type PositionEditor = ReturnType<typeof StateAssessmentTotalsDialogController>

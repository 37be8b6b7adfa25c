/*
 * Turns a list of missing requirements into sections to show and checks that hold the Continue
 * button back. The caller starts build, which loads what the sections need, then puts a validator
 * of its own on the valuation; the failing names computed from it decide which buttons are
 * enabled. Continue asks the server once more when mandatory, and closing puts the earlier
 * validator back. Builds can overlap each other or the closing, so the newest list and the isOver
 * flag decide whether a finished build still counts.
 */
import { computed, markRaw, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { EntityValidator, type Policies } from '../../entities/entityValidator.ts'
import type { Option } from '../../shell/types.ts'
import type { MileageUnitApi, MileageValueApi } from '../../vehicle/mileage/controls/controls.ts'
import { claimDatePopupApi, isFutureDate } from '../fields.ts'
import type { ValuationServices } from '../services.ts'
import type { ValuationIssue } from '../types.ts'
import { entriesFor, unitCheck, type Template } from './mapping.ts'
import type { RequirementsParameters, RequirementsResult } from './types.ts'

const firstRegistration = 'vehicle.first_registration'

/** What the dialog of missing data shows and does. Its presses reject when a request fails; the dialog stays open then. */
export function CaseRequirementsModalController(
  services: ValuationServices,
  { caseValuation, missingRequirements, target, mandatory, title, text }: RequirementsParameters,
  close: (result: RequirementsResult) => void,
) {
  const { requirementsService, settingsService, navigation, locationChangeModalCloserService } = services
  const caseId = caseValuation.getCaseId()
  // Reactive because the unit check reads getMileageUnit from here: failing is computed anew once
  // that function is set.
  const apis = reactive({
    datePickerPopupApi: claimDatePopupApi(caseValuation, services.caseErrorHandler),
    mileageValueApi: {} as MileageValueApi,
    mileageUnitApi: {} as MileageUnitApi,
  })
  const shown = reactive({
    requirementsTemplates: [] as { template: Template; order: number }[],
    availableMileageUnits: [] as Option[],
    availableMileageSources: [] as Option[],
    externalMileageSource: false,
    selectedMileageSource: undefined as Option | undefined,
    hasBuildFailed: false,
  })
  /** The dialog goes by its own, whichever one a page gives to the valuation meanwhile. */
  const validator = shallowRef<EntityValidator>()
  // False stands for a valuation that had no validator, and is restored as such.
  let earlierValidator: EntityValidator | false = false
  let newest = missingRequirements
  let isOver = false
  // Outlives a failed request after the conversion, so that a later plain Continue still closes
  // with true.
  let isConverted = false

  /** The first registration that the server found out of range. */
  const refusedDate = ref<{ date: unknown }>()
  watch(
    () => caseValuation.getProperty(firstRegistration),
    (date) => {
      // Emptying the field does not lift the refusal; only a different date does. The sync flush
      // makes this visible to a check made right after the change.
      if (date && date !== refusedDate.value?.date) refusedDate.value = undefined
    },
    { flush: 'sync' },
  )

  /** The valuation date that the server found too early. Without the reason, the dialog would ask for a date that is there. */
  const earlyDate = ref<unknown>()

  async function prepareMileage({ data }: ValuationIssue): Promise<void> {
    const { settingsDataMap } = await settingsService.comboList('mileage_unit,mileage_source')
    shown.availableMileageUnits = settingsDataMap.mileage_unit ?? []
    shown.availableMileageSources = settingsDataMap.mileage_source ?? []
    shown.externalMileageSource = Boolean(data?.source)
    if (data?.source)
      shown.selectedMileageSource = shown.availableMileageSources.find(({ code }) => code === data.source)
  }

  const preparations: Partial<Record<Template, (requirement: ValuationIssue) => unknown>> = {
    mileage: prepareMileage,
    valuation_date({ message }) {
      earlyDate.value = message === 'TOO_LOW' && caseValuation.getProperty('valuation.date')
    },
    vehicle_first_registration({ message }) {
      const isOutOfRange = message === 'TOO_HIGH' || message === 'TOO_LOW'
      // Wrapped in an object, so that a refusal stays distinct from none even when the date itself
      // is undefined.
      refusedDate.value = isOutOfRange ? { date: caseValuation.getProperty(firstRegistration) } : undefined
    },
  }

  /** Never rejects: `hasBuildFailed` tells. */
  async function build(requirements = newest): Promise<void> {
    // Kept for a retry: build without an argument repeats the latest list.
    newest = requirements
    shown.hasBuildFailed = false
    const entries = entriesFor(requirements)
    try {
      await Promise.all(entries.map(({ template, requirement }) => preparations[template]?.(requirement)))
    } catch (failure) {
      console.error(failure)
      shown.hasBuildFailed = true
      return
    }
    // While the preparations ran, the dialog may have closed or a newer list may have come; going
    // on would put back a validator that is no longer wanted.
    if (isOver || requirements !== newest) return
    const checks = entries.flatMap((entry) => Object.entries(entry.checks?.(caseValuation, apis.mileageUnitApi) ?? {}))
    // On a rebuild the dialog's own validator is in place and must not be remembered as the
    // earlier one.
    if (caseValuation.getValidator() !== validator.value) earlierValidator = caseValuation.getValidator()
    // markRaw keeps Vue from wrapping the validator in a proxy, which would break the identity
    // comparisons with getValidator.
    validator.value = markRaw(new EntityValidator(caseValuation, Object.fromEntries(checks) as Policies))
    caseValuation.setValidator(validator.value)
    shown.requirementsTemplates = entries
      .map(({ template, order }) => ({ template, order }))
      .toSorted((a, b) => a.order - b.order)
  }

  /** Names of all that stands in the way; none before the dialog is built. */
  const failing = computed(() => {
    const invalid = validator.value?.validateAll().getInvalidPolicies()
    return invalid && [...invalid.map(({ key }) => key), ...(refusedDate.value ? [firstRegistration] : [])]
  })
  const continueEnabled = (): boolean => failing.value?.length === 0

  function end(): void {
    isOver = true
    // Also ends a second call, as when the scope is disposed after finish, and leaves alone a
    // validator that the page has set since.
    if (caseValuation.getValidator() !== validator.value) return
    // Validated again first, because the dialog may have changed the values it judges.
    caseValuation.setValidator(earlierValidator && earlierValidator.validateAll())
  }
  onScopeDispose(end)

  function finish(result: RequirementsResult): void {
    end()
    close(result)
  }

  async function goOn(): Promise<void> {
    if (mandatory) {
      const { additional_data } = await requirementsService.getMissingCaseRequirements(caseId, target)
      // Not awaited, yet a refused first registration already counts on the next line, since the
      // preparations start before build first waits. The checks are still those of the earlier
      // build.
      void build(requirementsService.filterShownRequirements(additional_data ?? []))
    }
    if (continueEnabled()) finish(isConverted)
  }

  async function leaveFor(state: string, query: Record<string, string> = {}): Promise<void> {
    // The page may refuse to be left; the dialog is still needed then.
    locationChangeModalCloserService.suppress()
    try {
      if (navigation.current !== state) await navigation.go(state, { caseId, ...query })
    } finally {
      locationChangeModalCloserService.activate()
    }
    // Arrival is judged by the current state, so a refused or failed navigation leaves the dialog
    // open.
    if (navigation.current === state) finish('USER_CANCEL')
  }

  return Object.assign(shown, {
    title,
    text,
    mandatory,
    apis,
    isFutureDate,
    build,
    firstRegistrationDateInvalid: (): boolean => refusedDate.value !== undefined,
    isValuationDateTooEarly: (): boolean =>
      Boolean(earlyDate.value) && earlyDate.value === caseValuation.getProperty('valuation.date'),
    continueEnabled,
    // True only when the unit is the sole failure: two names are joined with a comma and no longer
    // equal it, and an empty list gives an empty string.
    convertToManualAndContinueEnabled: (): boolean => failing.value?.join() === unitCheck,
    requiresManualValuation: (): boolean => failing.value?.includes(unitCheck) ?? false,
    continue: goOn,
    async convertToManualAndContinue(): Promise<void> {
      // Must come first, because the unit check in goOn passes only for a manual valuation.
      await caseValuation.setManual()
      isConverted = true
      await goOn()
    },
    cancel: () => finish('USER_CANCEL'),
    redirectToTires: () => leaveFor('inner.case-edit-vehicle-data', { 'vehicle-tires': '' }),
    redirectToHGVBodies: () => leaveFor('inner.case-edit-vehicle-data', { 'vehicle-bodies': '' }),
    redirectToEquipment: () => leaveFor('inner.case-edit-valuation'),
  })
}

export type RequirementsController = ReturnType<typeof CaseRequirementsModalController>

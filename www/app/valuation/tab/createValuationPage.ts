import { nextTick, onScopeDispose, reactive, shallowReactive, watch } from 'vue'
import { LuvanAccordion } from '../../components/luvanAccordion.ts'
import { clone } from '../../entities/paths.ts'
import type { LocaleSettings } from '../../fields/dateFormats.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { VehicleCase } from '../../vehicle/tab/vehiclePage.ts'
import { createTiresAPI } from '../../vehicle/tyres/types.ts'
import { CaseValuation } from '../caseValuation.ts'
import { addMissingPrices } from '../missingPrices.ts'
import { commands } from './commands.ts'
import { equipmentUpdate } from './equipmentUpdate.ts'
import { pageFacts } from './facts.ts'
import { valuationRun } from './run.ts'
import { fieldSaving } from './saving.ts'
import type {
  SlideName,
  StartUp,
  TabServices,
  ValuationPage,
  ValuationPageState,
  ValuationPageValues,
} from './valuationPage.ts'

export interface PageFrame {
  /** Resolves when it is known whether the user may edit the case. */
  entered: Promise<void>
  /** The user has heard already what the valuation lacks. */
  isBuiltAnew?: boolean
  /** Gives whether the server has everything that was typed. */
  saveEntries(): Promise<boolean>
  /** The first field that holds something it will not save, with the slide that it is on. */
  findInvalidEntry(): { slide: SlideName; show(): Promise<void> } | undefined
  /** Brings the field that is marked with this `data-entry` into view, on the slide that has just opened. */
  leadTo(key: string): Promise<void>
}

function stateOf(services: TabServices, { caseAndCombo }: ValuationPageValues): ValuationPageState {
  const { caseData, comboBoxes } = caseAndCombo
  // Without `init`, which would start the requests of the vehicle's identification.
  const case2 = reactive(services.caseFactoryService.getCase(caseData.id).setData(clone(caseData))) as VehicleCase
  const accordion = new LuvanAccordion()
  for (const group of ['valuation-rates-group', 'optional-equipment-group']) accordion.openGroup(group, false)
  return {
    caseId: caseData.id,
    case2,
    comboBoxes,
    currency: services.currencyLabelService.getCaseCurrencyValue({ currency: caseData.currency }),
    locale: case2.getLocale() as LocaleSettings | undefined,
    accordion,
    tiresAPI: createTiresAPI(),
    valuation2: CaseValuation.create(services, case2),
    loading: 'underWay',
    product: undefined,
    availableDocuments: [],
    selectedBody: undefined,
    valuationEquipment: undefined,
    hasEquipmentFailed: false,
    slideIndex: 0,
    isRunning: false,
    isPolling: false,
    showsMissing: false,
    isLeft: false,
  }
}

function startUp(page: ValuationPage, services: TabServices, frame: PageFrame): StartUp {
  return {
    async initCaseAndValuation(record) {
      const isOpening = page.loading !== 'done'
      if (page.loading === 'failed') page.loading = 'underWay'
      const valuation = CaseValuation.create(services, page.case2)
      page.followAge(valuation)
      try {
        await waitFor(services.state, () => valuation.init(record))
      } catch (failure) {
        console.warn('The valuation could not be read', failure)
        page.loading = 'failed'
        return
      }
      if (record) valuation.setState('LOADED')
      page.loading = valuation.hasState('LOADED') ? 'done' : 'failed'
      if (page.loading === 'failed') return
      page.valuation2 = valuation
      void addMissingPrices(services, valuation, false).catch(console.warn)
      // Once there are results, they are what the user comes for.
      if (isOpening && valuation.isValuated()) page.slideIndex = Math.max(0, page.slideNames.indexOf('results'))
      page.product = valuation.getProperty('valuation.product')
      page.selectedBody = valuation.getFirstSelectedBody()
      page.valuationEquipment = undefined
      page.refreshDocuments()
      // A run that has asked for this start makes its own update.
      const update = () => (isOpening && frame.isBuiltAnew ? page.reloadEquipment() : page.updateEquipment('VALUATION'))
      if (!page.isRunning) void frame.entered.then(update)
    },

    async showSlide(name) {
      // The slide box follows the user's slide first when another one has just come or gone.
      await nextTick()
      page.slideIndex = Math.max(0, page.slideNames.indexOf(name))
    },

    async showEntry({ key, slide }) {
      await page.showSlide(slide)
      await frame.leadTo(key)
    },

    async saveEntries() {
      const areSaved = await waitFor(services.state, frame.saveEntries)
      if (!areSaved) void services.messageService.error('errors.RequestTitle', 'valuation.requirements.notSaved')
      return areSaved
    },

    async areEntriesValid() {
      const invalid = frame.findInvalidEntry()
      if (!invalid) return true
      await page.showSlide(invalid.slide)
      await services.messageService.error('valuation.invalidEntry.Title', 'valuation.invalidEntry.Text')
      await invalid.show()
      return false
    },
  }
}

/** The state of the valuation tab with all that it does. To be called while the page is set up; it starts by itself. */
export function createValuationPage(
  services: TabServices,
  values: ValuationPageValues,
  frame: PageFrame,
): ValuationPage {
  const state = stateOf(services, values)
  const page = shallowReactive(state) as ValuationPage
  Object.defineProperties(state, Object.getOwnPropertyDescriptors(pageFacts(page, services)))
  Object.assign(
    page,
    startUp(page, services, frame),
    fieldSaving(page, services),
    commands(page, services),
    equipmentUpdate(page, services),
    valuationRun(page, services),
  )

  watch(
    () => page.validator,
    (validator) => page.valuation2.setValidator(validator ?? false),
  )
  // They depend on the valuation date, too.
  watch(
    () => page.valuation2.getAvailableDocuments(),
    (types) => (page.availableDocuments = types),
  )
  onScopeDispose(() => (page.isLeft = true))
  void page.initCaseAndValuation(values.valuationData)
  return page
}

/*
 * Derives from the page's state what the valuation tab shows and allows: whether a valuation can
 * be run, which entries it still lacks, which slides there are and which questions are open. The
 * facts are getters that read the page each time, and many build on each other, as `canValuate`
 * does on the validator and the tooltip. They hold no state of their own except for the computed
 * validator.
 */
import { computed } from 'vue'
import { VALUATION_PRODUCTS, type ValuationProduct } from '../constants.ts'
import { ValuationValidator } from '../valuationValidator.ts'
import { accidentDamage, generalState, isAccidentOpen, isStateOpen } from './earlierDamage.ts'
import type { MissingEntry, SlideName, TabServices, ValuationPage, ValuationPageFacts } from './valuationPage.ts'

/**
 * Turns a map of property paths and label keys into entries of one slide and keeps the order in
 * which they are written.
 */
const entries = (slide: SlideName, labels: Record<string, string>): MissingEntry[] =>
  Object.entries(labels).map(([key, label]) => ({ key, label, slide }))

/** In the order of the page. */
const requiredEntries = [
  ...entries('general', {
    'valuation.product': 'valuation.product',
    'valuation.date': 'case.edit.valuation.date',
    'valuation.zav_valueindication': 'case.edit.valuation.valueIndication',
    'valuation.tax_type_doc': 'valuation.taxation',
  }),
  ...entries('vehicle', {
    'valuation.original_price_without_equipment':
      'case.edit.valuation.mandatory.field.valuation_original_price_without_equipment',
    'valuation.base_price': 'case.edit.valuation.mandatory.field.valuation_base_price',
    'vehicle.first_registration': 'case.1stRegistration',
    'vehicle.mileage': 'mileage.value',
    'vehicle.count_owner': 'case.edit.valuation.mandatory.field.count_owner',
    tires: 'valuation.tyres',
  }),
]

export const accident: MissingEntry = {
  key: accidentDamage,
  label: 'valuation.accidentOpen',
  slide: 'vehicle',
}

export const condition: MissingEntry = {
  key: generalState,
  label: 'valuation.stateOpen',
  slide: 'vehicle',
}

export const productOf = (code: string): ValuationProduct | undefined =>
  Object.values(VALUATION_PRODUCTS).find((product) => product.code === code)

/**
 * `createValuationPage` copies the property descriptors of this object onto the page's state. A
 * getter that became a plain value would be read once, during setup, and never follow the page.
 */
export function pageFacts(page: ValuationPage, { caseService, caseOffline }: TabServices): ValuationPageFacts {
  // It reads product and service while it is made, and so is made anew when they change.
  const validator = computed(() => {
    const { valuation2: valuation, tiresAPI } = page
    // The product ZAV has to wait for the data of the tyres, while ZAV_BAFA is ready without them.
    const isReady = valuation.hasProduct_ZAV_BAFA() || (valuation.hasProduct_ZAV() && tiresAPI.dataLoaded)
    return page.loading === 'done' && isReady ? new ValuationValidator(valuation, tiresAPI) : undefined
  })

  return {
    get readOnly() {
      return !caseService.getCanIEditTheCase()
    },
    get isOffline() {
      return caseOffline.toOffline(page.caseId)
    },
    get isVehicleAvailable() {
      return Boolean(page.case2.getProperty('vehicle_data.vehicle_locked'))
    },
    get isValuationAvailable() {
      return Boolean(caseService.vehicleIsValuatable(page.case2.data))
    },
    // An empty text means that nothing stands in the way, and `canValuate` relies on that.
    get valuateButtonTooltipText() {
      if (!page.isVehicleAvailable) return 'case.edit.valuation.valuateButton.tooltip.noVehicleAvailable'
      return page.isValuationAvailable ? '' : 'case.edit.valuation.valuateButton.tooltip.noValuationAvailable'
    },
    get canValuate() {
      // A manual valuation needs neither an identified vehicle nor one that can be valuated, but
      // the conditions below hold for it, too.
      const hasBasis = page.valuation2.isManual() || !page.valuateButtonTooltipText
      return hasBasis && page.validator !== undefined && !page.readOnly && !page.isOffline
    },
    get validator() {
      return validator.value
    },
    get missingEntries() {
      // An entry is missing only if the validator has a rule for it and finds it invalid. Without
      // a validator, as during loading, the list is empty.
      return requiredEntries.filter(({ key }) => page.validator?.hasPolicy(key) && !page.validator.isValid(key))
    },
    get shownInputs() {
      const valuation = page.valuation2
      const isForGrant = valuation.hasProduct_ZAV_BAFA()
      const product = !valuation.isManual() && valuation.getProducts().length > 1
      return { general: { product, value_indication: !isForGrant, taxation_type: !isForGrant } }
    },
    get isAccidentOpen() {
      return page.valuation2.isValuated() && isAccidentOpen(page.valuation2)
    },
    get isStateOpen() {
      return page.valuation2.isValuated() && isStateOpen(page.valuation2)
    },
    // `slideIndex` points into this list, so the order matters, and a slide that comes or goes
    // shifts those behind it.
    get slideNames() {
      const { valuation2: valuation, valuationProductHasTab: hasTab } = page
      const slides: (SlideName | false)[] = [
        hasTab('GENERAL') && 'general',
        hasTab('VEHICLE') && 'vehicle',
        hasTab(valuation.isManual() ? 'BODIES_MANUAL' : 'BODIES') && valuation.areBodiesAvailable() && 'bodies',
        hasTab('RESULTS') && 'results',
      ]
      return slides.filter((name) => name !== false)
    },
    // A valuation without a product is treated as ZAV. A code that no product has gives no tabs at
    // all.
    valuationProductHasTab: (tab) =>
      productOf(page.valuation2.getProperty('valuation.product') || 'ZAV')?.tabs.includes(tab) ?? false,
  }
}

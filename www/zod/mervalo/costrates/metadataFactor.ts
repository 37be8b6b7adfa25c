/** The name of a set, and for which insurers and vehicles it holds. */
import { message } from '../../global/zavInstance.ts'
import { checkbox, factorChapter, plainText, select, type Descriptor, type FactorTab } from './costratesBase.ts'
import { wireAgeRange } from './metadataFactor/ageRange.ts'
import { wireFixedPrice } from './metadataFactor/fixedPrice.ts'

const labelled = (msgKey: string): Partial<Descriptor> => ({ label: message(msgKey) })

/** The properties that hold several choices, with their labels. */
const criteria = [
  ['insuranceCompanies', 'common.label.wagesSettings.insurer_name'],
  ['serviceProviders', 'vehicleRepair.lbl.serviceProviderCbo'],
  ['vehicleTypes', 'common.label.wagesSettings.vehicleType_name'],
  ['brands', 'common.label.wagesSettings.brand_name'],
  ['fleets', 'common.label.wagesSettings.fleet_name'],
  ['insuranceTypes', 'entities.InsuranceData.typeOfInsurance'],
] as const

/**
 * Hands the lists of choices to the tab first, then describes the rows that show them.
 */
function describe(tab: FactorTab): void {
  const { additionalData } = tab
  for (const [id] of criteria) {
    // The brands come under the key manufacturer, the other lists under their own id. Where no
    // array is delivered the row remains, with nothing to choose.
    const items = additionalData[id === 'brands' ? 'manufacturer' : id]
    tab.offer(id, Array.isArray(items) ? items : [])
  }
  tab.offer('vehicleAgeOrigin', additionalData.vehicleAgeOrigins)
  // Both ages hang on the select of their basis as appendices. What is passed in more is spread
  // last and so overrides the shared settings; the upper age uses it to add the unit. wireAgeRange
  // finds the two by their ids, so these must match.
  const age = (id: string, more?: Partial<Descriptor>): Descriptor =>
    tab.number(id, {
      inputOnly: true,
      classE: 'small vehicleAgeRange',
      inputSpan: 'vehicleAgeRange',
      caption: message(`vehicleRepair.lbl.${id}`),
      ...more,
    })

  // The select of the age basis adds no empty option of its own. An entry with the key '' has to
  // come with the delivered list, and wireAgeRange takes it to mean that there is no range.
  tab.tabData = [
    plainText('name', {
      ...labelled('common.label.wagesSettings.settlement_name'),
      isMandatoryL: true,
      classE: 'mandatory',
      // Each set has a name of its own.
      withoutInheritance: true,
    }),
    plainText('identification', labelled('entities.Settlement.identification')),
    ...criteria.map(([id, msgKey]): Descriptor => ({ id, type: 'multipleSelect', ...labelled(msgKey) })),
    select('vehicleAgeOrigin', {
      ...labelled('condition.entities.Calculation.vehicle_age'),
      withoutNoValOption: true,
      appendices: [age('vehicleAgeMin'), age('vehicleAgeMax', { spanText: message('enums.DateInterval.year') })],
    }),
    plainText('address', labelled('common.label.wagesSettings.settlement_address')),
    checkbox('useManufacturerTimeUnits', labelled('entities.CalculationSettings.useTimeUnitsManufacturer')),
    checkbox('fixedPrice', labelled('entities.wagesSettings.fixedPrice')),
  ]
}

/**
 * The fixed price box may be null, which wireFixedPrice accepts. wireAgeRange relies on the select
 * vehicleAgeOrigin being there, so that row can't be dropped from describe alone.
 */
function wire(tab: FactorTab): void {
  wireFixedPrice(tab.field('fixedPrice'))
  wireAgeRange(tab)
}

export const metadataFactor = factorChapter('MetadataFactor', describe, wire)

/**
 * Taking the type from the constant keeps the entry in step with whatever factorChapter returns.
 */
declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.metadataFactor': typeof metadataFactor
  }
}

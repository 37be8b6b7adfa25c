/** Which fields the slides of the results page have. */
import {
  memberOf,
  partOf,
  type PrintGroup,
  type ResultBlock,
  type ResultPart,
  type TaxType,
} from '../resultsFormula.ts'

/**
 * `part` and `name` together are the place of the value, results[part][name], and the input sends
 * a change to the path built from both, such as result/vehicle/costs_disposal_net. A name must
 * therefore be spelt as the record spells it. `label` and `hint` are keys of translations, not
 * texts.
 */
export interface ResultField {
  part: ResultPart
  name: string
  label: string
  kind: 'amount' | 'percent' | 'days' | 'text' | 'comment' | 'date' | 'yesNo' | 'totalLoss' | 'taxType'
  hint?: string
  /** Others than an owner who deducts input tax need no such hint. */
  isHintOnDeduction?: boolean
  /** What is taken off it can be more than it is. */
  mayBeNegative?: boolean
  /** What its calculator asks the server for. */
  completes?: [ResultBlock, TaxType]
}

/**
 * For a group made by blockGroup the id is the name of its block. `title` is a translation key, as
 * are the labels of its fields.
 */
interface ResultGroup {
  id: string
  title: string
  fields: ResultField[]
}

/**
 * `more` is spread last, so that it wins over what is derived here: costs_downtime gets the kind
 * 'amount' and the label results.field.costs_downtime, while costs_parts brings a label of its
 * own. A derived label needs its entry in the translation, or the layout test fails.
 */
const field = (
  part: ResultPart,
  name: string,
  kind: ResultField['kind'] = 'amount',
  more?: Partial<ResultField>,
): ResultField => ({
  part,
  name,
  kind,
  label: `results.field.${name}`,
  ...more,
})

/**
 * The names come from partOf and memberOf instead of being joined here, since a record may spell a
 * member in its own way, as price_market_nett. Net asks for gross and gross for net, so that each
 * calculator works from its own field towards the other; the tax has none. `ofTax` reaches the tax
 * field alone.
 */
const netTaxGross = (block: ResultBlock, ofTax?: Partial<ResultField>): ResultField[] => [
  field(partOf(block), memberOf(block, 'net'), 'amount', {
    label: 'case.edit.results.Net',
    completes: [block, 'gross'],
  }),
  field(partOf(block), memberOf(block, 'tax'), 'amount', { label: 'case.edit.results.Tax', ...ofTax }),
  field(partOf(block), memberOf(block, 'gross'), 'amount', {
    label: 'case.edit.results.Gross',
    completes: [block, 'net'],
  }),
]

const group = (id: string, title: string, ...fields: ResultField[]): ResultGroup => ({ id, title, fields })
/**
 * Further fields come after the three amounts. The claim and the replacement value are built with
 * group() instead: the first to give its tax a hint and leave to be negative, the second because
 * its id is not the name of its block.
 */
const blockGroup = (block: ResultBlock, title: string, ...more: ResultField[]): ResultGroup =>
  group(block, title, ...netTaxGross(block), ...more)

/**
 * The test of the tab expects this very text among the shown groups of the accordion once the
 * vehicle's values have been fetched, so a new value has to be changed there, too.
 */
export const replacementValueGroup = 'status.replacementValueIsOpen'

/**
 * `satisfies` checks each slide but keeps the keys, so that slides.repair can be read by name and
 * a misspelt one does not compile. The order here is also that of allGroups. A print group does
 * not identify a slide: prices and further share one.
 */
export const slides = {
  overview: {
    title: 'results.slide.overview',
    printGroup: 'overview',
    groups: [
      group(
        'assessment',
        'results.group.assessment',
        field('vehicle', 'total_loss', 'totalLoss', { hint: 'results.hint.total_loss' }),
        field('vehicle', 'duration_repair', 'days'),
        field('vehicle', 'duration_replacement', 'days'),
        field('vehicle', 'tax_percentage', 'percent', { hint: 'results.hint.tax_percentage' }),
      ),
      group(
        'deductibles',
        'results.group.deductibles',
        field('vehicle', 'deductible_fullcoverage'),
        field('vehicle', 'deductible_partialcoverage'),
        field('vehicle', 'deductible_percentage', 'percent'),
      ),
      group(
        'settlement',
        'results.group.settlement',
        field('vehicle', 'repair_approval', 'yesNo'),
        field('vehicle', 'repair_approval_date', 'date'),
        field('vehicle', 'notice_of_assignment', 'yesNo'),
        field('vehicle', 'tax_deduction', 'yesNo', { hint: 'results.hint.tax_deduction' }),
      ),
    ],
  },
  repair: {
    title: 'results.slide.repair',
    printGroup: 'repair',
    groups: [
      group(
        'costs',
        'results.group.costs',
        field('calculation', 'costs_parts', 'amount', { label: 'case.edit.results.Parts' }),
        field('calculation', 'costs_labor', 'amount', { label: 'case.edit.results.LaborRate' }),
        field('calculation', 'costs_paint', 'amount', { label: 'case.edit.results.PaintRate' }),
        // The discount on the total is taken off these.
        field('calculation', 'costs_additional', 'amount', {
          label: 'case.edit.results.AdditionalCosts',
          mayBeNegative: true,
        }),
        field('calculation', 'replacement_parts_tax', 'amount', { label: 'case.edit.results.TaxReplacementParts' }),
      ),
      blockGroup('costs_repair', 'results.group.costs_repair'),
      group(
        'deductions',
        'calculation.deductions',
        field('calculation', 'costs_appreciation', 'amount', { label: 'case.edit.results.NfO' }),
        field('calculation', 'appreciation_net', 'amount', { label: 'case.edit.results.Appreciation' }),
        field('calculation', 'costs_previous_damage', 'amount', { label: 'case.PreviousDamange' }),
      ),
      group(
        'claims_amount',
        'results.group.claims_amount',
        // That in the salvage value, which is taken off it, can be more than that in the value of the vehicle.
        ...netTaxGross('claims_amount', { hint: 'results.hint.untaxedClaim', mayBeNegative: true }),
        field('calculation', 'reduced_market_value'),
      ),
    ],
  },
  valuation: {
    title: 'results.slide.valuation',
    printGroup: 'valuation',
    groups: [
      group(
        replacementValueGroup,
        'results.group.replacement_value',
        ...netTaxGross('replacement_value'),
        field('valuation', 'replacement_value_tax_type', 'taxType'),
        field('valuation', 'replacement_value_text', 'comment', { label: 'case.edit.results.Comment' }),
      ),
      blockGroup('actual_cash_value', 'results.group.actual_cash_value'),
      blockGroup('purchase_price', 'results.group.purchase_price'),
      blockGroup('selling_price', 'results.group.selling_price'),
    ],
  },
  prices: {
    title: 'results.slide.prices',
    printGroup: 'further',
    groups: [
      blockGroup(
        'price_salvage',
        'case.edit.results.SalvageValue',
        field('vehicle', 'price_salvage_text', 'comment', { label: 'case.edit.results.Comment' }),
      ),
      blockGroup('price_original', 'case.edit.results.OriginalPrice'),
      blockGroup('price_market', 'results.group.price_market'),
      blockGroup(
        'costs_conversion',
        'case.edit.results.Conversion',
        field('vehicle', 'costs_conversion_text', 'text', { label: 'case.edit.results.Text' }),
      ),
    ],
  },
  further: {
    title: 'results.slide.further',
    printGroup: 'further',
    groups: [
      blockGroup('costs_temporary_repair', 'case.edit.results.TemporaryRepair'),
      blockGroup('costs_disposal', 'case.edit.results.Disposal'),
      group(
        'rental',
        'case.edit.results.RentalCar',
        field('vehicle', 'rental_car_group', 'text'),
        field('vehicle', 'costs_rental_car', 'amount', {
          hint: 'results.hint.costs_rental_car',
          isHintOnDeduction: true,
        }),
      ),
      group(
        'downtime',
        'results.group.downtime',
        field('vehicle', 'costs_downtime'),
        field('vehicle', 'downtime_group', 'text'),
        field('vehicle', 'downtime_group_excluding_age', 'text'),
        field('vehicle', 'costs_contingency'),
      ),
    ],
  },
} satisfies Record<string, ResultSlide>

export interface ResultSlide {
  title: string
  printGroup: PrintGroup
  groups: ResultGroup[]
}

/**
 * Worked out once while the module loads, so it has to stay below `slides`, whose value it reads;
 * the interface above may stand anywhere.
 */
export const allGroups = Object.values<ResultSlide>(slides).flatMap(({ groups }) => groups)

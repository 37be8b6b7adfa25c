/** What changes the cost of spare parts: price date, surcharges and discounts, acquisition, and the charge for small parts. */
import {
  checkbox,
  factorChapter,
  handleOptimisationBodyInWhiteSuppress,
  heading,
  isBlank,
  labelText,
  ratePage,
  renderSpanText,
  select,
  type CountryRates,
  type Descriptor,
  type FactorTab,
} from './costratesBase.ts'

/** It doesn't count in place of an empty rate. */
const hint = (tab: FactorTab, name: keyof CountryRates, unit = ` ${ratePage().dataCurrency}`): Partial<Descriptor> => ({
  spanText: renderSpanText(tab.additionalData.countrySpecificCdData?.[name], unit, `${labelText('usualRate')} `),
})

/** A percentage and the most that it may come to, each with the country's usual rate. */
const cappedShare = (
  tab: FactorTab,
  id: string,
  maxId: string,
  usual: 'sparePartsDisposalCosts' | 'procurementCostsPercent' | 'procurementCostsBiWPercent',
): Descriptor => tab.number(id, { ...hint(tab, usual, '%'), appendices: [tab.number(maxId, hint(tab, `${usual}Max`))] })

/**
 * Builds the fields for a charge that is a share of the parts or of the wages: the percentage with
 * its lower and upper limit attached, then the field ending in `Biw`. For 'Part' the ids are
 * `smallSparePartPercentOfPart` and the same with `Min`, `Max` and `Biw`.
 */
function smallPartsShare(tab: FactorTab, of: 'Part' | 'Wage'): Descriptor[] {
  const id = `smallSparePartPercentOf${of}` as const
  // Having the key is enough, even with the value null. The share of parts keeps its usual labels
  // either way.
  const isSwiss = of === 'Wage' && 'hasSmalPartsMsgKeySwitzerland' in tab.factor
  // The `Min` field keeps its own label, while for example the `Max` field of the wages gets
  // `smallSparePartPercentOfWageMaxSwitzerland`.
  const number = (name: string, more?: Partial<Descriptor>): Descriptor =>
    tab.number(name, { ...more, ...(isSwiss && name !== `${id}Min` && { msgKey: `${name}Switzerland` }) })
  const appendices = ([`${id}Min`, `${id}Max`] as const).map((name) =>
    number(name, { rules: tab.rules.smallSparePartPercentMinMax, ...hint(tab, name) }),
  )
  return [number(id, { ...hint(tab, id, '%'), appendices }), number(`${id}Biw`)]
}

/** The open panel is the chosen model. Each keeps its number also where one before it is missing. */
function smallPartsModels(tab: FactorTab): Descriptor {
  // The place in `models` is the number that is stored, so the order must not change, and a new
  // model belongs at the end.
  const id = 'smallSparePartCalculationModel'
  const models: [title: string, fields: Descriptor[]][] = [
    [
      'smallSparePartFlatRatePrice',
      [tab.number('smallSparePartFlatRatePrice', { spanText: labelText('emptyFlatRate') })],
    ],
    ['smallPartsChargeFromPartsSum', smallPartsShare(tab, 'Part')],
    ['smallPartsChargeFromWorkSum', smallPartsShare(tab, 'Wage')],
  ]
  // One field in the record is enough to offer a model. Only the fields of the list itself count:
  // a record with just the `Min` or `Max` of a share does not bring up its panel, as these hang on
  // the percentage as appendices.
  const held = models.filter(([, fields]) => fields.some((field) => field.id in tab.factor))
  tab.accordions = held.map(([title, fields]) => ({ [title]: fields }))
  // `calculationType` decides which panel is open. It takes `smallMaterialAccordionByDefault` as
  // soon as the record has that key, even if a model is stored too.
  tab.createBefore = (factor) => {
    factor.calculationType =
      factor['smallMaterialAccordionByDefault' in factor ? 'smallMaterialAccordionByDefault' : id]
    // Turns the place of a panel into the number of its model. If the flat rate is missing, place
    // 0 is the share of parts, and `indexOf` gives 1. This needs `getAccordions` to keep the order
    // of `held`, whose entries are the very ones in `models`.
    factor[id] = tab.getAccordions().map((item, place) => ({ ...item, value: models.indexOf(held[place]!) }))
  }
  return { id, type: 'accordion', inputOnly: true, radioName: id }
}

function priceDate(tab: FactorTab): Descriptor {
  const { priceDateList = [] } = tab.additionalData
  // Else the first date would be stored by merely looking at the tab.
  const needsEmpty =
    isBlank(tab.factor.priceDate) && !priceDateList.some(({ options }) => options.some(({ key }) => key === ''))
  // Without the key in the record no dates are offered for it.
  if ('priceDate' in tab.factor) tab.offer('priceDate', priceDateList)
  // The select keeps its empty option only if the stored date is blank and no group brings an
  // option with an empty key of its own.
  return select('priceDate', { wihtOptionGroup: true, withoutNoValOption: !needsEmpty })
}

/**
 * Lists the rows of the tab. Two of the calls also change it: `priceDate` offers the dates for its
 * select, and `smallPartsModels` sets `accordions` and `createBefore`, without which its row would
 * have no panels.
 */
function describe(tab: FactorTab): void {
  const { pearlSurchargeMsgKey } = tab.factor
  const numbers = (...ids: string[]): Descriptor[] => ids.map((id) => tab.number(id))
  tab.tabData = [
    priceDate(tab),
    tab.number('increaseDecrease', { classE: 'virtualKeyboard negative' }),
    checkbox('surchargeInProtocolOly', { withoutInheritance: true }),
    checkbox('surchargeSeparated', { hierarchyDependendant: 'surchargeInProtocolOly' }),
    cappedShare(tab, 'sparePartsDisposalCosts', 'sparePartsDisposalCostsMax', 'sparePartsDisposalCosts'),
    ...numbers('sparePartLumpSum', 'bracketSetRentCost', 'discount', 'discountBiw'),
    heading('acquisitionCosts'),
    ...numbers('bracketSetProcurementCost', 'procurementCost', 'bodyInWhiteProcurementCost'),
    cappedShare(tab, 'procurementCostProc', 'procurementCostMax', 'procurementCostsPercent'),
    cappedShare(tab, 'bodyInWhiteProcurementCostProc', 'bodyInWhiteProcurementCostMax', 'procurementCostsBiWPercent'),
    heading('smallPartsChargeTitle', typeof pearlSurchargeMsgKey === 'string' ? { msgKey: pearlSurchargeMsgKey } : {}),
    smallPartsModels(tab),
  ]
}

/**
 * Lets `other` follow `box`: unticked and disabled while `box` is ticked, open again once it is
 * not. A locked `other` is left alone, since clearing `disabled` would lift its lock.
 */
function exclude(box: HTMLInputElement, other: HTMLInputElement): void {
  if (other.hasAttribute('blocked')) return
  other.disabled = box.checked
  if (box.checked) other.checked = false
}

/**
 * Keeps at most one of the two boxes ticked, unless a lock on both prevents it. It does nothing if
 * the tab lacks one of them.
 */
function wireSurcharges(tab: FactorTab): void {
  const [separated, inProtocol] = [tab.field('surchargeSeparated'), tab.field('surchargeInProtocolOly')]
  if (!separated || !inProtocol) return
  // The order decides when both are ticked: the first call unticks `inProtocol`, and the second
  // then leaves `separated` open. If `inProtocol` is locked, the first call does nothing and the
  // second unticks `separated`.
  const revisePartsSurchargeCheckboxes = (): void => {
    exclude(separated, inProtocol)
    exclude(inProtocol, separated)
  }
  // Also run once at the start, because a record may arrive with both ticked.
  revisePartsSurchargeCheckboxes()
  for (const box of [separated, inProtocol]) box.addEventListener('change', revisePartsSurchargeCheckboxes)
}

function wire(tab: FactorTab): void {
  wireSurcharges(tab)
  const dates = tab.field<HTMLSelectElement>('priceDate')
  // No field shows the source, so the read-back does not find it.
  dates?.addEventListener('change', () => {
    const factor = ratePage().data.costRateFactors.SparePartFactor
    // A date in the group with the id `HISTORY` gives 1. One from another group gives 0, and so
    // does a select with nothing chosen.
    if (factor) factor.priceSource = Number(dates.selectedOptions[0]?.parentElement?.id === 'HISTORY')
  })
  handleOptimisationBodyInWhiteSuppress(tab.prefix)
}

export const sparePartFactor = factorChapter('SparePartFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.sparePartFactor': typeof sparePartFactor
  }
}

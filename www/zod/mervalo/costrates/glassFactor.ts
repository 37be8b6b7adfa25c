/** Prices, flat amounts and the co-payment of glass repairs. */
import { checkbox, factorChapter, labelText, select, type Descriptor, type FactorTab } from './costratesBase.ts'

/**
 * The list offered for priceModel, as pairs of the key and the text shown for it.
 */
const priceModels = [
  { key: 1, value: 'NO_PRICE_MODEL' },
  { key: 2, value: 'MB_MAX_PRICE_LIST' },
]
/**
 * The position in the array becomes the key, so 'none' is 0 and 'ANY' is 3. A kind inserted in the
 * middle would shift the keys of those after it.
 */
const repairKinds = ['none', 'STONE_CHIP', 'FRONT_WINDOW_REPLACEMENT', 'ANY'].map((value, key) => ({ key, value }))

/**
 * Split at any white space, so the line breaks inside the string separate names too. The order
 * here is the order of the rows on the tab.
 */
const costItems =
  `disposalCosts emissionSticker glassSplinterRemoval cuttingWire freightCosts cleaningAgent sunshieldFilm
  towingCosts rentalVehicleCosts transferCosts mobileServiceVehicle otherPositions`.split(/\s+/)

/** The key of a label is the name of its property. */
const named = (descriptor: Descriptor): Descriptor => ({ ...descriptor, withMsgPrefix: descriptor.id !== 'stoneChip1' })

/**
 * Both co-payment selects get the same list of kinds. The final map runs over the finished rows,
 * so its withMsgPrefix replaces one that a helper may have set.
 */
function describe(tab: FactorTab): void {
  tab.offer('priceModel', priceModels)
  tab.offer('disableCoPayment', repairKinds)
  tab.offer('reduceCoPayment', repairKinds)
  const amounts = (...ids: string[]): Descriptor[] => ids.map((id) => tab.number(id, { msgAddtional: ' ({0})' }))
  tab.tabData = [
    select('priceModel'),
    checkbox('optional'),
    tab.number('fixedPriceDiscount'),
    // By the hour whatever time unit the other wages have.
    tab.number('wage', { msgAddtional: ` ({0}/${labelText('hourAbbr')})` }),
    ...amounts('stoneChip1', 'stoneChip2', 'stoneChip3'),
    tab.number('rrpIncreaseDecrease'),
    ...amounts(...costItems),
    select('disableCoPayment'),
    select('reduceCoPayment'),
    tab.number('coPaymentReduction'),
  ].map(named)
}

export const glassFactor = factorChapter('GlassFactor', describe)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.glassFactor': typeof glassFactor
  }
}

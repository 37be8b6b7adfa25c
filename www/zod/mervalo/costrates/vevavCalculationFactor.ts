/** The prices of paint by its layers, and the surcharges and deductions of the Italian paint calculation. */
import { checkbox, factorChapter, type Descriptor, type FactorTab } from './costratesBase.ts'

/**
 * `more` is spread last, so a row can replace even the key and the prefix flag set here.
 */
const labelled = (msgKey: string, more?: Partial<Descriptor>): Partial<Descriptor> => ({
  msgKey,
  withMsgPrefix: true,
  ...more,
})

/** A set may lock a price under its name, as well as under its property. */
const layers = [
  ['Mono', 'solvenra.lbl.monolayer', 'MONOLAYER'],
  ['Double', 'solvenra.lbl.doublelayer', 'DOUBLELAYER'],
  ['Triple', 'solvenra.lbl.triplelayer', 'TRIPLELAYER'],
  ['Quad', 'solvenra.lbl.quadlayer', 'QuadLAYER'],
] as const

/**
 * Each pair becomes one row, the surcharge in front and the deduction appended to it. The two need
 * not concern the same thing: waste disposal stands beside identical parts.
 */
const switches = [
  ['isSurchargePaintingNeighbouringParts', 'isDeductionNeighbouringMetalParts'],
  ['isSurchargeWasteDisposalCosts', 'isDeductionIdenticalParts'],
  ['isSurchargeDifferingColourShades', 'isDeductionCommonWork'],
] as const

/**
 * The id is also the end of the message key, so a renamed id needs a message under its new name.
 */
const box = (id: string, more?: Partial<Descriptor>): Descriptor => checkbox(id, labelled(`solvenra.lbl.${id}`, more))

function describe(tab: FactorTab): void {
  // For 'Quad' the price is `layerQuad`, named SOLVARO_DOMUSPAINT_QuadLAYER, and its appendix is
  // `layerAdd15Quad`, named SOLVARO_DOMUSPAINT_QUADLAYER_ADD_15. The mixed case therefore survives
  // in the first name but not in the second.
  const layerRow = ([count, msgKey, name]: (typeof layers)[number]): Descriptor => {
    // This field has no rules of its own: it takes those of the layer price it is appended to.
    const second = tab.number(
      `layerAdd15${count}`,
      labelled('solvenra.lbl.add15', {
        name: `SOLVARO_DOMUSPAINT_${name.toUpperCase()}_ADD_15`,
        rules: tab.rules[`layer${count}`],
      }),
    )
    return tab.number(`layer${count}`, labelled(msgKey, { name: `SOLVARO_DOMUSPAINT_${name}`, appendices: [second] }))
  }
  const mostForWaste = tab.number(
    'wasteDisposalCostsMaxValue',
    labelled('solvenra.lbl.wasteDisposalCostsMaxValue', { msgAddtional: ' ({0})' }),
  )
  // The order here is the order of the rows. The fields appended to a row are not listed again.
  tab.tabData = [
    box('isWageEditable'),
    ...layers.map(layerRow),
    tab.number(
      'wasteDisposalCostsPercValue',
      labelled('solvenra.lbl.wasteDisposalCosts', { msgAddtional: ' (%)', appendices: [mostForWaste] }),
    ),
    ...switches.map(([surcharge, deduction]) => box(surcharge, { appendices: [box(deduction)] })),
  ]
}

export const vevavCalculationFactor = factorChapter('VevavCalculationFactor', describe)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.vevavCalculationFactor': typeof vevavCalculationFactor
  }
}

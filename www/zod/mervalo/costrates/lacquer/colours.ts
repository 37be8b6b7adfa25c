/** The colours of one vehicle. A rate set has none. */
import {
  COSTRATEPAGE,
  labelText,
  plainText,
  ratePage,
  type Descriptor,
  type Factor,
  type FactorTab,
  type LacquerModel,
} from '../costratesBase.ts'
import { boxedGroup } from './rows.ts'

const lacquerNumbers = ['lacquerNr', 'lacquer2ndNr']

/** A second colour that is the same as the first is none. The lacquer numbers come from the VIN. */
export function regulateColorInfo(factor: Factor, fromVin: LacquerModel['colorListLFromVin']): void {
  if (factor.colorCode === factor.color2ndCode && factor.colorName === factor.color2ndName)
    // A field that the factor does not hold would take an entry and never save it.
    for (const property of ['color2ndCode', 'color2ndName']) if (property in factor) factor[property] = ''
  for (const [place, property] of lacquerNumbers.entries()) {
    const code = fromVin?.[place]?.optData?.colorCode
    if (code) factor[property] = code
  }
}

export function getColorList(tab: FactorTab, model: LacquerModel): Descriptor[] {
  if (ratePage().getPageInfo().page === COSTRATEPAGE.ADMINISTRATION) return []
  regulateColorInfo(tab.factor, model.colorListLFromVin)
  const rows = [
    plainText('colorName', { msgKey: 'vehicle.color', appendices: [plainText('colorCode')] }),
    plainText('lacquerNr', { readOnly: true }),
    plainText('color2ndName', {
      msgKey: 'vehicle.color2',
      appendices: [plainText('color2ndCode', { msgKey: 'colorCode2' })],
    }),
    plainText('lacquer2ndNr', { label: `${labelText('lacquerNr')} 2`, readOnly: true }),
  ]
  return [boxedGroup(tab, 'lacquerColorListGrp', rows)]
}

/** What differs between the earlier request and the new one. */
import { markup, type Markup, type MarkupValue } from '../../../../../global/markup.ts'
import { isAbsent } from '../../../../../global/values.ts'
import type { DoubleRequestBean, DoubleRequestComparison } from './records.ts'

type List = readonly (string | number)[]

const itemsPerLine = 8

/** The items that `reference` holds get the class. */
export function doubleRequestListFormat(
  list: List | undefined,
  reference: List | undefined,
  className: string,
): Markup {
  const items = (list ?? []).map((item, index, all) => {
    // A line ends after each eighth item and after the last one: ten items break after the eighth
    // and the tenth. The others are followed by a space.
    const isLast = (index + 1) % itemsPerLine === 0 || index === all.length - 1
    // `includes` compares strictly, so the number 5 is not marked by a '5' in the reference.
    return markup`<span class="${reference?.includes(item) && className}">${item}</span>${isLast ? markup`<br>` : ' '}`
  })
  return markup`${items}`
}

/**
 * Besides the lengths, the keys tell `differenceIn` which entities are codes with a description.
 */
const codeLengths = new Map([
  ['vehicleTypeKey', 2],
  ['vehicleManufacturerKey', 3],
  ['vehicleMainTypeKey', 3],
])

/**
 * The description is found by name: `vehicleTypeKey` leads to `vehicleTypeBenn`. A vehicle type 7
 * is shown as 07 followed by its description.
 */
export function _createDoubleRequestVehcileData(request: DoubleRequestBean, entity: string): MarkupValue {
  const [code, description] = [request[entity], request[entity.replace('Key', 'Benn')]]
  // Without a description the code is returned as it is, without leading zeros; an absent one
  // gives an empty string.
  if (isAbsent(code) || code === '' || !description) return code ?? ''
  return markup`<span class="drTdWidth">${String(code).padStart(codeLengths.get(entity) ?? 0, '0')}</span> ${description}`
}

interface Difference {
  values: MarkupValue[]
  isChanged: boolean
  rulesOut?: boolean
}

/**
 * Lists, the date and single values are judged differently, but `values` has the earlier request
 * first and the later one second in each case.
 */
export function differenceIn(entity: string, data: DoubleRequestComparison): Difference {
  const { oldDoubleRequestBean: earlier = {}, newDoubleRequestBean: later = {} } = data
  if (entity === 'positions' || entity === 'equipments') {
    // The differences arrive ready made under names such as `dRpositionsAdded`. Removed items are
    // marked in the earlier list and added ones in the later, as each occurs only there. Whether
    // they rule the request out is a flag of its own.
    const [added, removed] = [data[`dR${entity}Added`], data[`dR${entity}Removed`]]
    return {
      values: [
        doubleRequestListFormat(earlier[entity], removed, 'dR_removed'),
        doubleRequestListFormat(later[entity], added, 'dR_changed'),
      ],
      isChanged: Boolean(added?.length || removed?.length),
      rulesOut: entity === 'positions' ? data.isPartsChanged : data.isEquipmentsChanged,
    }
  }
  const values = [earlier, later].map((request) =>
    codeLengths.has(entity) ? _createDoubleRequestVehcileData(request, entity) : request[entity],
  )
  // The date counts as changed by the number of days, not by comparing the two texts. A missing
  // `diffDays` becomes NaN, and so counts as unchanged.
  if (entity === 'date') return { values, isChanged: Number(data.diffDays) > 0, rulesOut: data.isExceedNaxDelay }
  // For the remaining entities each difference rules the double request out. The comparison is
  // strict and uses the raw codes, so 7 and '07' differ although both are shown alike.
  const isChanged = earlier[entity] !== later[entity]
  return { values, isChanged, rulesOut: isChanged }
}

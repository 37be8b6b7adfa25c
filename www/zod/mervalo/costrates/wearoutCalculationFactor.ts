/** What the wear of tyres and of other components is worked out from. */
import { factorChapter, labelText, select, type Descriptor, type FactorTab } from './costratesBase.ts'

function describe(tab: FactorTab): void {
  tab.offer('tyresAge', tab.additionalData.allTyresAge)
  const depths = ['tyresTreadDepthLegislation', 'tyresTreadDepthCurrent', 'tyresTreadDepthNew']
  // The id is used twice, for the group in `tabData` and as the property of `factor` that receives
  // its rows, so both come from this one entry.
  const groups: [id: string, legend: string, fields: Descriptor[]][] = [
    ['tyresGroup', 'tyres', [...depths.map((id) => tab.number(id)), select('tyresAge')]],
    ['compenentsGroup', 'group6', [tab.number('componentsAge'), tab.number('componentsMilage')]],
  ]
  // The fields are built once, and the same descriptors serve here and in `createRows` below.
  tab.groups = groups.map(([, , fields]) => fields)
  tab.tabData = groups.map(([id, legend]) => ({ id, type: 'group', inputOnly: true, legend: labelText(legend) }))
  // The group entries in `tabData` carry no fields, so their rows are made here, group by group.
  tab.createBefore = (factor) => {
    for (const [id, , fields] of groups) factor[id] = tab.createRows(fields)
  }
}

export const wearoutCalculationFactor = factorChapter('WearoutCalculationFactor', describe)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.wearoutCalculationFactor': typeof wearoutCalculationFactor
  }
}

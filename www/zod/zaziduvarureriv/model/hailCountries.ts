import { vehicleDependentData } from './vehicleDependentData.ts'

/** These count dents by methods of their own, for which there is no panel. */
const withoutPanel = ['A', 'CH']

export const hasHailMethods = (): boolean => !withoutPanel.includes(vehicleDependentData.dataCountry)

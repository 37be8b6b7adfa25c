/** How painting is charged: wage and material apart, or one wage for both; each by time or as a flat amount. */
import {
  accordionId,
  getTimeSystem,
  getWageProXxxx,
  heading,
  mode,
  type Descriptor,
  type FactorTab,
} from '../costratesBase.ts'
import { beforeRows, tiedNumber, withoutLabel } from './rows.ts'

/** One option of a radio group: the property that stores the choice, and what it holds for this option. */
export type Option = readonly [name: string, mode: { val: number }]

export const isChosen = ({ factor }: FactorTab, [name, { val }]: Option): boolean => (factor[name] || 0) === val

/** The fields of the other options keep their values. */
export function modeOption(tab: FactorTab, id: string, option: Option, more?: Partial<Descriptor>): Descriptor {
  const [name, { val }] = option
  return { id, type: 'radio', name, mode: val, contentSilient: true, isMandatoryL: isChosen(tab, option), ...more }
}

/** An option with the number that it asks for. */
function optionWith(tab: FactorTab, id: string, option: Option, field: string, more?: Partial<Descriptor>): Descriptor {
  const number = tiedNumber(tab, field, isChosen(tab, option), { ...withoutLabel(field), ...more })
  return modeOption(tab, id, option, { appendices: [number] })
}

/** The keys of a wage by time, with the same wage in the other unit behind it. */
export const timedWage = (tab: FactorTab, id: string): Partial<Descriptor> => ({
  timeSystem: getTimeSystem(),
  spanText: getWageProXxxx(tab, id),
  spanTextField: true,
})

const wageOptions = (tab: FactorTab, wage: string, perHourId: string, lumpSumId: string): Descriptor[] => [
  optionWith(tab, perHourId, [`${wage}Mode`, mode.perHour], wage, timedWage(tab, wage)),
  optionWith(tab, lumpSumId, [`${wage}Mode`, mode.lumpSum], `${wage}FlatRate`),
]

/** The heading and the two options of the wage alone. `more` goes to both radios. */
export const wageRows = (tab: FactorTab, perHourId = 'wageModePerHour', more?: Partial<Descriptor>): Descriptor[] => [
  heading('repairWageLacquerWageTitle', { radioName: 'wageMode' }),
  ...wageOptions(tab, 'wage', perHourId, 'wageModeLumpSum').map((radio) => ({ ...radio, ...more })),
]

export const materialHeading = (): Descriptor =>
  heading('repairWageLacquerMaterialTitle', { radioName: 'materialMode' })

/** The material as a share of the wage, and as an amount. */
export const flatMaterialRows = (
  tab: FactorTab,
  percentId = 'repairWageLacquerMaterialFlatRatePercent',
  amountId = 'repairWageLacquerMaterialFlatRateAbsolute',
): Descriptor[] => [
  optionWith(tab, percentId, ['materialMode', mode.flatRatePercent], 'materialFlatRatePercent'),
  optionWith(tab, amountId, ['materialMode', mode.flatRateAbsolute], 'materialFlatRateAbsolute'),
]

/** The heading is there only to carry the controls of the hierarchy. */
export const wageInclMaterialRows = (tab: FactorTab): Descriptor[] => [
  ...(tab.hierarchyLevel ? [heading('wageInclMaterialGrp', { radioName: 'wageInclMaterialMode' })] : []),
  ...wageOptions(tab, 'wageInclMaterial', 'wageInclMaterialModePerHour', 'wageInclMaterialLumpSum'),
]

/** The open panel is the user's choice. */
export function chargeAccordion(tab: FactorTab, separately: Descriptor[], together: Descriptor[]): Descriptor {
  tab.accordion1VData = separately
  tab.accordion2VData = together
  beforeRows(tab, (factor) => {
    factor.accordion = tab.getAccordionContents1(
      'repairWageLacquerMaterialWageSeparately',
      'repairWageLacquerMaterialWageTogether',
    )
  })
  return { id: 'accordion', type: 'accordion', inputOnly: true, radioName: accordionId }
}

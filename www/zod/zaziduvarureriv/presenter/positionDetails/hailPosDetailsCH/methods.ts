/** All press positions of a calculation share their method, and start with the same set-up class. */
import { inputTypes } from '../../../enum/inputTypes.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import { otherRepairsInDialog } from '../hailPosDetails/hailMap.ts'
import type { HailPanel } from '../hailPosDetails/panel.ts'
import { checkHailMethodCountry, swissMethods, type SwissMethod } from './pressFormula.ts'

export const SWISS_METHODS = Object.values(swissMethods).map((key) => ({
  key,
  get label(): string {
    return configurationData.pressMethodsSwitzerland[key] ?? ''
  },
}))

/** The store knows nothing yet of the other side of the part, which may have got its dents in the same dialog. */
export const methodInForce = (panel: HailPanel): SwissMethod | undefined =>
  [positionsData.pressMethod, ...otherRepairsInDialog(panel).map(({ method }) => method)].find(checkHailMethodCountry)

export const getPressMethodForNewPosition = (panel: HailPanel): SwissMethod =>
  [methodInForce(panel), Number(configurationData.defaultPressMethod)].find(checkHailMethodCountry) ??
  SWISS_METHODS[0]!.key

/** -1 for none. */
export const getSetUpTime = (panel: HailPanel): number =>
  [...positionsData.allPositions, ...otherRepairsInDialog(panel)].find(
    ({ type, setupTime, dentsSize }) => type === inputTypes.HAIL_DAMAGE && setupTime && dentsSize,
  )?.setupTime ?? -1

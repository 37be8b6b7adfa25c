import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { swissMethods, tableTimeOf } from '../positionDetails/hailPosDetailsCH/pressFormula.ts'
import { methodKeys } from '../positionDetails/hailPosDetailsDE/methodFormula.ts'
import { createRow, hasDvn, showRow } from './rows.ts'
import { damageScope, type DamageScope } from './types.ts'

/** How the dents of a part are dealt with. */
const press = 1
const replacement = 2
const prePress = 3

/** What a German method calls its work before the paint, as on the tab where it was entered. The Commission pulls. */
const prePressNames: Record<number, string | undefined> = {
  [methodKeys.BVAT]: 'zozavarudu.lbl.hailDamageCostComparePrePress',
  [methodKeys.HUK]: 'zozavarudu.lbl.hailDamageCostComparePrePresse',
  [methodKeys.CIVD]: 'vehicleRepair.lbl.civd.tabTitle',
}

const isCountry = (country: string): boolean => vehicleDependentData.dataCountry === country

/** The positions of one part belong together; without a number the description stands for it. */
export function hailIdentifier(position: RepairPosition): string | null {
  if (hasDvn(position)) return String(position.processNumber)
  return position.processName ? `*${position.processName}` : null
}

/** Paint by the second method has no row. It goes with its hail damage, or it would be paid for unseen. */
export function unlistedPaintOf(position: RepairPosition): RepairPosition[] {
  const paint = position.type === inputTypes.HAIL_DAMAGE ? positionsData.getPositionsAt(position).M : null
  return paint?.type === inputTypes.HAIL_DAMAGE ? [paint] : []
}

/** The stored values of the repair. */
export function valuesOfRepair(position: RepairPosition): Partial<RepairPosition> {
  const repair = positionsData.getPositionsAt(position).I ?? position
  const { time, price, manualWorkTime, prePressTime } = repair
  return isCountry('CH') ? valuesOfSwissRepair(repair) : { time, price, manualWorkTime, prePressTime }
}

/** What is paid: the flat price, else the time in the panel. The stored mark knows nothing of a time without dents. */
function valuesOfSwissRepair(repair: RepairPosition): Partial<RepairPosition> {
  const { worktime: time, blockWageFlatPrice: price } = repair
  const isFromTable = time === tableTimeOf(repair, configurationData.hailDamageWorkTimes)
  return { price, time: isFromTable ? null : time, prePressTime: time, manualWorkTime: null }
}

function addRepair(position: RepairPosition): number {
  const { costComparision, method } = position
  if (costComparision === prePress) damageScope.prePressPosMethod = method
  if (costComparision === press) damageScope.pressPosMethod = method
  const row = createRow(position, 'hail')
  row.methodName = damageScope.getHailMethodName(position) ?? row.methodName
  damageScope.getHailDentsCount(row)
  Object.assign(row, valuesOfRepair(position))
  showRow(row)
  return row._index
}

/** The name of a Swiss method is a plain text. */
const swissMethodName = (method: RepairPosition['method']): string =>
  configurationData.pressMethodsSwitzerland[method ?? ''] ?? message('zozavarudu.lbl.method.0')

/** None where the country names the method in every row. */
function methodOfAll(): string | null {
  if (isCountry('A') || isCountry('CH')) return null
  const [pressed, prePressed] = [damageScope.pressPosMethod, damageScope.prePressPosMethod].map(Number)
  const isPulled = prePressed === 1 || prePressed === 3
  if (pressed === 2 && isPulled) return message('zozavarudu.lbl.hailDamagePressMethodLegacy')
  if (pressed === 2 || prePressed === 2) return message('zozavarudu.lbl.hailDamagePressMethod2')
  return pressed === 1 || isPulled ? message('zozavarudu.lbl.hailDamagePressMethod1') : null
}

export const hailRows = {
  addHailPosition(position) {
    const identifier = hailIdentifier(position)
    if (identifier === null) return
    const { hailWork, hailLacquer, addPositionToTables } = damageScope
    if (position.repairCode === 'E') hailWork[identifier] = addPositionToTables(position, 'pos')
    if (position.repairCode === 'I') hailWork[identifier] = addRepair(position)
    if (position.repairCode === 'L') hailLacquer[identifier] = addPositionToTables(position, 'lacquer')
  },

  getHailMethodName({ costComparision, method }) {
    switch (costComparision) {
      case press:
        if (isCountry('CH')) return swissMethodName(method)
        return message(`zozavarudu.lbl.hailDamage${isCountry('A') ? 'SoftRepair' : 'CostComparePress'}`)
      case replacement:
        return message('zozavarudu.lbl.repairCodes.info.E')
      case prePress:
        if (isCountry('A')) return message('zozavarudu.lbl.hailDamageCostComparePrePress')
        return message(prePressNames[Number(method)] ?? 'zozavarudu.lbl.hailDamageCostComparePrePull')
      default:
        return undefined
    }
  },

  getHailDentsCount(row) {
    const { formatInteger } = formattingHelper
    const method = Number(row.method)
    if (isCountry('CH') && method === swissMethods.VFFS_ASEAI) {
      const sizes = [row.dentNumberLess, row.dentNumberMore]
      row.dentsCount = sizes.reduce((sum: number, count) => sum + (count ?? 0), 0)
      row.dentsCountDisplay = sizes.map((count) => (count ? formatInteger(count) : '-')).join(' / ')
      return
    }
    // In Austria method 3 is pre-pressing, which has its sum like any other.
    if (row.costComparision === prePress && !isCountry('A') && (method === 1 || method === 3))
      row.dentsCount = row.dents20Count
    const isDensity = row.costComparision === prePress && method === methodKeys.CIVD
    row.dentsCountDisplay = formatInteger(row.dentsCount) + (isDensity ? '/m²' : '')
  },

  updateHailMethod() {
    const title = damageScope.element?.querySelector('#hailPosHeader .zidAdExtSelMainTitle')
    if (title) title.textContent = [message('vehicleRepair.lbl.hail'), methodOfAll()].filter(Boolean).join(' - ')
  },
} satisfies Partial<DamageScope>

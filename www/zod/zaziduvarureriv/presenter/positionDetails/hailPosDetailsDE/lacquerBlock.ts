/** The painting that follows pre-pressing. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { isPlastic, levelText } from '../../../model/commonFieldData/lacquerScales.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { createSubTitle, createTimeDisplay, createWarning, currentRates } from '../hailPosDetails/inputs.ts'
import { isLacquerFlat } from '../hailPosDetails/wageFormula.ts'
import { levelInForce, shownLevelOf } from './paintLevel.ts'
import { createTimeOrPrice, submitTimeOrPrice, type TimeOrPrice } from './timeOrPrice.ts'
import type { DentsTab } from './types.ts'

export const lacquerLevelId = 'prePressLacquerLevel'
const levelLabel = 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel'

/**
 * The same object goes to `createTimeOrPrice` and to `submitTimeOrPrice`, so drawing and reading
 * can't drift apart in their ids.
 */
export const lacquerFields: TimeOrPrice = {
  typeId: 'prePressLacquerTimeType',
  timeId: 'prePressLacquerTime',
  priceId: 'prePressLacquerPrice',
  timeLabel: 'zozavarudu.lbl.hailDamagePrePressLackTime',
  priceLabel: 'zozavarudu.lbl.hailDamagePrePressLacquerFlat',
  isLacquer: true,
}

export const timeDisplays = {
  preparation: 'prePressPrePressLacquerTimePreparation',
  lacquer: 'prePressPrePressLacquerTime',
  total: 'prePressPrePressTimeTotal',
}

/** The levels of the Euro method, whatever method is in force. A higher one, chosen elsewhere, shows as the highest. */
function createLacquerLevelEuroSelection({ panel, lacquer }: DentsTab): Markup {
  const ofPlastic = isPlastic(panel.part?.lacquerPartType)
  // Plastic has two levels and metal three, so the length of this list is also the highest level
  // that can be shown.
  const texts = ofPlastic ? ['1', '2.plastic'] : ['1', '2.metal', '3.metal']
  // The place in the list, counted from 1, is turned into the level of the method in force. The
  // selected value below goes through the same conversion, otherwise it would match no entry.
  const entries = texts.map((text, index): DropdownEntry => [levelInForce(index + 1, ofPlastic), levelText(text)])
  // A level of 0 or none shows as 1. A 4 on plastic, which has two entries, shows as 2.
  const value = levelInForce(Math.min(shownLevelOf(lacquer, ofPlastic) || 1, entries.length), ofPlastic)
  return inputHelper.createDropdownInput(lacquerLevelId, levelLabel, { entries, value, mandatory: true })
}

export const createLacquerInputs = (tab: DentsTab): Markup =>
  markup`${createSubTitle('vehicleRepair.lbl.detail.lacquer')}${createLacquerLevelEuroSelection(tab)}${createTimeOrPrice(lacquerFields, tab.lacquer)}`

/** The times of painting come from the server, so they are left out where it can't be asked. */
export function createPrePressTimes({ panel }: DentsTab, workLabel: string): Markup {
  // With a flat wage for painting there are no times to show, so the warning takes their place,
  // whether or not the server can be asked.
  const ofPainting = isLacquerFlat(currentRates())
    ? createWarning('prePressLacquerFlat', message('zozavarudu.lbl.hailDamagePrePressLacquerGlobalFlat'))
    : panel.canCompare && [
        createTimeDisplay(timeDisplays.preparation, 'zozavarudu.lbl.hailDamagePrePressLackVZ'),
        createTimeDisplay(timeDisplays.lacquer, 'zozavarudu.lbl.hailDamagePrePressLackTime'),
        createTimeDisplay(timeDisplays.total, 'zozavarudu.lbl.hailDamagePrePressTotalTime'),
      ]
  return markup`${createSubTitle('zozavarudu.lbl.hailDamagePrePressCalculation')}${createTimeDisplay('prePressPressTimeTotal', workLabel)}${ofPainting}`
}

/**
 * Level and time or price both end up in the painting position, not in that of the dents. The
 * level is mandatory.
 */
export function submitLacquer({ lacquer }: DentsTab): void {
  inputHelper.submitIntSel(lacquer, lacquerLevelId, 'lacquerLevel', levelLabel, { mandatory: true })
  submitTimeOrPrice(lacquerFields, lacquer)
}

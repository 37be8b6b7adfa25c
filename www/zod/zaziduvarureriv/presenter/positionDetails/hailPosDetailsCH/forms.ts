/** What tells the form of VFFS from that of the other methods. Each field has the name of its member as id. */
import { markup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { locationLabel, workTimeLabel, type CountField } from '../hailPosDetails/entries.ts'
import { createWarning } from '../hailPosDetails/inputs.ts'
import { methodDataOf, swissMethods, type SwissMethod } from './pressFormula.ts'

export const labels = {
  method: 'zozavarudu.lbl.hailDamagePressMethod',
  dentsSize: 'zozavarudu.lbl.hailDamagePressDentsSize',
  setupTime: 'zozavarudu.lbl.hailDamagePressSetupClass',
  flatPrice: 'zozavarudu.lbl.hailDamagePressBlockWageFlatPrice',
}

/**
 * Shared, so that whoever fills the warning finds the element that the form draws.
 */
export const warningId = 'pressDentsWarning'

/**
 * The id is also the member of the position that tells whether the box is ticked.
 */
interface Box {
  id: string
  label: string
  /** Of the work time. The hours that it makes stand behind the box. */
  percent?: number
}

/**
 * Describes a form as data, so that one function can draw it for every method. The three possible
 * count ids are spelled out in the type because they are used to read the position.
 */
export interface Form {
  method: SwissMethod
  counts: (CountField & { id: 'dentNumberLess' | 'dentNumberMore' | 'dentsCount' })[]
  hasSize: boolean
  boxes: Box[]
}

/**
 * VFFS_ASEAI has two counts, split by size, and no size field. The other methods have one count
 * with a size to choose, and only OWN has the box for finishing. The percentages are read from the
 * settings at each call, so a form reflects the settings of the moment it was made.
 */
export function formOf(method: SwissMethod): Form {
  const { lightMetalPercent, adhesivePercent } = methodDataOf(configurationData.dentDataSwitzerland[method])
  if (method !== swissMethods.VFFS_ASEAI) {
    return {
      method,
      counts: [{ id: 'dentsCount', label: 'zozavarudu.lbl.hailDamagePressDentNumber' }],
      hasSize: true,
      boxes: [
        { id: 'additionLM', label: 'zozavarudu.lbl.hailDamagePressAdditionLM', percent: lightMetalPercent },
        ...(method === swissMethods.OWN
          ? [{ id: 'finishing', label: 'zozavarudu.lbl.hailDamagePressFinishwork' }]
          : []),
      ],
    }
  }
  // The label carries the whole percent after a bar, while the box keeps the exact one: 12.5 reads
  // as 12 in the label but stays 12.5 in percent.
  const share = (id: string, key: string, percent: number) => ({ id, label: `${key}|${Math.trunc(percent)}`, percent })
  return {
    method,
    counts: [
      { id: 'dentNumberLess', label: 'zozavarudu.lbl.hailDamagePressDentNumberLess' },
      { id: 'dentNumberMore', label: 'zozavarudu.lbl.hailDamagePressDentNumberMore' },
    ],
    hasSize: false,
    boxes: [
      share('alloyLM', 'zozavarudu.lbl.hailDamagePressAlloyXPerc', lightMetalPercent),
      share('adhesiveTechnologyScale', 'zozavarudu.lbl.hailDamagePressAdhesiveTechnologyXPerc', adhesivePercent),
      { id: 'containMicroDents', label: 'zozavarudu.lbl.hailDamagePressContainMicroDents' },
    ],
  }
}

/** A size that the method's table lacks must be chosen anew. */
function createSizeSelection(method: SwissMethod, { dentsSize }: RepairPosition): MarkupValue {
  // A size of 40 stored under one method becomes null under a method whose table has only 20. The
  // position itself isn't changed by this.
  const size = configurationData.hailDamageWorkTimes[method]?.[dentsSize ?? ''] ? dentsSize : null
  return inputHelper.createSwissDentSizeSelection('dentsSize', labels.dentsSize, {
    value: size,
    mandatory: true,
    method,
  })
}

/**
 * Draws the fields that the form lists, between those that all methods share. A form without a
 * size leaves that field out. Boxes with a percent get an empty info text, to be filled with their
 * hours, and the others get null. Values come from the position, so whatever is to be seen must be
 * there before the call.
 */
export const createPressDetailsSwitzerland = (
  { method, counts, hasSize, boxes }: Form,
  position: RepairPosition,
): Markup =>
  markup`${[
    inputHelper.createLocationSelection('location', locationLabel, { value: position.location }),
    counts.map(({ id, label }) => inputHelper.createIntegerInput(id, label, { value: position[id], min: 0 })),
    hasSize && createSizeSelection(method, position),
    createWarning(warningId),
    inputHelper.createSwissDentSetupTimeSelection('setupTime', labels.setupTime, { value: position.setupTime }),
    boxes.map(({ id, label, percent }) =>
      inputHelper.createCheckbox(id, label, { checked: Number(position[id]), info: percent === undefined ? null : '' }),
    ),
    inputHelper.createExtendedTimeInput('worktime', workTimeLabel, { value: position.worktime }),
    inputHelper.createCurrencyInput('blockWageFlatPrice', labels.flatPrice, { value: position.blockWageFlatPrice }),
  ]}`

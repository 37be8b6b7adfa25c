/*
 * Offers the wear inputs of a position and writes them back into it. createWear draws a dropdown
 * and three integer fields, but only where the calculation takes wear into account. submitWear
 * goes by what is actually in the page, so inputs that were not drawn leave their values in the
 * position untouched.
 */
import { markup, noMarkup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import type { Members } from './types.ts'

/** No prefix: a page has one such choice at most. */
const groupId = 'wearGroup'
const groups = ['6', '3', '1']

/**
 * Both drawing and submitting run through this list. Only wearAdditional has limits, 25 to 55; the
 * others pass undefined for both.
 */
const figures = [
  {
    name: 'wearAdditional',
    label: 'zozavarudu.lbl.wearAdditional',
    errorLabel: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.wearAdditional',
    min: 25,
    max: 55,
  },
  { name: 'wearAge', label: 'zozavarudu.lbl.wearAge' },
  { name: 'wearMileage', label: 'zozavarudu.lbl.wearMileage' },
]

export const wear: Members<'createWear' | 'submitWear'> = {
  createWear(wearGroup) {
    if (!configurationData.wearCalculation) return noMarkup
    const { createDropdownInput, createIntegerInput } = use('zod.util.inputHelper')
    const entries = groups.map((group): DropdownEntry => [group, message(`zozavarudu.lbl.wearGroup.${group}`)])
    return markup`<div class="zidAdExtSelSubTitle">${message('vehicleRepair.lbl.detail.wear')}</div>${createDropdownInput(groupId, 'zozavarudu.lbl.wearGroup', { entries, value: wearGroup })}${figures.map(
      ({ name, label }) =>
        createIntegerInput(this.inputPrefix + name, label, { value: this.position[name] as number | null }),
    )}`
  },

  submitWear() {
    const { submitStringSel, submitIntegerInput } = use('zod.util.inputHelper')
    if (document.getElementById(groupId)) {
      submitStringSel(this.position, groupId, groupId, 'zozavarudu.lbl.extentOfDamage.dataGrid.header.wearGroup.info')
    }
    // Without an errorLabel the field's own label is used, so wearAge reports its errors under the
    // label it is shown with.
    for (const { name, label, errorLabel = label, min, max } of figures) {
      const id = this.inputPrefix + name
      if (document.getElementById(id))
        submitIntegerInput(this.position, id, name, errorLabel, { mandatory: false, min, max })
    }
  },
}

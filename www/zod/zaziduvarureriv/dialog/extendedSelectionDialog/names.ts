/*
 * Supplies the wording for repair codes and groups, and the badge for codes that include "U".
 * Titles come from the message texts, with groupLooks taking precedence where it has an entry.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'

export const groupLooks: Record<string, { title: string; css: string; image: string }> = {
  hail: { title: 'vehicleRepair.lbl.hail', css: 'zidAdRcHail', image: 'btnZidadHail' },
  goodwill: {
    title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
    css: 'btnOpenOpelGoodwill',
    image: 'btnZidadOpelGoodwill',
  },
}

/**
 * 'hail' takes its title from groupLooks, while 'E' has no entry there and leads to
 * 'zozavarudu.lbl.repairCodes.info.E'.
 */
export const nameOf = (name: CodeOrGroup): string =>
  message(groupLooks[name]?.title ?? `zozavarudu.lbl.repairCodes.info.${name}`)

/**
 * Groups have no exception here, so a short text is looked up under the group's own name.
 */
export const shortNameOf = (name: CodeOrGroup): string => message(`zozavarudu.lbl.repairCodes.short.${name}`)

/** The paint of such a part doesn't come by itself. */
export const noLacquerBadge = (codes: readonly CodeOrGroup[] | null): Markup | false =>
  Boolean(codes?.includes('U')) &&
  markup` <span class="zidAdRcBtnDis" data-title="${message(
    'zozavarudu.lbl.extentOfDamage.dataGrid.header.NoLacquerAutomatic',
  )}">${message('zozavarudu.lbl.repairCodes.L')}</span>`

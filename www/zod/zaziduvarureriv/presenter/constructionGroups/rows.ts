import { action, defineActions } from '../../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { ConstructionGroup } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import type { GroupFilter } from '../../view/mainLayout/types.ts'
import { groupsInView } from './stepping.ts'
import { constructionGroups, type ConstructionGroups } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

/**
 * A list that makes room for the drawing takes the focus with it. The drawing's title opens the list again. After a tap it would only
 * show its tooltip there.
 */
function keepFocus(event: Event): void {
  const isByKey = event instanceof MouseEvent && event.detail === 0
  if (isByKey && document.activeElement === document.body) document.getElementById('zidAdMainTitleDDArrow')?.focus()
}

defineActions({
  'constructionGroups.select': ([group], { event }) =>
    coordinator().constructionGroupSelected(Number(group), null, null, () => keepFocus(event)),
  'constructionGroups.removeParts': ([group]) => coordinator().removePartsOfGroup(Number(group)),
  'constructionGroups.removeHailParts': () => coordinator().removePartsWithHail(),
})

const iconClass = (): string => (browserData.touch ? 'btnFlat32' : 'btnFlat24')

/** What removes the positions of a group shows once it has some. The hail groups share theirs, so it stays hidden there. */
function removeControl(key: number, isHail: boolean): Markup {
  const [id, click] = isHail
    ? [`removePartsWithHail${key}`, action('constructionGroups.removeHailParts')]
    : [`removePartsOfGroup${key}`, action('constructionGroups.removeParts', key)]
  const title = 'zozavarudu.lbl.confirmMessage.constructionGroup.deselectAllInGroupTitle'
  const { getSvgImage } = use('zod.util.formattingHelper')
  return getSvgImage('buttons', 'btnRemove', { id, title, cssClass: iconClass(), click: markup`${click} hidden` })
}

function groupRow({ key, name }: ConstructionGroup, isHail: boolean, classes: string): Markup {
  const text = use('zod.util.formattingHelper').getNameWithConstructionTime(name)
  const select = action('constructionGroups.select', key)
  return markup`<tr id="assemblyGroup${key}" class="${classes}"><td class="${classes}"${select}>${removeControl(key, isHail)}</td><td
    class="zidAdConstructionText zidAdConstructionGroup ${classes}" role="button" tabindex="-1"${select}>${text}</td></tr>`
}

function divergentTitle(isExpanded: boolean): Markup {
  const [id, icon, title] = isExpanded
    ? ['diversionsHide', 'btnMenuHide', 'vehicleRepair.lbl.hide']
    : ['diversionsShow', 'btnMenuShow', 'vehicleRepair.lbl.show']
  const { getSvgImage } = use('zod.util.formattingHelper')
  return markup`<tr id="${id}" class="zidAdConstructionGroupTitle zidAdDivergentVehiclesTitleRow" role="button" tabindex="-1"
    aria-expanded="${String(isExpanded)}"><td class="zidAdConstructionGroupTitle">${getSvgImage('buttons', icon, { id: 'toggleDivergentGroups', title, cssClass: iconClass() })}</td><td
    class="zidAdConstructionText zidAdConstructionGroupTitle">${message('zozavarudu.lbl.divergentVehicles')}</td></tr>`
}

export const rows = {
  createTableHtml(filter) {
    const { FILTER_ALL, FILTER_NORMAL, FILTER_HAIL, showDiversions } = constructionGroups
    const { hailGroups, hailGroupIds } = vehicleDependentData
    const isExpanded = Boolean(showDiversions[filter])
    const drawn: Markup[] = []
    let count = 0
    let hasTitle = false
    let isHailSeparated = false
    for (const group of filter === FILTER_HAIL ? hailGroups : groupsInView()) {
      const isHail = hailGroupIds.includes(group.key)
      if (isHail && filter === FILTER_NORMAL) continue
      const isDivergent = (group.diversions ?? null) !== null
      const classes = [count % 2 === 0 ? 'zidAdConstructionGroupEven' : 'zidAdConstructionGroupOdd']
      if (isHail && filter === FILTER_ALL && !isHailSeparated && drawn.length > 0) {
        classes.push('zidAdConstructionGroupSeparator')
        isHailSeparated = true
      }
      if (isDivergent && !hasTitle) {
        drawn.push(divergentTitle(isExpanded))
        hasTitle = true
        // The hail groups of divergent vehicles are set apart once more.
        if (!isHail) isHailSeparated = false
      }
      if (isDivergent && !isExpanded) continue
      if (isHail || group.key > 0) drawn.push(groupRow(group, isHail, classes.join(' ')))
      count++
    }
    return markup`${drawn}`
  },
} satisfies Partial<ConstructionGroups>

const titleRow = '.zidAdDivergentVehiclesTitleRow'

/** Fills a table of the list or of the drop-down, each of which folds the groups of divergent vehicles in its own way. */
export function writeRows(table: HTMLElement, filter: GroupFilter, toggle: (filter: GroupFilter) => void): void {
  setMarkup(table, constructionGroups.createTableHtml(filter))
  // Only the focus row is in the tab order.
  for (const button of table.querySelectorAll('button')) button.tabIndex = -1
  table.querySelector(titleRow)?.addEventListener('click', () => toggle(filter))
}

/** Milliseconds until what was drawn anew can be focused. */
export const focusDelay = 100

/** The focus goes to the first group that was unfolded, or to the last one before those that were folded. */
export function focusBesideTitle(table: HTMLElement, isExpanded: boolean): void {
  setTimeout(() => {
    const title = table.querySelector(titleRow)
    const row = isExpanded ? title?.nextElementSibling : title?.previousElementSibling
    constructionGroups.changeFocusedGroup(null, row, false)
  }, focusDelay)
}

/** A tab that lists ready-made items. Each item can become one position, which is edited and removed in the item's row. */
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { inputTypes, type InputType } from '../../../enum/inputTypes.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Dvn, Maybe, RepairCode, RepairPosition } from '../../../model/records.ts'
import { dataTableHelper } from '../../../util/dataTableHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { positionFlagsHelper } from '../../../util/positionFlagsHelper.ts'
import { openEditDialog } from '../controls.ts'
import { createRowButton, initRowTable, repairCodeColumn, type Column, type TableLayout } from '../rowTable.ts'
import { dialog, type BuiltTab, type TabContent } from '../types.ts'

interface Listed {
  rc: RepairCode
  desc: string
}

interface ItemTab<Item> extends TableLayout<Item> {
  /** The ids of container, check box and table begin with it. */
  prefix: string
  /** Part of the ids of a row's buttons. */
  name: string
  type: InputType
  items(): Maybe<readonly Item[]>
  /** Without one an item's position is known by its description. */
  dvnOf?(item: Item): Maybe<Dvn>
  /** The position by which the item was taken elsewhere, and which neither number nor description tells. */
  takenElsewhere?(item: Item): RepairPosition | undefined
  groups?: { id: string; createSelection: typeof inputHelper.createManGroupSelection; of(item: Item): unknown }
  /** Key of a text below the table. */
  tip?: string
  /** Such an item is only listed. */
  isLocked?(item: Item): boolean
  /** Makes the position, which the edit dialog will store. That may take a while, or come to nothing. */
  createPosition(item: Item, done: (position: RepairPosition) => void): void
}

export const codeColumn: Column<Listed> = { ...repairCodeColumn, data: 'rc' }

export const nameColumn: Column<Listed> = {
  data: 'desc',
  title: 'vehicleRepair.lbl.processName',
  className: 'dt-left',
  render: dataTableHelper.renderString,
}

export const newPosition = ({ rc }: Listed, values: Partial<RepairPosition>): RepairPosition =>
  Object.assign(use('zod.controller.positionsController').createNewManualPosition(rc), values)

const typeNames: Partial<Record<InputType, string>> = {
  [inputTypes.GRAPHICAL]: 'default',
  [inputTypes.MANUAL]: 'manual',
  [inputTypes.ADDITIONAL]: 'additional',
  [inputTypes.EXTERNAL]: 'external',
}

/** The message string that says of which kind the position is that holds an item's place. */
function getOtherTypeDesc(type: InputType): string {
  const key = 'vehicleRepair.lbl.positions.exists.otherType'
  return typeNames[type] ? `${key}|${message(`${key}.${typeNames[type]}`)}` : 'vehicleRepair.lbl.positions.exists'
}

const ranks = { inUse: 1, taken: 2, free: 3, locked: 99 }
const allGroups = -1

/** The position may be one that another tab lists too. */
const refreshTables = ({ processNumber }: RepairPosition): void =>
  processNumber ? dialog.updateCommonPosTables() : dialog.updateManPosTables()

function createPanel<Item>({ prefix, groups, tip }: ItemTab<Item>): Markup {
  const existing = message('vehicleRepair.lbl.positions.existing')
  return markup`<div id="${prefix}Selection" class="zidAdItemTab"><div class="zidAdItemFilters">
    <div class="zidAdExtSelInputRowNoLabel">${inputHelper.createCheckbox(`${prefix}Existing`, null, { info: existing, inline: true })}</div>
    ${groups?.createSelection(groups.id, 'zozavarudu.lbl.extendDamage.PositionSelectionFilter', { value: allGroups })}
    </div><table id="${prefix}Table"></table>${tip && markup`<p class="zidAdInputHint">${message(tip)}</p>`}</div>`
}

function initTab<Item extends Listed>(tab: ItemTab<Item>, panel: HTMLElement): BuiltTab {
  const { prefix, name, type, groups } = tab
  const existing = panel.querySelector<HTMLInputElement>(`#${prefix}Existing`)!
  /** Asked anew each time: every save builds the store anew. */
  const storedOf = (item: Item) =>
    positionsData.findPosition(type, tab.dvnOf?.(item), item.desc, item.rc) ?? tab.takenElsewhere?.(item)
  let picks = 0

  function rankOf(item: Item): number {
    if (tab.isLocked?.(item)) return ranks.locked
    const stored = storedOf(item)
    if (!stored) return ranks.free
    return stored.type === type ? ranks.inUse : ranks.taken
  }

  function createButtons(item: Item, index: number): Markup {
    if (tab.isLocked?.(item)) return noMarkup
    const stored = storedOf(item)
    if (stored && stored.type !== type)
      return positionFlagsHelper.createImage('warning', getOtherTypeDesc(stored.type), 24)
    return markup`${stored && createRowButton('editPos', name, index)}${
      !configurationData.readOnly && createRowButton(stored ? 'removePos' : 'addPos', name, index)
    }`
  }

  function edit(item: Item): void {
    if (tab.isLocked?.(item)) return
    const pick = ++picks
    const open = (position: RepairPosition): void => {
      // A late position would push aside what the user has turned to meanwhile.
      if (pick === picks && panel.isConnected && !panel.hidden) openEditDialog(position, refreshTables)
    }
    const stored = storedOf(item)
    if (stored) open(stored)
    else if (!configurationData.readOnly) tab.createPosition(item, open)
  }

  function remove(item: Item): void {
    const stored = storedOf(item)
    if (stored && use('zod.controller.positionsController').removePosition(stored.internalId)) refreshTables(stored)
  }

  function isShown(item: Item): boolean {
    const group = groups ? inputHelper.getIntSel(groups.id) : allGroups
    if (group !== allGroups && Number(groups!.of(item)) !== group) return false
    return !existing.checked || positionsData.doesPositionExist(type, tab.dvnOf?.(item), item.desc, item.rc, true)
  }

  const data = tab.items() ?? []
  const table = initRowTable<Item>({ ...tab, id: `${prefix}Table`, data, createButtons, rankOf, edit, remove })
  table.search.fixed('filters', (_text, item) => isShown(item as Item))
  panel.querySelector('.zidAdItemFilters')!.addEventListener('change', () => table.draw())
  inputHelper.addInputHelpers(panel)
  const redraw = (): void => void table.rows().invalidate('data').draw(false)
  return { table: table as BuiltTab['table'], updateCommonPos: redraw, updateManPos: redraw }
}

export const itemTab = <Item extends Listed>(tab: ItemTab<Item>): TabContent => ({
  create: () => createPanel(tab),
  init: (panel) => initTab(tab, panel),
})

/** What the tables show, column by column. */
import { escapeMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use, type Modules } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { FieldName } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { nameCheckbox } from './rowCells.ts'
import {
  damageScope,
  type Cell,
  type Column,
  type Columns,
  type DamageScope,
  type TableKey,
  type WorkingRow,
} from './types.ts'

const centered = 'dataTableCentered'
const left = 'dataTableLeft'
const right = 'dataTableRight'
/** What a position is about most of all. Where rows are cards it comes first. */
const main = `zidAdDSMainCell ${right}`

/** What counts as long as the input is empty stands there, also that nothing does. Only notes stay below. */
function showInInput(hint: Element, input: HTMLInputElement): void {
  // Both nodes are taken before anything is removed, because childNodes is live and would move up.
  // From "12.50", a line break and a note, "12.50" becomes the placeholder and the note stays.
  const [value, lineBreak] = hint.childNodes
  input.placeholder = value?.textContent ?? ''
  value?.remove()
  lineBreak?.remove()
}

/** Tells what a cell is for where no header stands above it. */
export function completeCell(cell: HTMLElement, title: string): void {
  // Meant for freshly rendered content. On a second pass a note still left in the hint would be
  // its first node and be taken for the value.
  cell.dataset.label = title
  const inputs = cell.querySelectorAll<HTMLInputElement>('input, select')
  for (const input of inputs) input.ariaLabel = title
  // The value -1 stands for no choice, which is shown as a dash.
  for (const none of cell.querySelectorAll('option[value="-1"]')) none.textContent = '–'
  const hints = cell.querySelectorAll('[id$="-defaultPrice"], [id$="-noDefaultPrice"], [id$="-defaultPartNumber"]')
  // Of the possible hints the first in document order that has content is used; empty ones are
  // passed over.
  const hint = [...hints].find((each) => each.hasChildNodes())
  // With several inputs in a cell the hint goes to the first. Without an input it stays where it
  // is, as text.
  if (hint && inputs[0]) showInInput(hint, inputs[0])
  // Has to follow showInInput: a hint that was emptied there now counts as empty, and its parent
  // is hidden with it.
  for (const note of cell.querySelectorAll('.zidAdTableInputHint')) note.parentElement!.hidden = !note.hasChildNodes()
}

/**
 * What differs between columns apart from data, title and renderer. All but the width is passed on
 * to the column unchanged.
 */
interface Layout extends Pick<Column, 'isFixed' | 'thenBy'> {
  /**
   * In pixels: 55 becomes "55px". Left out, the column gets no width of its own, as with the
   * description.
   */
  width?: number
  className: string
}

/** The title is a text. */
const column = (data: string | null, title: string, { width, ...layout }: Layout, render: Cell): Column => ({
  ...layout,
  data,
  title: escapeMarkup(title),
  ...(width !== undefined && { width: `${width}px` }),
  defaultContent: '',
  render: (value: unknown, purpose: string, row: unknown) => render(value as never, purpose, row as WorkingRow),
  // Takes the title unescaped, since it is set as an attribute and not as markup. The escaped one
  // would show its character references there.
  createdCell: (cell) => completeCell(cell, title),
})

/** The table reads texts with character references as markup before it searches them. */
const own =
  (cell: Cell): Cell =>
  (data, purpose, row) => {
    const content = cell(data, purpose, row)
    // "R&D" is handed over as "R&amp;D" and read back as "R&D". For other purposes the content
    // passes unchanged, so markup for display stays intact, and so do values that are not strings.
    return purpose === 'filter' && typeof content === 'string' ? escapeMarkup(content) : content
  }
/**
 * The key and the field come before the three arguments of the table. The method is looked up at
 * each call, not when this module is loaded, because damageScope gets its methods later.
 */
const input = (key: TableKey, field: FieldName): Cell =>
  own((...cell) => damageScope.renderDefaultInputField(key, field, ...cell))

/** The cells that all tables share. */
const shared = () =>
  use('zod.util.dataTableHelper') as unknown as Record<keyof Modules['zod.util.dataTableHelper'], Cell>

/**
 * Its createdCell replaces the one from column, so the cell is named after its row instead of the
 * empty title. The renderer needs no own around it, as these columns are not searched.
 */
const buttons = (width: number, cell: Cell): Column => ({
  ...column(null, '', { width, isFixed: true, className: `zidAdDSButtonCell ${centered}` }, cell),
  createdCell(element, _, row: WorkingRow) {
    nameCheckbox(element, row)
  },
  orderable: false,
  searchable: false,
})
/**
 * Renderers handed over like this one are called without their object, so they must reach the
 * state through damageScope and not through this.
 */
const editButtons = (): Column => buttons(damageScope.getEditColWidth(), damageScope.renderEditButton)
const checkboxes = (): Column => buttons(browserData.mobileMode ? 60 : 40, damageScope.renderSelectionCheckbox)

/**
 * Further columns that decide, in this order, where the values of the sorted column are equal.
 * List only columns the same table has, by their data or, where given, their name.
 */
type ThenBy = NonNullable<Column['thenBy']>

const type = (...thenBy: ThenBy): Column => ({
  ...column(
    'type',
    '',
    { width: 15, isFixed: true, className: `zidAdDSTypeCell ${centered}`, thenBy },
    own(damageScope.renderInputType),
  ),
  // Its pictures need no title, but the hint that sorts by them does.
  ariaTitle: message('vehicleRepair.lbl.positions.origin'),
})
/**
 * Renderers from shared go in as they are, here and below; own is put only around those of
 * damageScope.
 */
const dvn = (...thenBy: ThenBy): Column =>
  column(
    'processNumber',
    message('vehicleRepair.lbl.processNumber'),
    { width: 25, isFixed: true, className: `zidAdDSDvnCell ${centered}`, thenBy },
    shared().renderDvnWithLink,
  )
/**
 * The renderer is a parameter because editable tables pass one with an input, while read-only
 * tables pass the shared one.
 */
const repairCode = (cell: Cell, ...thenBy: ThenBy): Column =>
  column(
    'repairCode',
    message('vehicleRepair.lbl.repairCodeAbbr'),
    { width: 25, isFixed: true, className: `zidAdDSCodeCell ${centered}`, thenBy },
    cell,
  )
const description = (cell: Cell, ...thenBy: ThenBy): Column =>
  column(
    'processName',
    message('vehicleRepair.lbl.description'),
    { className: `zidAdDSNameCell ${left}`, thenBy },
    cell,
  )

/** The columns with which most tables begin. */
const firstColumns = (key: TableKey): Columns => [
  editButtons(),
  type('processNumber', 'processName', 'repairCode'),
  dvn('processName', 'repairCode', 'type'),
  repairCode(
    own((...cell) => damageScope.renderRepairCode(key, 'repairCode', ...cell)),
    'processNumber',
    'processName',
    'type',
  ),
  description(
    own((...cell) => damageScope.renderDescription(key, 'processName', ...cell)),
    'processNumber',
    'repairCode',
    'type',
  ),
]

/** Beside a price it must not be taken for an amount. */
const inPercent = (title: string): string => `${message(title)}\u00a0%`

const discount = (key: TableKey, width: number): Column =>
  column(
    'discountPercentage',
    inPercent('mervalo.lbl.Discount'),
    { width, isFixed: true, className: right },
    input(key, 'discount'),
  )
/**
 * The alignment is fixed here, so callers give only the width and whether it is fixed: the
 * material table fixes it, the lacquer table does not.
 */
const newForOld = (key: TableKey, layout: Omit<Layout, 'className'>): Column =>
  column('nfaPercentage', inPercent('zozavarudu.lbl.nfa'), { ...layout, className: right }, input(key, 'newForOld'))
const workNumber = (key: TableKey): Column =>
  column(
    'workPositionNumber',
    message('vehicleRepair.lbl.processWorkPositionNumber'),
    { width: 60, className: left },
    input(key, 'workNumber'),
  )

/**
 * Repair code and description are rendered with the key 'mat', the columns after them with 'pos',
 * whereas workColumns uses 'pos' throughout. The columns are built at each call, so currency,
 * titles and settings are those of that moment. Without wear calculation the last column is hidden
 * but not dropped, which keeps the number of columns the same.
 */
export const materialColumns = (): Columns => [
  ...firstColumns('mat'),
  column(
    'partNumber',
    message('vehicleRepair.lbl.sparePartNumber'),
    { width: 55, className: left },
    own((...cell) => damageScope.renderPartNumber('pos', ...cell)),
  ),
  column(
    'amount',
    message('vehicleRepair.lbl.processCount'),
    { width: 76, isFixed: true, className: right },
    input('pos', 'amount'),
  ),
  column(
    'price',
    `${message('vehicleRepair.lbl.sparePartsPrice')} / ${localizationData.currency}`,
    { width: 80, className: main },
    own((...cell) => damageScope.renderPrice('pos', ...cell)),
  ),
  discount('pos', 100),
  newForOld('pos', { width: 100, isFixed: true }),
  {
    ...column(
      'wearGroup',
      message('vehicleRepair.lbl.wear'),
      { width: 70, className: left },
      own((...cell) => damageScope.renderWearGroup('pos', 'wearGroup', ...cell)),
    ),
    visible: configurationData.wearCalculation,
  },
]

/**
 * The field serves both as the property of the row and as the input. The title is only the end of
 * the message key, and it differs from the field: 'workingLevel' for 'workLevel'.
 */
const workInput = (field: 'workLevel' | 'workType', title: string, layout: Omit<Layout, 'className'>): Column =>
  column(
    field,
    message(`zozavarudu.lbl.extentOfDamage.dataGrid.header.${title}`),
    { ...layout, className: centered },
    input('pos', field),
  )

export const workColumns = (): Columns => [
  ...firstColumns('pos'),
  workNumber('pos'),
  column(
    'time',
    message('zozavarudu.lbl.timeType.header'),
    { width: 100, className: main },
    own((...cell) => damageScope.renderWorkTime('pos', ...cell)),
  ),
  workInput('workLevel', 'workingLevel', { width: browserData.mobileMode ? 80 : 35, isFixed: true }),
  workInput('workType', 'workingType', { width: 35 }),
]

export const spotColumns = (): Columns => [
  ...firstColumns('spot'),
  column(
    'spotCount',
    message('zozavarudu.lbl.extendedPartSelection.plasticRepair.count'),
    { width: 50, isFixed: true, className: right },
    input('spot', 'spotCount'),
  ),
]

/**
 * Does not start with firstColumns, since there is no repair code here; the sort orders leave it
 * out too. Dents and time are shown by renderers of their own instead of the default input.
 */
export const hailColumns = (): Columns => [
  editButtons(),
  type('processNumber', 'processName'),
  dvn('processName'),
  description(
    own((...cell) => damageScope.renderDescription('hail', 'processName', ...cell)),
    'processNumber',
  ),
  column(
    'methodName',
    message('zozavarudu.lbl.hailDamagePressMethod'),
    { width: 80, className: left, thenBy: ['processNumber', 'processName'] },
    shared().renderString,
  ),
  column(
    'dentsCount',
    message('zozavarudu.lbl.hailDamagePressDentsCount'),
    { width: 50, className: right },
    own(damageScope.renderDentsCountRO),
  ),
  column(
    'time',
    message('zozavarudu.lbl.timeType.header'),
    { width: 60, className: right },
    own(damageScope.renderHailTimeRO),
  ),
]

/**
 * Two columns read processNumber: one shows the number, the other the part name found by it. The
 * second is therefore given the name 'partName', under which the sort orders refer to it.
 */
export const goodwillColumns = (): Columns => [
  editButtons(),
  type('processNumber', 'partName'),
  dvn('partName'),
  {
    ...column(
      'processNumber',
      message('zozavarudu.lbl.hailDamageSparepartName'),
      { width: 200, isFixed: true, className: left, thenBy: ['processNumber'] },
      own(damageScope.renderPartNameByDvn),
    ),
    name: 'partName',
  },
  description(shared().renderString, 'processNumber', 'partName'),
  column(
    'time',
    message('vehicleRepair.lbl.time'),
    { width: 60, isFixed: true, className: right },
    own(damageScope.renderTimeRO),
  ),
]

/** The columns of positions that can only be removed. */
const readOnlyColumns = (): Columns => [
  checkboxes(),
  type('processNumber', 'repairCode', 'processName'),
  dvn('repairCode', 'processName'),
  repairCode(shared().renderRepairCode, 'processNumber', 'processName'),
  description(shared().renderString, 'processNumber', 'repairCode'),
]

const parentTitle = (name: string): string => message(`zozavarudu.lbl.extentOfDamage.dataGrid.header.${name}`)

/**
 * The two parent columns name each other first in their sort orders. Rows with the same parent
 * number are thus ordered by parent repair code and only then by their own number, so that what
 * belongs to one parent stays together.
 */
export const removedColumns = (): Columns => [
  ...readOnlyColumns(),
  column(
    'parentProcessNumber',
    parentTitle('parentNumber'),
    { width: 55, className: centered, thenBy: ['parentRepairCode', 'processNumber', 'repairCode', 'processName'] },
    shared().renderDvnWithLink,
  ),
  column(
    'parentRepairCode',
    parentTitle('parentRc'),
    { width: 45, className: centered, thenBy: ['parentProcessNumber', 'repairCode', 'processNumber', 'processName'] },
    shared().renderRepairCode,
  ),
  column(
    'removedCombi',
    parentTitle('removedCombi'),
    { width: 45, className: left, thenBy: ['processNumber', 'processName', 'repairCode'] },
    own(damageScope.renderRemovedCombi),
  ),
]

export const invalidColumns = (): Columns => [
  ...readOnlyColumns(),
  column(
    'price',
    message('vehicleRepair.lbl.sparePartsPrice'),
    { width: 80, className: right },
    own(damageScope.renderPriceRO),
  ),
  column('time', message('vehicleRepair.lbl.time'), { width: 80, className: right }, own(damageScope.renderTimeRO)),
]

const lacquerLevelTitle = (): string => message('zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel')

/** Material is only entered where it is calculated apart from the work, by surface or points. */
function hasLacquerMaterial(): boolean {
  // Without a selected factor the result is false and the material column stays hidden. A
  // calculationType of 0 with a materialMode of 1 hides it as well.
  const factor = activityRelatedData.getSelectedLacquerFactor()
  return factor?.calculationType === 0 && factor.materialMode === 0
}

function lacquerMaterialTitle(): string {
  // Only with the manufacturer's method is an area entered, so only then does the title name a
  // unit, in brackets after the text.
  if (activityRelatedData.getLacquerMethod() !== 'manufacturer')
    return message('mervalo.lbl.repairWageLacquerMaterialTitle')
  return `${message('vehicleRepair.lbl.lacquerPaintArea')} (${vehicleDependentData.unitLacquerMaterialManufacturer})`
}

/** The level as it was entered, and the inputs that belong to it in one text. */
const spanishColumns = (
  level: 'lacquerLevelCz' | 'lacquerLevelCesvi',
  summary: 'renderLacquerDataCz' | 'renderLacquerDataCesvi',
): Columns => [
  ...firstColumns('lacquer'),
  column(
    level,
    lacquerLevelTitle(),
    { width: 40, className: left },
    own((...cell) => damageScope.renderDefaultInputFieldRo('lacquer', level, ...cell)),
  ),
  column(
    null,
    message('solvenra.lbl.summary.lacquer.title'),
    { width: 100, className: left },
    own((...cell) => damageScope[summary]('lacquer', ...cell)),
  ),
]

/**
 * Unlike the other column sets these become methods of damageScope. Whether the material column is
 * visible is settled when the columns are built; a factor selected later shows only after they are
 * built again.
 */
export const lacquerColumns = {
  getColumnsLacquerDefault: () => [
    ...firstColumns('lacquer'),
    workNumber('lacquer'),
    column(
      'lacquerLevel',
      lacquerLevelTitle(),
      { width: 30, className: `zidAdDSMainCell ${centered}` },
      input('lacquer', 'lacquerLevel'),
    ),
    {
      ...column(
        'lacquerMaterial',
        lacquerMaterialTitle(),
        { width: 30, className: centered },
        own((...cell) => damageScope.renderLacquerMaterial('lacquer', 'lacquerMaterial', ...cell)),
      ),
      visible: hasLacquerMaterial(),
    },
    column(
      'time',
      message('zozavarudu.lbl.timeType.header'),
      { width: 50, className: main },
      own((...cell) => damageScope.renderLacquerTime('lacquer', 'lacquerTime', ...cell)),
    ),
    discount('lacquer', 70),
    newForOld('lacquer', { width: 70 }),
  ],
  // Level and summary must belong to the same system; the types would also accept a mixed pair.
  getColumnsLacquerCz: () => spanishColumns('lacquerLevelCz', 'renderLacquerDataCz'),
  getColumnsLacquerCesvi: () => spanishColumns('lacquerLevelCesvi', 'renderLacquerDataCesvi'),
  getColumnsLacquerMin: () => firstColumns('lacquer'),
} satisfies Partial<DamageScope>

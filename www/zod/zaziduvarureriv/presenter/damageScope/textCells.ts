/*
 * Renders the cells of the damage scope tables that mainly show text. DataTables asks for a cell
 * once for each purpose: for display the renderers mostly answer markup, for sorting and searching
 * a plain value. Descriptions may turn into inputs when the row can be edited. The lacquer and
 * wear cells first choose which fields or details apply to the row, join them to lines and pass
 * the text through asText().
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { isSet } from '../../../global/values.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import type { FieldName } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { positionFlagsHelper } from '../../util/positionFlagsHelper.ts'
import { contextOf, draw, plainValue, register } from './fields.ts'
import { hasDvn, onlyTime } from './rows.ts'
import { damageScope, type CellContent, type DamageScope, type TableKey, type WorkingRow } from './types.ts'

const textCell = (content: Markup | string): Markup => markup`<div class="zidAdTableText">${content}</div>`

/** A text that is the same for all purposes. */
const asText = (text: string, purpose: string): CellContent =>
  purpose === 'display' ? textCell(formattingHelper.escapeQuotes(text)) : text

/**
 * Parsed inside a template element, whose content is inert: images in it are not loaded while the
 * text is read.
 */
const plainText = (content: Markup): string => {
  const template = document.createElement('template')
  template.innerHTML = content.toString()
  return template.content.textContent.trim()
}

/** The field in which a description is changed; null where it is only shown. */
function descriptionField(key: TableKey, row: WorkingRow): 'partName' | 'processNameDamageScope' | null {
  // A description can only be changed if the row has no catalogue number or was named by hand, and
  // if editing is allowed.
  const isNamedByHand = !hasDvn(row) || row.isManualName === true
  if (!isNamedByHand || !damageScope.isEditAllowed(row, 'processName')) return null
  // Among the material a part name that is not blank takes precedence over the process name.
  return key === 'mat' && row.partName?.trim() ? 'partName' : 'processNameDamageScope'
}

/** Stands for the input among the work, which checks and stores the description. */
const twinInput = ({ _index, processName }: WorkingRow): Markup =>
  markup`<input type="text" id="zidAdDS_mat_${_index}-processNameDamageScope" value="${processName}" maxlength="1000"
    class="zidAdDialogInput zidAdExtSelText zidAdInputTableCell" autocomplete="off">`

function drawDescription(key: TableKey, row: WorkingRow): Markup {
  const field = descriptionField(key, row)
  if (!field) return textCell(formattingHelper.formatPartName(row.processName, row.zodInfo))
  if (field === 'processNameDamageScope' && key === 'mat' && row._table === 'pos') return twinInput(row)
  register(field, key, row)
  return draw(field, key, row)
}

const onlyTimeHint = ({ workType }: WorkingRow): string =>
  workType === onlyTime ? `(${message('zozavarudu.lbl.extentOfDamage.dataGrid.header.workPositionWithOnlyTime')})` : ''

/** One line for each field: its label and its value. */
const linesOf = (fields: readonly FieldName[], key: TableKey, row: WorkingRow): string =>
  fields
    .map((field) => {
      const value = damageScope.getFieldValue(field, key, row)
      const { label, decimals } = contextOf(field, key, row).fieldData
      // Numbers are formatted only where the field states its decimals; other values are written
      // as they are.
      const written =
        typeof value === 'number' && isSet(decimals) ? formattingHelper.formatFloat(value, decimals) : value
      return `${formattingHelper.formatMessage(label) ?? ''}${colon()} ${field === 'lacquerTimeSpain' ? lacquerTime(value) : (written ?? '')}`
    })
    .join('\n')

/**
 * Used by linesOf() above, which works because that is called only after the module has been
 * evaluated.
 */
const lacquerTime = (value: CellContent): string =>
  `${formattingHelper.formatTime(value as number | null, true)} ${formattingHelper.getDefaultTimeUnitsLabel(true)}`

/**
 * Also the fallback for both lacquer methods below, when a row has no level.
 */
const enteredByHand: FieldName[] = ['lacquerMaterialSpain', 'lacquerTimeSpain']
const czMeasures: FieldName[] = ['lacquerSurfaceCz', 'lacquerScratchLengthCz']

/** What is entered on each level. Measures that nobody has entered are left out. */
const czFields: Record<string, FieldName[]> = {
  R: czMeasures,
  SI: ['lacquerFinishCzReplace'],
  SN: ['lacquerFinishCzReplace'],
  RP: ['lacquerFinishCzOverhaul', ...czMeasures],
}

function cesviFields({ processNumber, lacquerLevel }: WorkingRow): FieldName[] {
  const cesviType = selectablePartsData.partsByDvn[processNumber ?? 0]?.cesviType
  // Without a level or a known type, only what was entered by hand can be shown. With both, 'P'
  // shows the finish and 'R' the difficulty; other types give no line at all.
  if (!isSet(lacquerLevel) || !cesviType) return enteredByHand
  if (cesviType === 'P') return ['lacquerFinishCesvi']
  return cesviType === 'R' ? ['lacquerDifficultyCesvi'] : []
}

/**
 * Compared as text, since renderWearGroup() turns the group into a string first.
 */
const noWear = '1'

const years = (count: number): string =>
  count.toLocaleString(document.documentElement.lang || 'en', { style: 'unit', unit: 'year', unitDisplay: 'long' })

function wearDetails({ wearAdditional, wearAge, wearMileage }: WorkingRow): string {
  const { formatFloat, formatInteger } = formattingHelper
  // Missing values become false and are filtered out before joining, so no separator is left over.
  // With everything set the order is percentage, then age / mileage.
  const use = [
    isSet(wearAge) && years(wearAge),
    isSet(wearMileage) && `${formatInteger(wearMileage)} ${message('vehicleRepair.lbl.km')}`,
  ]
  return [isSet(wearAdditional) && `${formatFloat(wearAdditional, 1)}%`, use.filter(Boolean).join(' / ')]
    .filter(Boolean)
    .join(', ')
}

const timeWithUnit = (hours: number): string =>
  `${formattingHelper.formatTimeUnits(hours)} ${formattingHelper.getDefaultTimeUnitsLabel(false)}`

/** Values that were entered instead of calculated have a star. */
export function hailTime({ price, time, manualWorkTime, prePressTime }: Partial<RepairPosition>): string {
  // manualWorkTime tells here which entry counts: 2 the price, 1 the time, and either when it is
  // not set. With price 80, time 2 and kind 1 the time is shown; without a kind the price wins, as
  // it is asked first.
  const isBy = (kind: number) => !isSet(manualWorkTime) || manualWorkTime === kind
  if (isSet(price) && isBy(2)) return `* ${formattingHelper.formatCurrency(price)} ${localizationData.currency}`
  if (isSet(time) && isBy(1)) return `* ${timeWithUnit(time)}`
  // The pre-press time is the last resort and has no star.
  return isSet(prePressTime) ? timeWithUnit(prePressTime) : ''
}

const suppressions: Record<string, string> = {
  1: 'vehicleRepair.lbl.calculationResultPageProtocolSpareLogik',
  2: 'vehicleRepair.lbl.calculationResultPageProtocolWorkLogik',
  3: 'vehicleRepair.lbl.calculationResultPageProtocolLacquerLogik',
}

function reasonOfRemoval(combination: unknown): string {
  // The blank reaches only sorting and searching, since renderRemovedCombi() handles an unset
  // value for display itself. A value without a known reason shows as '?'.
  if (!isSet(combination)) return ' '
  const key = suppressions[String(combination)]
  return key ? message(key) : '?'
}

export const textCells = {
  renderRepairCode(_key, _field, code: string | null, purpose) {
    // A missing or blank code gives an empty cell for every purpose, so no message is looked up
    // for it.
    if (!code?.trim()) return ''
    const text = message(`zozavarudu.lbl.repairCodes.${code}`)
    if (purpose !== 'display') return text
    return markup`<div class="zidAdTableText" data-title="${message(`zozavarudu.lbl.repairCodes.info.${code}`)}">${text}</div>`
  },

  renderDescription(key, _field, name: string | null, purpose, row) {
    const formatted = () => formattingHelper.formatPartName(name, row.zodInfo)
    // Sorting goes by the formatted name alone; hint and flags would disturb the order.
    if (purpose === 'sort') return plainText(formatted())
    const flags = positionFlagsHelper.getFlagImages(row, damageScope.iconSize)
    const hint = onlyTimeHint(row)
    // The hint and the text of the flags are part of what is searched, so rows can be found by
    // them too.
    if (purpose !== 'display') return [name, hint, plainText(flags)].filter(Boolean).join(' ')
    return markup`${drawDescription(key, row)}${hint && markup`<div class="zidAdInputHint">${hint}</div>`}${
      !flags.isEmpty && markup`<div class="zidAdDSFlags">${flags}</div>`
    }`
  },

  renderDefaultInputFieldRo(key, field, _, purpose, row) {
    // Other purposes get the raw value, so numbers are not sorted as text.
    const value = damageScope.getFieldValue(field, key, row)
    return purpose === 'display' ? textCell(markup`${value}`) : value
  },

  renderLacquerDataCz(key, _, purpose, row) {
    const { piezasOP } = row
    // A level that is not in czFields gives no lines. For 'RP' with only the surface entered, the
    // overhaul finish and the surface remain and the scratch length is dropped.
    const fields = isSet(piezasOP) ? (czFields[piezasOP] ?? []) : enteredByHand
    const isShown = (field: FieldName) => !czMeasures.includes(field) || isSet(plainValue(field, key, row, null))
    return asText(linesOf(fields.filter(isShown), key, row), purpose)
  },

  // A row without a catalogue number stays empty for every purpose.
  renderLacquerDataCesvi: (key, _, purpose, row) =>
    hasDvn(row) ? asText(linesOf(cesviFields(row), key, row), purpose) : '',

  renderWearGroup(_key, _field, data: string | number | null, purpose, row) {
    // A missing group counts as 6. Sorting and searching get the bare group, not its translated
    // label.
    const group = String(data ?? 6)
    if (purpose !== 'display') return group
    const details = group === noWear ? '' : wearDetails(row)
    return asText([message(`zozavarudu.lbl.wearGroup.${group}`), details].filter(Boolean).join('\n'), purpose)
  },

  renderHailTimeRO: (_, purpose, row) => asText(hailTime(row), purpose),
  renderDentsCountRO: (count: number | null, purpose, { dentsCountDisplay }) =>
    purpose === 'display' ? asText(dentsCountDisplay ?? '', purpose) : count,
  renderPartNameByDvn(dvn: number | null, purpose, row) {
    const name = selectablePartsData.partsByDvn[dvn ?? 0]?.desc ?? ''
    // An empty name ends here as well, so only real names are formatted for display.
    if (purpose !== 'display' || !name) return asText(name.replace('@', ' / '), purpose)
    return textCell(formattingHelper.formatPartName(name, row.zodInfo))
  },
  // Sorting gets the number itself, so 10 hours come after 9; as text they would come before.
  renderTimeRO: (hours: number | null, purpose) =>
    purpose === 'display' ? asText(isSet(hours) ? timeWithUnit(hours) : '', purpose) : hours,
  // As with times, the formatted price is for display only.
  renderPriceRO: (price: number | null, purpose) =>
    purpose === 'display' ? asText(formattingHelper.formatCurrency(price), purpose) : price,
  renderRemovedCombi: (combination, purpose) =>
    // Where rows are cards, a cell without a text is left out.
    isSet(combination) || purpose !== 'display' ? asText(reasonOfRemoval(combination), purpose) : textCell(''),
} satisfies Partial<DamageScope>

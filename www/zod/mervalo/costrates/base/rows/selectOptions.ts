/** The entries of a select. */
import { message } from '../../../../global/zavInstance.ts'
import type { OptionData, SelectItem, SelectItemGroup } from '../records.ts'
import type { Descriptor, ElementModel, OptionEntry, SelectModel } from '../types.ts'
import { getPlainText, getTextValue, isBlank, isModeValue } from '../values.ts'

function parsed(text: string): { typeVin?: string; datastyle?: string; dataclass?: string } | null {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Only a type that was read from the VIN has an icon. Its file name becomes part of a style, so it must be a plain one. */
function optionDataOf({ optData }: SelectItem): OptionData | undefined {
  if (typeof optData !== 'string') return optData
  const { typeVin, datastyle: icon = '', dataclass } = parsed(optData) ?? {}
  if (typeVin !== 'J' || !/^\w[\w.-]*$/.test(icon)) return {}
  const root = globalThis.remoteStaticServer?.css ?? '/zod/'
  return { datastyle: `background-image: url(${root}global/img/16/${icon})`, dataclass, hasTypeVin: true }
}

const isSelectModel = (value: unknown): value is SelectModel => isModeValue(value) && 'selectedItem' in value

type SelectKeys = Pick<
  Descriptor,
  'type' | 'isMutipleSelect' | 'withoutNoValOption' | 'wihtOptionGroup' | 'selectValue'
>

/** A stored key that is no longer offered gets an entry of its own, so that it stays until the user chooses another. */
export function getComboValue(keys: SelectKeys, value: unknown): ElementModel {
  const { selectedItem, allItems = [] }: SelectModel = isSelectModel(value) ? value : { selectedItem: value }
  const editable = keys.type === 'editableSelect'
  const isMutipleSelect = keys.type === 'multipleSelect' || keys.isMutipleSelect
  const chosen = editable ? [] : [getPlainText(selectedItem)].flat().filter((key) => !isBlank(key))
  const chosenKeys = chosen.map(String)

  const createOptoins = (items: readonly SelectItem[]): OptionEntry[] =>
    items.map((item) => ({
      key: item.key,
      value: item.value,
      optData: optionDataOf(item),
      ...(chosenKeys.includes(String(item.key)) && { selected: true }),
    }))

  const groups = keys.wihtOptionGroup ? (allItems as SelectItemGroup[]) : []
  const items = keys.wihtOptionGroup ? [] : (allItems as SelectItem[])
  const offered = [...items, ...groups.flatMap(({ options }) => options)].map(({ key }) => String(key))
  const gone = chosenKeys.filter((key) => !offered.includes(key)).map((key) => ({ key, value: key }))
  const hasNoVal = !editable && !isMutipleSelect && !keys.withoutNoValOption
  return {
    type: keys.type === 'multipleSelect' ? 'multipleSelect' : 'select',
    editable,
    isMutipleSelect,
    selectValue: editable ? getTextValue({ value: keys.selectValue }) : '',
    noVal: hasNoVal ? { key: '', value: message('common.lbl.pleaseSelect') } : null,
    options: createOptoins([...gone, ...items]),
    optionGroups: groups.map(({ id, group, options }) => ({ id, group, options: createOptoins(options) })),
  }
}

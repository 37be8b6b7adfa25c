/** What a data field's element says about the field, and how the settings complete that. */
import type { FieldSettings } from '../config.ts'
import { entryOf } from '../plugin.ts'

/**
 * Where each member is stored on the element. `fieldName` is missing here because it is written as
 * the element's text. Stored texts depend on these names, so renaming one makes older elements
 * lose that value when read.
 */
const attributes = {
  xpath: 'data-xpath',
  categoryName: 'data-category',
  categoryKey: 'data-category-key',
  fieldDataType: 'data-type',
  fieldDataFormat: 'data-format',
  fieldDetailElement: 'data-detail_element',
  fieldDetailDepending: 'data-depending_on',
  fieldDetailFilter: 'data-detail_filter',
  fieldHeight: 'data-height',
} as const
type Attribute = keyof typeof attributes
const members = Object.keys(attributes) as Attribute[]

export type FieldData = Record<Attribute | 'fieldName', string>
type Settings = Partial<FieldSettings>

export const keyOfCategory = (settings: Settings, name: string | undefined): string =>
  entryOf(settings.group_translation_to_key_mappings, name) ?? ''

/**
 * The entry for a category holds nested lists, which become one list of names. An unknown category
 * gives an empty list.
 */
export const fieldNamesIn = (settings: Settings, key: string): string[] => (entryOf(settings.fields, key) ?? []).flat()

/**
 * Members that the settings lack become empty strings. The `xpath` table has joined keys, such as
 * "car_Model" for the field "Model" of category "car"; the other tables are nested by category and
 * then by field.
 */
export function describeField(settings: Settings, categoryName: string, fieldName: string): FieldData {
  const categoryKey = keyOfCategory(settings, categoryName)
  const from = (table?: FieldSettings['heights']): string => entryOf(entryOf(table, categoryKey), fieldName) ?? ''
  return {
    categoryName,
    categoryKey,
    fieldName,
    xpath: entryOf(settings.xpaths, `${categoryKey}_${fieldName}`) ?? '',
    fieldDataType: from(settings.datatypes),
    fieldDataFormat: from(settings.dataformats),
    fieldDetailElement: from(settings.detailselement),
    fieldDetailDepending: from(settings.dependingon),
    fieldDetailFilter: from(settings.detailfilter),
    fieldHeight: from(settings.heights),
  }
}

export function firstField(settings: Settings): FieldData {
  const category = settings.categories?.[0]?.[0] ?? ''
  return describeField(settings, category, fieldNamesIn(settings, keyOfCategory(settings, category))[0] ?? '')
}

/** The field with its names in today's language; nothing for a field that the settings don't know. */
export function readField(settings: Settings, element: HTMLElement): FieldData | undefined {
  const stored = (member: Attribute): string => element.getAttribute(attributes[member]) ?? ''
  const first = firstField(settings)
  const xpath = stored('xpath') || first.xpath
  const fieldName = entryOf(settings.fields_xpath_to_translation_mappings, xpath)
  // A stored category name is translated to its key; if the settings don't know that name, the
  // stored key is used. Without a stored name, the first category counts.
  const categoryKey = stored('categoryName')
    ? keyOfCategory(settings, stored('categoryName')) || stored('categoryKey')
    : first.categoryKey
  // The same table is read in both directions: with a name it gives the key, with a key the name.
  // It has to hold both kinds of entries.
  const categoryName = entryOf(settings.group_translation_to_key_mappings, categoryKey)
  if (fieldName === undefined || categoryName === undefined) return undefined

  const field = describeField(settings, categoryName, fieldName)
  // Stored values win over the settings, which only fill what is empty. This also brings back the
  // old category name, so the current names are put over it in the result.
  for (const member of members) field[member] = stored(member) || field[member]
  return { ...field, xpath, categoryName, categoryKey }
}

/**
 * Without `hasHeight`, a height that the element already has is neither changed nor removed.
 */
export function writeField(element: HTMLElement, field: FieldData, hasHeight: boolean): HTMLElement {
  for (const member of members)
    if (hasHeight || member !== 'fieldHeight') element.setAttribute(attributes[member], field[member])
  element.title = field.xpath
  element.textContent = field.fieldName
  return element
}

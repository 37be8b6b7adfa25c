import type { FieldSettings } from '../../../richText/config.ts'

interface TextBlockField {
  name: string
  xpath: string
  datatype: string
  resizable?: boolean | null
  format?: string | null
  detail_element?: string | null
  depending_on?: string | null
  detail_filter?: string | null
}

/** Data fields that a text can refer to, named in the language that was asked for. */
export interface TextBlockFieldCategory {
  name: string
  group_translation_key: string
  /** Its names in all languages. */
  group_name_translations?: string[]
  fields?: TextBlockField[]
}

/** For keys that come from outside: "constructor" is a name like any other. */
export const tableOf = <Value>(entries: (readonly [string, Value])[]): Record<string, Value> =>
  Object.assign(Object.create(null), Object.fromEntries(entries))

function namesAndKeys(categories: TextBlockFieldCategory[]): Record<string, string> {
  const mappings = tableOf<string>([])
  for (const { name, group_translation_key: key, group_name_translations } of categories) {
    mappings[key] = name
    for (const text of group_name_translations ?? []) {
      const old = mappings[text]
      if (old && old !== key) {
        console.warn(`Duplicate mapping found for category translation: ${text}. This will lead to incorrect behavior.`)
        console.warn(
          `group_translation_key: ${old} + trans: ${text} has now been replaced by: group_translation_key: ${key} + trans: ${text}.`,
        )
      }
      mappings[text] = key
    }
  }
  return mappings
}

/** The categories in the form in which the editor's data fields read them. */
export function fieldSettingsOf(categories: TextBlockFieldCategory[] = []): FieldSettings {
  const groups = categories.map(({ group_translation_key, fields }) => [group_translation_key, fields ?? []] as const)
  const all = groups.flatMap(([key, fields]) => fields.map((field) => ({ ...field, key })))
  const byField = <Value>(read: (field: TextBlockField) => Value) =>
    tableOf(groups.map(([key, fields]) => [key, tableOf(fields.map((field) => [field.name, read(field)]))]))

  return {
    categories: categories.map(({ name }) => [name]),
    group_translation_to_key_mappings: namesAndKeys(categories),
    fields: tableOf(groups.map(([key, fields]) => [key, fields.map(({ name }): [string] => [name])])),
    fields_xpath_to_translation_mappings: tableOf(all.map(({ xpath, name }) => [xpath, name])),
    xpaths: tableOf(all.map(({ key, name, xpath }) => [`${key}_${name}`, xpath])),
    fieldsResizable: byField(({ resizable }) => resizable || false),
    heights: byField(() => ''),
    datatypes: byField(({ datatype }) => datatype),
    dataformats: byField(({ format }) => format || ''),
    detailselement: byField(({ detail_element }) => detail_element || ''),
    // Crossed on purpose: stored letters carry the two values this way round.
    detailfilter: byField(({ depending_on }) => depending_on || ''),
    dependingon: byField(({ detail_filter }) => detail_filter || ''),
  }
}

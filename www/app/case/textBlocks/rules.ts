/** The rule of a text block says when the server uses it. The app only converts, words and searches. */
import { clone } from '../../entities/paths.ts'
import type { I18nService } from '../../shell/i18nService.ts'
import { readIso } from '../dates.ts'

/** Group codes from here downwards never go to the server. */
export const CODE_NEW_THRESHOLD = -5

/**
 * A choice in a select box: the code for the server and the word for the user.
 */
interface Entry {
  code: string
  value: string
}

/**
 * Holds one condition in two forms at once. The server reads `comparison_operator`,
 * `condition_connector` and `comparison_value`; the editor works on `operator`, `condition` and
 * `rule`. `convert` carries values from one set to the other.
 */
export interface Condition {
  field?: { name?: string; datatype?: string }
  comparison_operator?: string
  /** Joins it to the condition before it. */
  condition_connector?: string
  comparison_value?: unknown
  /** The same three, while they are being edited. */
  operator?: Entry
  condition?: Entry
  rule?: unknown
}
export interface Rule {
  conditions?: Condition[]
}

/** Group and type are texts on the server, and records while the block is being edited. */
interface BlockData {
  group?: string | { group?: string; group_code?: number }
  group_code?: number
  type?: string | Partial<Entry>
  type_code?: string
  rule?: Rule | null
  [member: string]: unknown
}

/**
 * Only text members are searched; a number or record in one of them counts as no match.
 */
type Searched = { id: string | number } & Partial<Record<'group' | 'key' | 'preview' | 'title' | 'type', unknown>>
/** True means hidden. */
type Hidden = Record<string, boolean>

const equality = ['EQUAL', 'NOT_EQUAL']
const ordering = ['LESS_THAN', 'LESS_THAN_OR_EQUAL', 'GREATER_THAN', 'GREATER_THAN_OR_EQUAL']
// The double S is the server's.
const textual = ['CONTAINS', 'STARTSWITH', 'ENDSSWITH', 'IS_EMPTY', 'IS_NOT_EMPTY']
/**
 * Without the four comparisons of size, for types whose values are only compared as equal or as
 * text.
 */
const unordered = [...equality, ...textual]
const ordered = [...equality, ...ordering, ...textual]

/**
 * Which operators a condition may use, by the type of its field. The keys are also the source of
 * `fieldTypes`, so a new type is added here only.
 */
const fieldTypesOperatorMapping = {
  CODEVALUE: unordered,
  TIMESTAMP: ordered,
  DECIMAL: ordered,
  ENUM: ordered,
  INTEGER: unordered,
  TEXT: unordered,
  BOOLEAN: ['EQUAL'],
  OBJECT: unordered,
  ENUMLIST: unordered,
}
/**
 * Maps each type to its own name, so code can write `fieldTypes.BOOLEAN` and a misspelt type does
 * not compile.
 */
const fieldTypes = Object.fromEntries(Object.keys(fieldTypesOperatorMapping).map((type) => [type, type])) as {
  [Type in keyof typeof fieldTypesOperatorMapping]: Type
}

const entryIn = (table: Entry[], code: string | undefined) => table.find((entry) => entry.code === code)

/**
 * Gives a value the form that its field type needs: a boolean without a value becomes false, and a
 * timestamp becomes a Date, from milliseconds or ISO text. Empty values, dates and other types
 * pass unchanged, so a second run does no harm.
 */
function typed(value: unknown, datatype: string | undefined): unknown {
  if (datatype === fieldTypes.BOOLEAN) return value || false
  if (datatype !== fieldTypes.TIMESTAMP || !value || value instanceof Date) return value
  const date = typeof value === 'number' ? new Date(value) : readIso(value)
  // An invalid date would reach the server as null.
  return Number.isNaN(date.getTime()) ? value : date
}

/**
 * A term is a regular expression where it can be one, so `^park` finds only texts that start so. A
 * half-typed one such as `(` throws in the constructor and is then searched as plain text. Both
 * ways ignore case, and an empty term matches each text.
 */
function matcherOf(term: string): (text: string) => boolean {
  try {
    const expression = new RegExp(term, 'i')
    return (text) => expression.test(text)
  } catch {
    return (text) => text.toLowerCase().includes(term.toLowerCase())
  }
}

/**
 * Writes into the two records it is given and returns nothing. Entries for blocks that are no
 * longer in the groups are left as they are.
 */
function filter(
  groups: { id: string | number; entries?: Searched[] }[],
  searchTerm: string,
  filterGroup: Hidden,
  filterBlock: Hidden,
): void {
  const matches = matcherOf(searchTerm.trim())
  for (const { id: groupId, entries = [] } of groups) {
    // A group is hidden until one of its blocks is found, so an empty group stays hidden even with
    // an empty term.
    filterGroup[groupId] = true
    for (const { id, group, key, preview, title, type } of entries) {
      const isFound = [group, key, preview, title, type].some(
        (text) => typeof text === 'string' && text && matches(text),
      )
      filterBlock[id] = !isFound
      if (isFound) filterGroup[groupId] = false
    }
  }
}

/**
 * The words are translated once, when this is called; after a change of language it has to be
 * called again.
 */
export function textBlockRules({ translate, qvDate }: Pick<I18nService, 'translate' | 'qvDate'>) {
  const word = (name: string): string => translate(`settings.textBlocks.edit.label.rules.${name}`)
  const condition_connectors = ['OR', 'AND'].map((code) => ({ code, value: word(`connector.${code}`) }))
  const comparison_operators = [
    { code: '0', value: word('none') },
    ...ordered.map((code) => ({ code, value: word(`operator.${code}`) })),
  ]

  // Changes the condition in place, so it must be given part of a copy, as `formatTextBlockObject`
  // does.
  function convert(condition: Condition, toBE: boolean): void {
    if (toBE) {
      // What was never edited stays as the server has it.
      if (condition.operator) condition.comparison_operator = condition.operator.code
      if (condition.condition) condition.condition_connector = condition.condition.code
      // Asks for the member and not for its value, so a value that was emptied or set to false
      // also replaces the earlier one.
      if ('rule' in condition) condition.comparison_value = condition.rule
    } else {
      // A choice already made in the editor is kept. The entry is cloned, since the tables are
      // shared by all conditions and an edit would otherwise change the choices themselves.
      condition.operator ||= clone(entryIn(comparison_operators, condition.comparison_operator))
      condition.condition ||= clone(entryIn(condition_connectors, condition.condition_connector))
      condition.rule ||= condition.comparison_value
    }
    // Runs after the values were carried over, so both forms get the same type in either
    // direction.
    for (const member of ['rule', 'comparison_value'] as const)
      condition[member] = typed(condition[member], condition.field?.datatype)
  }

  // Words one condition, for example `OR Mileage is less than "5"` for the second of a rule. The
  // first has nothing before it, so its connector is dropped. A code that is in no table is shown
  // as it is, and empty parts leave no double space.
  function wordingOf(condition: Condition, index: number): string {
    const { field, comparison_operator, condition_connector, comparison_value: value } = condition
    const label = (table: Entry[], code?: string) => entryIn(table, code)?.value ?? code
    const connector = index > 0 && label(condition_connectors, condition_connector)
    const quoted = `"${value instanceof Date ? qvDate(value) : String(value ?? '')}"`
    const words = [connector, field?.name, word('is'), label(comparison_operators, comparison_operator), quoted]
    return words.filter(Boolean).join(' ')
  }

  return {
    condition_connectors,
    comparison_operators,
    fieldTypes,
    fieldTypesOperatorMapping,
    filter,

    /** A copy, converted towards the server or towards editing. Group and type become texts either way. */
    formatTextBlockObject(blockData: BlockData, toBE: boolean, copyOperation = false): BlockData {
      const block = clone(blockData)
      const { group, type } = block
      if (group && typeof group === 'object') {
        block.group = group.group
        // A missing code counts as -5 and is not above the threshold. So -4 is copied to the
        // block, while -5 and -6 are not.
        if ((group.group_code ?? CODE_NEW_THRESHOLD) > CODE_NEW_THRESHOLD) block.group_code = group.group_code
      }
      // With `copyOperation` a type that is a record stays one, and `type_code` is not touched.
      if (type && typeof type === 'object' && !copyOperation)
        Object.assign(block, { type: type.value, type_code: type.code })
      // The editor can rely on a list of conditions, if an empty one; towards the server a missing
      // rule stays missing.
      if (!toBE) (block.rule ??= {}).conditions ??= []
      for (const condition of block.rule?.conditions ?? []) convert(condition, toBE)
      return block
    },

    // Makes records of group and type for the editor, from the text and its code. Those that are
    // records already are kept, so it can run twice. The conditions are not converted here.
    formatTextBlockObjectReverse(blockData: BlockData): BlockData {
      const block = clone(blockData)
      const { group, group_code, type, type_code } = block
      return {
        ...block,
        group: (typeof group === 'object' && group) || { group: group as string | undefined, group_code },
        type: (typeof type === 'object' && type) || { code: type_code, value: type as string | undefined },
      }
    },

    /** Reads the server's members only. */
    formatRuleHumanReadable: (rules?: Rule | null): string | false =>
      !!rules?.conditions?.length && [word('if'), ...rules.conditions.map(wordingOf)].join(' '),
  }
}

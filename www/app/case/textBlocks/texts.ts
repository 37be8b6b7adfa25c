/*
 * Supplies the words from which the sentence for a block's rule is put together, as pairs of
 * English and German. A sentence joins "if", the field, "is", the operator and the quoted value,
 * as in: If TIMESTAMP is equal to "01/02/2026". The ends of the connector and operator keys are
 * the codes stored in the conditions.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Each operator text has to read on after "is", as "is a text that contains" does; a bare
 * "contains" would break the sentence. An operator without an entry, such as LIKE, shows up as its
 * code.
 */
export default {
  'settings.textBlocks.edit.label.rules.if': ['If', 'Wenn'],
  'settings.textBlocks.edit.label.rules.is': ['is', 'ist'],
  'settings.textBlocks.edit.label.rules.none': ['No comparison', 'Kein Vergleich'],
  'settings.textBlocks.edit.label.rules.connector.OR': ['or', 'oder'],
  'settings.textBlocks.edit.label.rules.connector.AND': ['and', 'und'],
  'settings.textBlocks.edit.label.rules.operator.EQUAL': ['equal to', 'gleich'],
  'settings.textBlocks.edit.label.rules.operator.NOT_EQUAL': ['not equal to', 'ungleich'],
  'settings.textBlocks.edit.label.rules.operator.LESS_THAN': ['less than', 'kleiner als'],
  'settings.textBlocks.edit.label.rules.operator.LESS_THAN_OR_EQUAL': ['at most', 'höchstens'],
  'settings.textBlocks.edit.label.rules.operator.GREATER_THAN': ['greater than', 'größer als'],
  'settings.textBlocks.edit.label.rules.operator.GREATER_THAN_OR_EQUAL': ['at least', 'mindestens'],
  'settings.textBlocks.edit.label.rules.operator.CONTAINS': ['a text that contains', 'ein Text mit'],
  'settings.textBlocks.edit.label.rules.operator.STARTSWITH': ['a text that starts with', 'ein Text mit dem Anfang'],
  'settings.textBlocks.edit.label.rules.operator.ENDSSWITH': ['a text that ends with', 'ein Text mit dem Ende'],
  'settings.textBlocks.edit.label.rules.operator.IS_EMPTY': ['empty', 'leer'],
  'settings.textBlocks.edit.label.rules.operator.IS_NOT_EMPTY': ['not empty', 'nicht leer'],
} satisfies Texts

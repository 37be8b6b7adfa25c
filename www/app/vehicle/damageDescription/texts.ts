/*
 * Holds the English and German wording of the text block list, in that order.
 * `loadDamageTextBlocks` uses the two `optgroup` entries as headings for the case's and the
 * company's blocks.
 */
import type { Texts } from '../../shell/texts.ts'

export default {
  'damageDescription.choose': ['Add a text block …', 'Textbaustein anfügen …'],
  'damageDescription.copy': ['Copy', 'Kopieren'],
  'shared.module.damageDescription.optgroup.CASE': ['Text blocks of this case', 'Textbausteine dieses Falls'],
  'shared.module.damageDescription.optgroup.MASTER': ['Text blocks of your company', 'Textbausteine Ihrer Firma'],
  'shared.module.damageDescription.disabled_offline_hint': [
    'Text blocks are not available while the case is on this device.',
    'Textbausteine stehen nicht zur Verfügung, solange der Fall auf diesem Gerät liegt.',
  ],
} satisfies Texts

/*
 * Builds the groups of prepared paragraphs for letters in one language. The texts are kept in
 * pairs, and a block is picked from them by language only when it is asked for. On the way, each
 * path in braces is handed to caseField, whose answer takes its place in the paragraph.
 */
import type { FreeTextBlockGroup } from '../../www/app/case/textBlocks/textBlocksService.ts'
import { caseField } from '../textBlocks/caseFields.ts'
import type { WrittenLanguage } from '../language.ts'

/**
 * Both languages are required, so a text without its translation does not compile.
 */
type Both = Record<WrittenLanguage, string>

/** The company's prepared paragraphs for letters. A path in braces is a field of the case. */
const groups: [caption: Both, blocks: [title: Both, paragraph: Both][]][] = [
  [
    { en: 'Opening and closing', de: 'Anrede und Gruß' },
    [
      [
        { en: 'Salutation', de: 'Anrede' },
        { en: 'Dear Sir or Madam,', de: 'Sehr geehrte Damen und Herren,' },
      ],
      [
        { en: 'Closing', de: 'Grußformel' },
        { en: 'Yours faithfully<br>{case/assessor}', de: 'Mit freundlichen Grüßen<br>{case/assessor}' },
      ],
    ],
  ],
  [
    { en: 'Assessment', de: 'Gutachten' },
    [
      [
        { en: 'Report enclosed', de: 'Gutachten anbei' },
        {
          en: 'Please find enclosed our report {case/number} on the vehicle with the number plate {vehicle/plate}.',
          de: 'Anbei erhalten Sie unser Gutachten {case/number} zum Fahrzeug mit dem Kennzeichen {vehicle/plate}.',
        },
      ],
      [
        { en: 'Repair cost', de: 'Reparaturkosten' },
        {
          en: 'The repair will cost {result/repair_net} net, or <strong>{result/repair_gross}</strong> with VAT.',
          de: 'Die Reparatur kostet {result/repair_net} netto, also <strong>{result/repair_gross}</strong> mit Mehrwertsteuer.',
        },
      ],
      [
        { en: 'Total loss', de: 'Totalschaden' },
        {
          en: 'A repair is not economical. The gross replacement value is {result/replacement_value}, the gross salvage value {result/salvage_value}.',
          de: 'Eine Reparatur ist nicht wirtschaftlich. Der Wiederbeschaffungswert beträgt brutto {result/replacement_value}, der Restwert brutto {result/salvage_value}.',
        },
      ],
      [
        { en: 'Further inspection', de: 'Nachbesichtigung' },
        {
          en: 'Should further damage come to light during the repair, please let us know before the work goes on.',
          de: 'Zeigen sich bei der Reparatur weitere Schäden, verständigen Sie uns bitte, bevor weitergearbeitet wird.',
        },
      ],
    ],
  ],
]

/**
 * The match is lazy and ends at the first closing brace. The paragraph on repair cost therefore
 * yields two paths, result/repair_net and result/repair_gross, and not one long piece from the
 * first brace to the last. Captions and titles are passed on as they are, so a path in braces
 * would stay visible there. A paragraph is put inside a p element unescaped: inline markup such as
 * br or strong works, but a special character has to be written as HTML.
 */
export const freeTextBlocksIn = (language: WrittenLanguage): FreeTextBlockGroup[] =>
  groups.map(([caption, blocks]) => ({
    caption: caption[language],
    entries: blocks.map(([title, paragraph]) => ({
      title: title[language],
      content: `<p>${paragraph[language].replaceAll(/\{(.+?)\}/g, (_, path: string) => caseField(path, language))}</p>`,
    })),
  }))

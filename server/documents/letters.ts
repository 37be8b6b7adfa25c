/*
 * Defines the letters that can be written for a case: a cover letter and two declarations of
 * assignment, one for assessors and one for body shops. Their default texts are prepared in both
 * languages as soon as the module loads, with the fields of the case still open. On printing, the
 * text in the order goes through `freeTextContent`, which gathers the pictures, fills in the
 * fields and turns the markup into PDF content. Each template then sets that content below the
 * facts it takes from the case, and the declarations add lines for a signature.
 */
import type { Content } from 'pdfmake'
import { isBodyShop } from '../company.ts'
import type { DocumentTemplate, PrintOrder } from './template.ts'
import { escape } from '../escape.ts'
import { filesIn } from '../media/caseFiles.ts'
import { contentOf } from '../media/pictures.ts'
import { partyIn } from '../contracts/fromCase.ts'
import { facts } from '../pdf/blocks.ts'
import { colours } from '../pdf/look.ts'
import { markupContent } from '../pdf/markup.ts'
import { pastedPicturesIn, toPrint } from '../pdf/pastedPictures.ts'
import type { Participant } from '../samples/caseRecord.ts'
import { caseField } from '../textBlocks/caseFields.ts'
import { fillCaseFields } from '../textBlocks/fillCaseFields.ts'
import { addressField, addressOf, claimFacts } from './caseFacts.ts'
import { wordingOf } from './wording.ts'
import type { WrittenLanguage } from '../language.ts'

/** Of pictures, only the photos of this very case get into the document, and those that were pasted into the text itself. */
async function freeTextContent(order: PrintOrder): Promise<Content> {
  const { world, record, freeText } = order
  // The map starts with the pasted pictures, and the photos of the case are added to it. It must
  // be complete before `markupContent` runs, as the lookup there doesn't wait for anything to
  // load.
  const pictures = await pastedPicturesIn(freeText)
  // The text is markup, so it is searched for the link in its escaped form, while the map is keyed
  // by the plain link. Photos the text doesn't mention are never loaded.
  for (const photo of filesIn(record, 'PHOTO').filter(({ link }) => freeText.includes(escape(link))))
    pictures.set(photo.link, await toPrint(await contentOf(world.store, photo)))
  // The fields are filled after the pictures were gathered. A photo's link that comes in only
  // through the value of a field therefore adds no picture to the map.
  const filled = fillCaseFields(freeText, { ...order, currency: wordingOf(order).currency })
  // An address that isn't in the map yields undefined; nothing is fetched for it here.
  return markupContent(filled, (address) => pictures.get(address))
}

/** Each text is a paragraph; "{vehicle/plate}" stands for that field of the case. */
const prepared = (language: WrittenLanguage, paragraphs: string[]): string =>
  paragraphs
    .map((text) => `<p>${text.replaceAll(/\{(.+?)\}/g, (_, path: string) => caseField(path, language))}</p>`)
    .join('')

/**
 * The paragraphs are markup already and `prepared` doesn't escape them, which is why `<br>` can
 * break a line. In `{case/assessor}` the part between the braces is handed to `caseField` along
 * with the language.
 */
export const coverLetter: DocumentTemplate = {
  key: 'cover-letter',
  category: 'CORRESPONDENCE',
  name: { en: 'Cover letter', de: 'Anschreiben' },
  freeText: {
    en: prepared('en', [
      'Dear Sir or Madam,',
      'Please find enclosed our documents on the damage to the vehicle {vehicle/plate}. If you have any questions, please quote our reference {case/number}.',
      'Kind regards<br>{case/assessor}',
    ]),
    de: prepared('de', [
      'Sehr geehrte Damen und Herren,',
      'anbei erhalten Sie unsere Unterlagen zum Schaden am Fahrzeug {vehicle/plate}. Bei Rückfragen nennen Sie bitte unser Zeichen {case/number}.',
      'Mit freundlichen Grüßen<br>{case/assessor}',
    ]),
  },
  // `coverLetter` can refer to itself here because the function runs only on printing, when the
  // constant has long been set.
  sections: async (order) => [
    {
      title: coverLetter.name[order.language],
      content: [addressField(order), claimFacts(order), await freeTextContent(order)],
    },
  ],
}

/**
 * The label stands below the line, which is 220 points long. Two of these are set side by side at
 * the end of a declaration.
 */
const lineToWriteOn = (label: string): Content => ({
  stack: [
    { canvas: [{ type: 'line', x1: 0, y1: 0, x2: 220, y2: 0, lineWidth: 0.75, lineColor: colours.text }] },
    { text: label, style: 'label', marginTop: 4 },
  ],
})

/**
 * A party can have several types. ['VO'] counts, ['CU', 'IN'] doesn't, since the insurer can't be
 * the one who assigns a claim against himself. A party without types doesn't count either.
 */
const isInjured = ({ type }: Participant): boolean =>
  Boolean(type?.some((code) => code === 'CU' || code === 'VO') && !type.includes('IN'))

/**
 * Both declarations bear this name, also as the title of their only section; `key` is what tells
 * them apart.
 */
const nameOfAssignment = { en: 'Declaration of assignment', de: 'Abtretungserklärung' }

/** To the company that writes it. An assessor is owed his fee, a body shop the cost of the repair. */
const assignment = (
  template: Pick<DocumentTemplate, 'key' | 'freeText' | 'isOfferedFor'>,
  recipient: Record<WrittenLanguage, string>,
): DocumentTemplate => ({
  ...template,
  category: 'CORRESPONDENCE',
  name: nameOfAssignment,
  isForSigning: true,
  async sections(order) {
    const { record, participant, document, language } = order
    const { say, day, company } = wordingOf(order)
    // A copy for the insurer still is the declaration of the injured party, also where he has given the order.
    const parties = [participant, partyIn(record, 'CU'), partyIn(record, 'VO')]
    // The first injured party in this order declares. If the document is for a party of type
    // ['IN'] and the case has a 'CU' who isn't also 'IN', the 'CU' is named. If nobody qualifies,
    // the participant of the document stays, whatever his type.
    const declarant = parties.find((party) => party && isInjured(party)) ?? participant
    // The facts come first because the text refers to the assessor or body shop "named above".
    // `unbreakable` keeps the two lines and their labels together on one page, and the margin
    // leaves room to sign.
    const content: Content[] = [
      facts([
        [say('Declared by', 'Erklärt von'), addressOf(declarant)],
        [recipient[language], company],
        [say('Insurer', 'Versicherung'), addressOf(partyIn(record, 'IN'))],
        [say('Date', 'Datum'), day(document.document_date)],
      ]),
      claimFacts(order),
      await freeTextContent(order),
      {
        marginTop: 56,
        unbreakable: true,
        columns: [lineToWriteOn(say('Place, date', 'Ort, Datum')), lineToWriteOn(say('Signature', 'Unterschrift'))],
      },
    ]
    return [{ title: nameOfAssignment[language], content }]
  },
})

/**
 * The two conditions are exact opposites, so for any one client just one of these is offered. The
 * wordings run parallel in both languages: order given, claim assigned, what remains with the
 * declarant.
 */
export const declarationsOfAssignment = [
  assignment(
    {
      key: 'declaration-of-assignment',
      isOfferedFor: ({ store }, { client_id }) => !isBodyShop(store, client_id),
      freeText: {
        en: prepared('en', [
          'I have commissioned the assessor named above to assess the damage to the vehicle {vehicle/plate}.',
          'I assign to the assessor my claim to be repaid the cost of this assessment, up to the amount of the fee. The insurer is asked to pay that amount directly to the assessor.',
          'My other claims remain with me. I still owe the fee as far as the insurer does not pay it.',
        ]),
        de: prepared('de', [
          'Ich habe das oben genannte Sachverständigenbüro beauftragt, den Schaden am Fahrzeug {vehicle/plate} zu begutachten.',
          'Meinen Anspruch auf Erstattung der Gutachtenkosten trete ich in Höhe des Honorars an das Sachverständigenbüro ab. Die Versicherung wird gebeten, diesen Betrag unmittelbar dorthin zu zahlen.',
          'Meine übrigen Ansprüche bleiben bei mir. Das Honorar schulde ich weiterhin, soweit die Versicherung es nicht zahlt.',
        ]),
      },
    },
    { en: 'Assessor', de: 'Sachverständigenbüro' },
  ),
  assignment(
    {
      key: 'declaration-of-assignment-repair',
      isOfferedFor: ({ store }, { client_id }) => isBodyShop(store, client_id),
      freeText: {
        en: prepared('en', [
          'I have commissioned the body shop named above to repair the damage to the vehicle {vehicle/plate}.',
          'I assign to the body shop my claim to be repaid the cost of this repair, up to the amount of the invoice. The insurer is asked to pay that amount directly to the body shop.',
          'My other claims remain with me. I still owe the amount of the invoice as far as the insurer does not pay it.',
        ]),
        de: prepared('de', [
          'Ich habe die oben genannte Werkstatt beauftragt, den Schaden am Fahrzeug {vehicle/plate} zu reparieren.',
          'Meinen Anspruch auf Erstattung der Reparaturkosten trete ich in Höhe der Rechnung an die Werkstatt ab. Die Versicherung wird gebeten, diesen Betrag unmittelbar dorthin zu zahlen.',
          'Meine übrigen Ansprüche bleiben bei mir. Den Rechnungsbetrag schulde ich weiterhin, soweit die Versicherung ihn nicht zahlt.',
        ]),
      },
    },
    { en: 'Body shop', de: 'Werkstatt' },
  ),
]

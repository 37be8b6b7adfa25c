/** A sample manual in its format. */
import type { Content } from 'pdfmake'
import { addressOfManual } from '../../../www/zod/mervalo/repairManuals/linkFormula.ts'
import type { ManualDocument } from '../../../www/zod/mervalo/repairManuals/records.ts'
import { escape } from '../../escape.ts'
import { heading, notice, paragraph } from '../../pdf/blocks.ts'
import { writePdf } from '../../pdf/document.ts'
import { colours } from '../../pdf/look.ts'
import { makerGraphics, makerPicture } from '../../sampleCar/makerGraphics.ts'
import { findManual, sampleNote, type Manual } from './samples.ts'
import type { WrittenLanguage } from '../../language.ts'

const seeAlsoTitle = { en: 'See also', de: 'Siehe auch' }

/**
 * Each id in seeAlso must be that of an entry in manuals. The "!" only quiets the compiler; html
 * and pdf take the result apart at once and would throw on undefined.
 */
const linksOf = ({ seeAlso = [] }: Manual): Manual[] => seeAlso.map((id) => findManual(id)!)

/**
 * Without a matching drawing the result is an empty string, which html takes as the sign to leave
 * out the image tag.
 */
async function pictureOf({ picture }: Manual): Promise<string> {
  const drawing = makerGraphics.find(({ id }) => id === picture)
  return drawing ? `data:image/jpeg;base64,${await makerPicture(drawing, 800)}` : ''
}

async function html(manual: Manual, language: WrittenLanguage): Promise<string> {
  const picture = await pictureOf(manual)
  const links = linksOf(manual).map(({ id, title }) => `<li><a href="${id}">${escape(title[language])}</a></li>`)
  return `<h2>${escape(manual.title[language])}</h2>
    <p><i>${sampleNote[language]}</i></p>
    <ol>${manual.steps.map((step) => `<li>${escape(step[language])}</li>`).join('')}</ol>
    ${picture && `<img src="${picture}" width="400" alt="">`}
    ${links.length > 0 ? `<h3>${seeAlsoTitle[language]}</h3><ul>${links.join('')}</ul>` : ''}`
}

/**
 * Steps get their numbers from their position, so index 0 prints as "1.". Links need
 * addressOfManual here, while those in html carry the bare id.
 */
async function pdf(manual: Manual, language: WrittenLanguage): Promise<string> {
  const content: Content[] = [
    notice(sampleNote[language]),
    ...manual.steps.map((step, index) => paragraph(`${index + 1}. ${step[language]}`)),
    heading(seeAlsoTitle[language]),
    ...linksOf(manual).map(({ id, title }): Content => ({
      text: title[language],
      link: addressOfManual(id),
      color: colours.accent,
      decoration: 'underline',
    })),
  ]
  const sender = language === 'de' ? 'Reparaturanleitung' : 'Repair manual'
  const sections = [{ title: manual.title[language], content }]
  return Buffer.from(await writePdf({ language, sender, reference: manual.id, sections })).toString('base64')
}

/**
 * Pairs the way the data is encoded with the function that writes it. "as const" keeps each pair a
 * tuple, so that documentOfManual can take it apart with exact types. pictureOf simply ignores the
 * language it is given.
 */
const formats = {
  HTML: ['TEXT', html],
  PDF: ['BASE64', pdf],
  IMAGE: ['URL', pictureOf],
} as const

/**
 * The format of the manual alone decides: 720-01 is a PDF, so it is written by pdf and marked
 * BASE64.
 */
export async function documentOfManual(manual: Manual, language: WrittenLanguage): Promise<ManualDocument> {
  const [dataType, write] = formats[manual.format]
  return { identifier: manual.id, contentType: manual.format, dataType, data: await write(manual, language) }
}

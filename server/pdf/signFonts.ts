/** Which signs the font of an element in a letter has for letters. */
import { signsOfFont } from '../../www/shared/signFontsFormula.ts'
import { styleOf, type MarkupElement } from './markupTree.ts'

/** Nothing if the element names no font. */
export function signsOf(element: MarkupElement): Map<string, string> | undefined {
  const named = styleOf(element, 'font-family') || styleOf(element, 'font') || element.attributes.get('face')
  // What a short form has before the name ends with the size.
  return named ? signsOfFont(named.split(',')[0]!.replace(/^.*\d\S*\s+/, '')) : undefined
}

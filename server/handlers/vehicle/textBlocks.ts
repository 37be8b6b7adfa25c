/*
 * Serves text blocks in the written language of the user, from two sources. The master blocks are
 * grouped by type code, while the blocks of a case are derived from its admin data on each
 * request. Both handlers only read.
 */
import { writtenIn, sayIn } from '../../language.ts'
import { languageOf, success, type Call, type Handlers } from '../../handler.ts'
import { textBlocks } from '../../samples/textBlocks.ts'
import { caseOf } from '../cases/access.ts'

function masterBlocks(call: Call) {
  // For "A,B" the answer has two groups in that order, and a type without blocks gets an empty
  // list. Without the parameter, each type comes once, in the order of its first block.
  const types = call.query.type_codes?.split(',') ?? [...new Set(textBlocks.map(({ type_code }) => type_code))]
  const entriesOf = (type: string) =>
    textBlocks
      .filter(({ type_code }) => type_code === type)
      .map(({ key, type_code, [writtenIn(languageOf(call))]: [title, content] }) => ({
        id: key,
        key,
        type_code,
        title,
        content,
      }))
  return success(types.map((id) => ({ id, entries: entriesOf(id) })))
}

/** No screen gives a case blocks of its own, so the stand-in offers what the case says about the course of the damage. */
function caseBlocks(call: Call) {
  const { id, admin_data } = caseOf(call)
  const title = sayIn(languageOf(call))('Course of the damage', 'Schadenhergang')
  const content = admin_data.course_of_damage
  return success(content ? [{ id: `${id}-course`, type_code: 'D', title, content }] : [])
}

export const textBlockHandlers: Handlers = {
  textBlocks: { GET: masterBlocks },
  caseTextBlocks: { GET: caseBlocks },
}

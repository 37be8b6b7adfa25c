/** The checker of names, labels and readable texts. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import type { Frame, Page } from 'playwright'

const checker = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')
// The part selection is a page inside the page: its panels are no landmarks, and columns of buttons need no title.
const rules = { region: { enabled: false }, 'empty-table-header': { enabled: false } }
const options = { iframes: false, resultTypes: ['violations'], rules }

/** Each as the rule's name and the element's markup. */
export async function faultsIn(frame: Page | Frame): Promise<string[]> {
  if (!(await frame.evaluate(() => 'axe' in window))) await frame.evaluate(checker)
  const { violations } = await frame.evaluate<AxeResults>(`axe.run(document, ${JSON.stringify(options)})`)
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
}

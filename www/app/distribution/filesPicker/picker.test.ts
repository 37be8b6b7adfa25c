/*
 * Drives the controller of the file picker against a fixed listing: which sections it shows and
 * opens, what a selection hands back, and how it gets over a failed load. `open` builds fresh
 * services, replaces two of their functions and returns a picker whose first load has ended, well
 * or badly.
 */
import { expect, test } from 'vitest'
import { Document, DocumentsList } from '../../entities/document.ts'
import { createServices } from '../../services.ts'
import { testPlatform } from '../../testing/platform.ts'
import type { TemplateListing } from '../records.ts'
import { withDistribution } from '../services.ts'
import { CaseFilesPickerModalController, type PickerOptions } from './caseFilesPickerModalController.ts'

const template = (key: string) => ({ key, display_name: key })
const file = (id: string) => ({ id, key: id, link: `/${id}`, filename: id })
const listing: TemplateListing = {
  templates: [
    { name: 'INVOICE', entries: [template('Invoice')] },
    { name: 'ASSESSMENT', entries: [template('Report'), template('Short report')] },
    { name: 'CORRESPONDENCE', entries: [] },
  ],
  files: [
    { name: 'PHOTO', filesMetadata: [file('front')] },
    { name: 'OTHER', filesMetadata: [file('signed')] },
  ],
}

async function open(options: Partial<PickerOptions> = {}, answers: unknown[] = [listing]) {
  const services = withDistribution(createServices(testPlatform([])))
  // A load takes the next answer off the list. An `undefined` entry, like a list that has run out,
  // rejects.
  services.caseDocumentsService.getDistributionTemplates = async () =>
    (answers.shift() as TemplateListing) ?? Promise.reject(new Error('No answer'))
  services.disabledByWorkflowService.endPointIsDisabled = (endpoint) => endpoint.endsWith('ADD_MAIN')
  const picker = CaseFilesPickerModalController(services, { caseId: 'case', ...options })
  await picker.load()
  return picker
}

/**
 * Blocking OTHER leaves two sections, and both open. The row before has the same flags but three
 * sections, and opens none.
 */
const lonely = { openLonelyFolder: true, hideEmpty: true, filesBlackList: (category: string) => category === 'OTHER' }

test.each<[Partial<PickerOptions>, string, string]>([
  [{}, 'ASSESSMENT CORRESPONDENCE OTHER PHOTO', ''],
  [{ hideEmpty: true, openLonelyFolder: true }, 'ASSESSMENT OTHER PHOTO', ''],
  [lonely, 'ASSESSMENT PHOTO', 'ASSESSMENT PHOTO'],
  [{ ...lonely, applyWorkflowRestrictions: true }, 'PHOTO', 'PHOTO'],
])('with %o the sections are "%s", of them open "%s"', async (options, shown, opened) => {
  const picker = await open(options)
  const categories = picker.getSections().map(({ category }) => category)
  expect(categories.join(' ')).toBe(shown)
  expect(categories.filter((category) => picker.opened.has(category)).join(' ')).toBe(opened)
})

test('a template of the job stays out, a file of it can come again, and a search unmarks nothing', async () => {
  const selectedList = new DocumentsList().setList(['Report', 'signed'].map((key) => new Document({ key })))
  const picker = await open({ selectedList, disableDuplicates: true })
  // PHOTO comes twice, so its file is ticked and unticked again and ends up outside the selection.
  for (const category of ['OTHER', 'ASSESSMENT', 'PHOTO', 'PHOTO']) picker.entriesOf(category).forEach(picker.toggle)
  picker.search = 'SHORT'

  // Case does not matter to the search: "SHORT" finds "Short report". The photo "front" is still
  // found, although its name does not match.
  expect(['ASSESSMENT', 'OTHER', 'PHOTO'].map((category) => picker.foundIn(category).length)).toEqual([1, 0, 1])
  // "Report" counts as ticked because the job holds it already, yet the selection below leaves it
  // out.
  expect(picker.entriesOf('ASSESSMENT').map(picker.isTicked)).toEqual([true, true])
  const picked = Object.entries(picker.getSelection()).map(([name, entries]) => [
    name,
    ...entries.map((entry) => entry.getJSON()?.key),
  ])
  expect(picked).toEqual([
    ['ASSESSMENT', 'Short report'],
    ['CORRESPONDENCE'],
    ['PHOTO'],
    ['OTHER', 'signed'],
    ['INVOICE'],
  ])
})

test('a list that has failed can be loaded again', async () => {
  // The first answer fails the load inside `open`, the second serves the retry.
  const picker = await open({}, [undefined, listing])
  expect([picker.state, picker.getSections()]).toEqual(['failed', []])
  await picker.load()
  expect(picker.getSections()).toHaveLength(4)
})

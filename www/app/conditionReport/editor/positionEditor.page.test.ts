/*
 * Mounts the cost and description parts of the position editor and checks in which order typed
 * input, taps and stored answers take effect. The work behind the parts is mostly replaced by
 * functions that write their name and parameters into one shared list, so comparing that list
 * compares the order. Where the outcome of an edit matters, the real finding operations run over a
 * small service whose answers the test holds back. Each page is closed when its test ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { LocalesCollection } from '../../entities/locales.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { CheckPosition } from '../entities/checkPosition.ts'
import type { ConditionReportServices } from '../services.ts'
import { findingOperations } from './findings.ts'
import PositionCosts from './PositionCosts.vue'
import PositionDescription from './PositionDescription.vue'

const record = { id: '7', vehicle_id: 'case', title: 'Door', edited: true, comment: '' }
const languages = new LocalesCollection([{ key: 'en_GB', selected: true }])

/** The calls to the work on a position, in their order. */
function notedWork() {
  const calls: string[] = []
  const note =
    (name: string) =>
    async (...parameters: unknown[]): Promise<object> => {
      // Gives entries such as "save repair_cost_total 900". An undefined parameter joins as an
      // empty text, and trim removes the blank it would leave at the end.
      calls.push([name, ...parameters].join(' ').trim())
      return {}
    }
  return { calls, note }
}

/**
 * Shows the costs of a position with a loss of value of 200. The real finding operations get no
 * services, so those that would need them are covered by noting ones, while others such as cleared
 * and enterAmount stay real.
 */
async function showCosts(isOutdated = false) {
  const { calls, note } = notedWork()
  // Reactive, so that the page follows what a test writes into the record later.
  const position = reactive(new CheckPosition({ ...record, value_red_there_of_above_average: 200 }))
  const findings = {
    ...findingOperations({} as ConditionReportServices, position, false),
    mayDeriveAmounts: () => true,
    saveField: note('save'),
    calculateValueReduced: note('propose from'),
    copyValueAboveAverage: note('take over'),
  }
  const repair = {
    state: {},
    doubts: () => (isOutdated ? [{ kind: 'outdated', changed: ['damage'] }] : []),
    isOutdated: () => isOutdated,
    findUnsentWork: async () => {},
    doCalculation: note('calculate'),
  }
  const props = {
    work: { position, findings, repair },
    editor: { currency: 'EUR', repairButtons: { calculate: true, zidad: true } },
    readOnly: false,
  }
  const page = await showPage(PositionCosts, { props })
  onTestFinished(page.close)
  // Finds a button by its whole visible text and throws when there is none.
  const tap = (text: string) =>
    [...page.root.querySelectorAll('button')].find(({ innerText }) => innerText.trim() === text)!.click()
  return { ...page, calls, tap, findings, position }
}

test('an amount that is still being typed counts for what is worked out from it', async () => {
  const { calls, field, tap } = await showCosts()
  await type(field('Repair costs'), '900')
  // The field has not been left yet. The tap itself has to store the 900 first, because the
  // proposal is worked out from it.
  tap('Propose')
  await expect.poll(() => calls).toEqual(['save repair_cost_total 900', 'propose from repair_cost_total 900'])
  // A tap while the work before it is under way counts for nothing.
  await vi.waitUntil(() => (tap('Take over'), calls.length > 2))
  expect(calls.at(-1)).toBe('take over')
})

test('a loss of value that was corrected is stored before the repair cost that puts an end to it', async () => {
  const { calls, field, findings } = await showCosts()
  const [answer, save] = [Promise.withResolvers<object>(), findings.saveField]
  // The call is noted at once, but its answer waits. The later edits are thus made while the first
  // one is still being stored.
  findings.saveField = (...edit) => save(...edit).then(() => answer.promise)
  for (const [label, amount] of [
    ['Loss of value', '50'],
    ['Loss of value', '60'],
    ['Repair costs', '900'],
  ] as const) {
    await type(field(label), amount)
    await leave(field(label))
  }
  answer.resolve({})
  // Both amounts for the loss have to go out, in the order typed, before the repair cost.
  const names = ['value_red_there_of_above_average 50', 'value_red_there_of_above_average 60', 'repair_cost_total 900']
  await expect.poll(() => calls).toEqual(names.map((name) => `save ${name}`))
})

test('a loss of value that is entered while its repair cost still waits belongs to that cost', async () => {
  const { field, findings, position } = await showCosts()
  const [answer, sent] = [Promise.withResolvers<void>(), [] as unknown[]]
  const stateAssessmentService = {
    tracked: (_caseId: string, work: Promise<unknown>) => work,
    // Answers with the patched field alone, and not before the test lets it. All three edits are
    // entered while the first request is still open.
    async patchCaseStateAssessmentItem(_caseId: string, _id: string, operations: PatchOperation[]) {
      const { path, value } = operations[0]!
      sent.push(`${path} ${value}`)
      await answer.promise
      return { status: 'SUCCESS', data: { [path!]: value } }
    },
  }
  const services = { stateAssessmentService } as unknown as ConditionReportServices
  const { saveField, enterAmount, cleared } = findingOperations(services, position, false)
  // Changes the object that the page already holds, so that the page uses the real operations from
  // here on.
  Object.assign(findings, { saveField, enterAmount })
  for (const [label, amount] of [
    ['Loss of value', '50'],
    ['Repair costs', '900'],
    ['Loss of value', '80'],
  ] as const) {
    await type(field(label), amount)
    await leave(field(label))
  }
  answer.resolve()
  await expect.poll(() => sent.at(-1)).toBe('value_red_there_of_above_average 80')
  // The cost of 900 would clear the loss of 50 entered before it. The 80 came after the cost and
  // must survive its late answer, with nothing noted as cleared.
  expect(position.data).toMatchObject({ repair_cost_total: 900, value_red_there_of_above_average: 80 })
  expect(cleared).toEqual({})
})

test('a new repair cost does not hide that nothing was charged for the one before', async () => {
  const { findings, position, root } = await showCosts()
  Object.assign(position.data, { repair_cost_total: 900, value_red_there_of_above_average: null })
  // The amount is 0 on purpose: a check that takes 0 for missing would hide the notice.
  findings.cleared.value_red_there_of_above_average = 0
  await expect.poll(() => root.textContent).toContain('Was 0.00 EUR, for the earlier repair costs.')
})

test('a cost that lacks marked damage says so, and is calculated from there', async () => {
  const { calls, root, tap } = await showCosts(true)
  // The words after the colon come from the `changed` list of the doubt.
  expect(root.querySelector('[role="status"]')?.textContent).toContain('Not calculated yet: damage.')
  tap('Calculate')
  await expect.poll(() => calls).toEqual(['calculate'])
})

test('a comment that is still being typed is saved before a light adds its words', async () => {
  const { calls, note } = notedWork()
  const position = reactive(new CheckPosition(record).setAvailableLanguages(languages).setDefaultLanguage('en_GB'))
  // The description gets just the members it uses in this test, so another use of findings or
  // editor there needs an entry here.
  const props = {
    work: { position, findings: { mayAddText: () => true, saveText: note('save') } },
    editor: { imageTextBlocks: { value: { items: [] } }, modalData: {}, positionLangTabacc: { active: 'en_GB' } },
    readOnly: false,
  }
  const page = await showPage(PositionDescription, {
    props,
    prepare({ caseService, server }) {
      vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true)
      // Notes the request that follows the tap on the light, which shows whether the comment was
      // saved before it. The answer brings no data, so the typed comment has to stay in the
      // record.
      vi.spyOn(server, 'send').mockImplementation(async () => (await note('light')(), { status: 'SUCCESS' }) as never)
    },
  })
  onTestFinished(page.close)
  await type(page.field('Comment'), 'torn')
  // The clock of the device was set back meanwhile.
  vi.spyOn(Date, 'now').mockReturnValueOnce(1)
  page.root.querySelector<HTMLElement>('[role="checkbox"]')!.click()
  await expect.poll(() => calls).toEqual(['save comment', 'light'])
  expect(position.data.comment).toBe('torn')
})

/*
 * Exercises how the dashboard creates a case, and the form that prepares one. `start` builds
 * useNewCase on stubs around a real WorkflowService with a fake server, so a test can look at
 * requests, messages and navigation afterwards. Two routes are covered: createCase ends in
 * `caseService.create`, createCase2 sends the prepared choices to `workflowTarget`. The last two
 * tests use usePreparedCase alone, where `load` has to come before the form is read and `result`
 * hands out the choices.
 */
import { expect, test, vi } from 'vitest'
import { WorkflowService } from '../case/workflowService.ts'
import { createAppState } from '../shell/appState.ts'
import { AppEvents } from '../shell/events.ts'
import { createTestSession, FakeServer } from '../session/testing/testSession.ts'
import type { PreparedCase } from './newCaseData.ts'
import { useNewCase } from './useNewCase.ts'
import { usePreparedCase } from './usePreparedCase.ts'

/**
 * Without `prepared` the preparation answers undefined, as when the user confirms nothing. `needs`
 * is returned as the same object that useNewCase holds, so a test can still change a mock or the
 * current page after the start.
 */
function start(prepared?: PreparedCase) {
  const server = new FakeServer({})
  const needs = {
    state: createAppState(),
    events: new AppEvents(),
    navigation: { caseId: undefined, current: 'inner.dashboard', go: vi.fn(async () => {}) },
    messageService: { error: vi.fn(async () => {}) },
    dialogs: { open: vi.fn() },
    officeService: { list: vi.fn(async () => ({ resultCode: 'OK', offices: [{ id: 'o1', officeName: 'Hamburg' }] })) },
    caseService: { create: vi.fn(async (): Promise<{ casedata?: { id: string } }> => ({ casedata: { id: 'new' } })) },
    prepareCase: vi.fn(async () => prepared),
    workflowService: new WorkflowService(server),
  }
  return { server, needs, ...useNewCase(needs) }
}
const office = { code: 'o1', value: 'Hamburg' }

test('a prepared case is created once and opened', async () => {
  const claim_type = { code: '10', value: 'Liability', claim_type_code: 'L' }
  const { server, needs, createCase2 } = start({ office, claim_type, case_free1: 'a', case_free2: '' })
  server.answers.workflowTarget = { data: { id: 'new', warnings: [] } }
  // Both calls start before either has an answer, like a double click. One request and one
  // navigation must come of them.
  await Promise.all([createCase2(), createCase2()])
  // The empty `case_free2` is missing here because newCaseData drops falsy free texts, and without
  // an assessor there are no assessor keys either.
  expect(server.bodies('workflowTarget')).toEqual([
    {
      office_id: 'o1',
      admin_data: {
        office: 'Hamburg',
        claim_type: 'Liability',
        claim_type_id: '10',
        claim_type_code: 'L',
        case_free1: 'a',
      },
    },
  ])
  expect(needs.navigation.go.mock.calls).toEqual([['inner.case-view', { caseId: 'new' }]])
})

test('warnings are read before the case opens', async () => {
  const { server, needs, createCase2 } = start({ office })
  server.answers.workflowTarget = { data: { id: 'new', warnings: ['number taken'] } }
  const created = createCase2()
  // `created` can't be awaited yet: it stays pending until the message is closed by the event
  // below.
  await vi.waitUntil(() => needs.messageService.error.mock.calls.length > 0)
  // A turn of the timer lets the waiting promise callbacks run first, so a navigation that didn't
  // wait for the user would have shown by now.
  await new Promise((resolve) => setTimeout(resolve))
  expect(needs.navigation.go).not.toHaveBeenCalled()
  needs.events.raise('modal:cancel')
  await created
  expect(needs.navigation.go).toHaveBeenCalledOnce()
})

test('a new case opens for nobody who has gone elsewhere before it was there', async () => {
  const { needs, createCase } = start()
  // The page changes while the creation is still under way. The case is created all the same, but
  // must not pull the user away from the new page.
  needs.caseService.create.mockImplementationOnce(async () => {
    needs.navigation.current = 'inner.information'
    return { casedata: { id: 'new' } }
  })
  await createCase()
  expect([needs.caseService.create.mock.calls.length, needs.navigation.go.mock.calls]).toEqual([1, []])
})

test('nothing is created without an office, and a failure is told', async () => {
  const unprepared = start()
  await unprepared.createCase2()
  expect(unprepared.server.requests).toEqual([])

  const failing = start({ office })
  // An Error as the answer makes the request fail.
  failing.server.answers.workflowTarget = new Error('refused')
  await failing.createCase2()
  // One message, and `loading` is back to false, so the failure doesn't leave the application in
  // its loading state.
  expect([failing.needs.messageService.error.mock.calls.length, failing.needs.state.loading]).toEqual([1, false])
  expect(failing.needs.navigation.go).not.toHaveBeenCalled()
})

test('a single office needs no choice, no office ends the creation', async () => {
  const { needs, createCase } = start()
  await createCase()
  expect(needs.caseService.create).toHaveBeenCalledWith({ admin_data: { office: 'Hamburg' }, office_id: 'o1' })
  expect([needs.dialogs.open.mock.calls, needs.navigation.go.mock.calls.length]).toEqual([[], 1])

  // An answer without `casedata` counts as a failure even though the call itself succeeded.
  needs.caseService.create.mockResolvedValueOnce({})
  await createCase()
  expect(needs.messageService.error).toHaveBeenCalledWith('errors.CreateCaseTitle', 'errors.CreateCaseText')

  needs.officeService.list.mockResolvedValueOnce({ resultCode: 'OK', offices: [] })
  await createCase()
  // The two creations are those of the rounds before; with an empty list of offices the third
  // round stops ahead of `create`.
  expect(needs.caseService.create).toHaveBeenCalledTimes(2)
})

test('a new case starts with the office of the one before, as long as there is that office', async () => {
  // All forms opened below share this userService, which is the only thing that can carry the
  // office from one to the next.
  const { userService } = createTestSession()
  const offices = [
    { id: 'o1', officeName: 'Hamburg' },
    { id: 'o2', officeName: 'Bremen' },
  ]
  const open = async () => {
    const prepared = usePreparedCase({
      officeService: { list: async () => ({ resultCode: 'OK', offices }) },
      settingsService: {
        ASSESSORS: 'assessors_for_client',
        CLAIM_TYPES: 'claim_types',
        comboList: async () => ({ resultCode: 'OK', settingsDataMap: {} }),
      },
      userService,
      caseService: { get: async () => ({ resultCode: 'OK' }) },
      workflowService: new WorkflowService(new FakeServer({})),
    })
    await prepared.load()
    return prepared
  }
  // With two offices and none remembered, nothing is chosen in advance.
  const first = await open()
  expect(first.form.office).toBe('')
  first.form.office = 'o2'
  // Called for its effect: the office is remembered once the result is taken, not when the field
  // changes.
  first.result()
  expect((await open()).form.office).toBe('o2')
  // Replaces `o2` by `o3` in the very array that `list` answers with, so the remembered id no
  // longer belongs to an office and the field must start empty.
  offices.splice(1, 1, { id: 'o3', officeName: 'Kiel' })
  expect((await open()).form.office).toBe('')
})

test('for a new number a case keeps the office, assessor and claim type that the company has given up', async () => {
  // The ids `o9`, `a9` and `t9` are in none of the lists offered below, so their names can only
  // come from the case itself.
  const admin_data = {
    ...{ office: 'Kiel', assessor: 'Otto Former', assessor_id: 'a9' },
    ...{ claim_type: 'Theft', claim_type_id: 't9', claim_type_code: '99' },
  }
  const { userService } = createTestSession()
  const settings = { ASSESSORS: 'assessors_for_client', CLAIM_TYPES: 'claim_types' } as const
  const prepared = usePreparedCase(
    {
      officeService: { list: async () => ({ resultCode: 'OK', offices: [{ id: 'o1', officeName: 'Hamburg' }] }) },
      settingsService: { ...settings, comboList: async () => ({ resultCode: 'OK', settingsDataMap: {} }) },
      userService,
      caseService: { get: async () => ({ resultCode: 'OK', casedata: { office_id: 'o9', admin_data } }) },
      workflowService: new WorkflowService(new FakeServer({})),
    },
    'c1',
  )
  await prepared.load()
  expect(prepared.result()).toMatchObject({
    office: { code: 'o9', value: 'Kiel' },
    assessor: { code: 'a9', value: 'Otto Former' },
    claim_type: { code: 't9', value: 'Theft', claim_type_code: '99' },
  })
})

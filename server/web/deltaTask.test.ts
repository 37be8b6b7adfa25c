/*
 * Checks how the monthly update files are imported, first on the bare functions with made-up
 * times, then through the web actions of a running server. The functions take the time as an
 * argument, so the schedule is tested without waiting. One server serves the whole file, and the
 * tests that use it sign in for themselves.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { DeltaReply } from '../../www/zod/mervalo/delta/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { caughtUp, isRunning, newTask, withSettings } from './deltaTask.ts'
import { sessionsIn } from './sessions.ts'
import { Visitor } from './testing/visitor.ts'

const component = 'vehicleRepair.deltaUpdateTaskConfigPage'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

test('the automatic import takes up the waiting files at its time, and each file once', () => {
  const at = (day: number, hour: number, month = 4) => +new Date(2025, month, day, hour)
  // Month 4 is May. At noon 02:00 has passed, so the first run falls on 11 May at 02:00; newTask
  // has put lastMonth at 2025-02.
  const task = withSettings(newTask(at(10, 12)), { taskType: 'A', taskTime: '02:00', taskInterval: 0 }, at(10, 12))
  expect(caughtUp(task, at(11, 1)).protocol).toEqual([])
  const run = caughtUp(task, at(11, 2))
  expect([isRunning(run, at(11, 2)), isRunning(run, at(11, 3))]).toEqual([true, false])
  // On 5 June at 09:00 the missed days give one run, dated 02:00 that day. May was taken up by the
  // first run, so June alone is added.
  expect(caughtUp(run, at(5, 9, 5)).protocol.map(({ month }) => month)).toEqual([
    '2025-03',
    '2025-04',
    '2025-05',
    '2025-06',
  ])
})

test('an assessor saves the task and starts it; others may not', async () => {
  const anna = await new Visitor(server).signIn()
  const ask = async (action: string) => (await (await anna.call(component, action)).json()) as DeltaReply
  const save = (autoInterval: string) =>
    anna.call(component, 'saveDupdSettings', {
      data: JSON.stringify({ taskType: 'M', deltaTime: '03:30', autoInterval }),
    })
  expect([(await save('90')).status, (await save('1000001')).status]).toEqual([200, 422])
  expect(await ask('checkSpareParts')).toMatchObject({
    totalPendingUpdates: 3,
    data: { taskType: 'M', taskTime: '03:30', taskInterval: 90 },
  })
  // From a page that was drawn before that, with another interval.
  const older = { data: JSON.stringify({ taskType: '', deltaTime: '02:00', deltaInterval: '30' }) }
  // `untouched` names the fields the user left alone: their old values are dropped, and the
  // interval of 30 is taken.
  await anna.call(component, 'saveDupdSettings', { ...older, untouched: '["taskType","taskTime"]' })
  expect((await ask('updateTableStatus')).data).toMatchObject({ taskType: 'M', taskTime: '03:30', taskInterval: 30 })
  expect((await ask('updateSpareParts')).data.filesUpdates).toHaveLength(3)
  expect((await ask('checkSpareParts')).totalPendingUpdates).toBe(0)
  const dana = await new Visitor(server).signIn('dana@example.org')
  expect((await dana.call(component, 'updateSpareParts')).status).toBe(403)
})

test('a poll is no activity of the user', async () => {
  const anna = await new Visitor(server).signIn()
  const sessions = sessionsIn(server.world.store)
  const { token, lastActivity } = sessions.all().find(({ cid }) => cid === anna.cid)!
  // Five seconds back, a renewed time would show.
  sessions.update(token, (session) => void (session.lastActivity -= 5000))
  expect((await anna.call(component, 'updateTableStatus')).status).toBe(200)
  expect(sessions.get(token)!.lastActivity).toBe(lastActivity - 5000)
})

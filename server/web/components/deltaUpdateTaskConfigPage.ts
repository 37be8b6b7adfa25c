/*
 * Serves a settings page for a recurring import of price files, together with the actions behind
 * its buttons. A request takes the client's task from the store, brings it up to the present time
 * and answers from the result. Actions that change something build a new task from it and hand
 * that to keep, so the answer that follows reads the new state. The whole component is open to
 * assessors only.
 */
import dayjs from 'dayjs'
import type { DeltaReply, DeltaUpdateData, TaskSettings } from '../../../www/zod/mervalo/delta/records.ts'
import { Refusal } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import { isRecord } from '../../records.ts'
import { carNames } from '../../sampleCar/vehicle.ts'
import { jsonIn, onlyFor, untouchedIn, type Component, type WebCall } from '../call.ts'
import { caughtUp, isRunning, newTask, pendingMonths, started, withSettings, type DeltaTask } from '../deltaTask.ts'
import { refusal } from '../../refusals.ts'

export const deltaComponent = 'vehicleRepair.deltaUpdateTaskConfigPage'

const tasksIn = ({ store }: WebCall) => store.collection<DeltaTask>('deltaTask')
/**
 * A client without a stored task gets a fresh one. This function does not call set, so an action
 * has to pass its result to keep for it to last.
 */
const taskOf = (call: WebCall): DeltaTask =>
  caughtUp(tasksIn(call).get(call.conversation.clientId) ?? newTask(Date.now()), Date.now())
const keep = (call: WebCall, task: DeltaTask): DeltaTask => tasksIn(call).set(call.conversation.clientId, task)

export function deltaUpdateData(call: WebCall): DeltaUpdateData {
  const say = sayIn(call.language)
  const [task, now] = [taskOf(call), Date.now()]
  const { taskType, taskTime, taskInterval } = task
  // toReversed copies, so the task's own order stays. An entry whose done lies ahead of now is
  // still being imported and gets no time; month 2024-03 becomes version 2024.03.
  const filesUpdates = task.protocol.toReversed().map(({ month, done }) => ({
    deltaHerstell: carNames.manufacturer,
    deltaPreisdatum: dayjs(`${month}-01`).format('DD.MM.YYYY'),
    deltaVersion: month.replace('-', '.'),
    deltaStatus: done > now ? say('Being imported', 'Wird importiert') : say('Imported', 'Importiert'),
    deltaDatabaseVersion: done > now ? undefined : dayjs(done).format('DD.MM.YYYY HH:mm'),
  }))
  const executingUpdateTask = isRunning(task, now)
  return { pageComponentDef: deltaComponent, taskType, taskTime, taskInterval, filesUpdates, executingUpdateTask }
}

/** Without the automatic import, time and interval come under the names of their fields, or not at all. */
function settingsIn(call: WebCall, present: TaskSettings): TaskSettings {
  const sent = jsonIn<unknown>(call, 'data')
  // The empty type is a valid choice, so a missing match must be told by undefined and not by
  // falsiness.
  const sentType = (['', 'A', 'M', 'AM'] as const).find((type) => isRecord(sent) && type === sent.taskType)
  if (!isRecord(sent) || sentType === undefined) throw refusal('unreadable', call.language)
  const untouched = untouchedIn(call)
  // An empty string counts as a value here; only null and undefined fall back to the present
  // setting.
  const chosen = <Name extends keyof TaskSettings, Value>(name: Name, value: Value): Value | TaskSettings[Name] =>
    untouched.has(name) ? present[name] : (value ?? present[name])
  const taskType = chosen('taskType', sentType)
  const taskTime = String(chosen('taskTime', sent.autoTime ?? sent.deltaTime))
  const interval = String(chosen('taskInterval', sent.autoInterval ?? sent.deltaInterval))
  // 24:00 and 2:00 both fail. An empty time passes only for a type without A.
  const isTime = /^([01]\d|2[0-3]):[0-5]\d$/.test(taskTime) || (taskTime === '' && !taskType.includes('A'))
  // The digits are tested first, as Number alone would let 1e3 or -5 through. An empty interval
  // becomes 0.
  if (isTime && /^\d*$/.test(interval) && Number(interval) <= 1_000_000)
    return { taskType, taskTime, taskInterval: Number(interval) }
  throw new Refusal(
    422,
    sayIn(call.language)(
      'Give a time such as 02:00, and up to 1000000 whole minutes. Nothing was saved',
      'Geben Sie eine Uhrzeit wie 02:00 und bis zu 1000000 ganze Minuten an. Es wurde nichts gespeichert',
    ),
  )
}

const reply = (call: WebCall, more?: Omit<DeltaReply, 'data'>): DeltaReply => ({ data: deltaUpdateData(call), ...more })

export const deltaUpdateTaskConfigPage: Component = onlyFor('assessor', {
  saveDupdSettings(call) {
    const task = taskOf(call)
    // settingsIn throws before keep is reached, so refused entries leave the stored task as it
    // was.
    keep(call, withSettings(task, settingsIn(call, task), Date.now()))
    return {}
  },

  checkSpareParts: (call) => reply(call, { totalPendingUpdates: pendingMonths(taskOf(call), Date.now()).length }),

  updateSpareParts(call) {
    const say = sayIn(call.language)
    const [task, now] = [taskOf(call), Date.now()]
    if (isRunning(task, now))
      return reply(call, {
        executeDupError: say('An update is already running.', 'Eine Aktualisierung läuft bereits.'),
      })
    // Starting may leave the task idle, which is why the kept task is asked again, with the same
    // now.
    const executeDupOK = isRunning(keep(call, started(task, now)), now)
      ? say('The update has begun.', 'Die Aktualisierung hat begonnen.')
      : say('There are no new update files.', 'Es gibt keine neuen Update-Dateien.')
    return reply(call, { executeDupOK })
  },

  /** The files that are being imported stay. */
  deleteProtocol(call) {
    const task = taskOf(call)
    keep(call, { ...task, protocol: task.protocol.filter(({ done }) => done > Date.now()) })
    return reply(call)
  },

  updateTableStatus: (call) => reply(call),
})

/**
 * The task that imports update files of the spare parts. The stand-in's maker issues one for each month; importing takes a while and
 * changes no price. No timer runs: what has fallen due is caught up with when somebody looks.
 */
import dayjs from 'dayjs'
import type { TaskSettings } from '../../www/zod/mervalo/delta/records.ts'

export interface DeltaTask extends TaskSettings {
  /** "YYYY-MM" of the newest file that has been taken up. */
  lastMonth: string
  /** Times are milliseconds since 1970. */
  protocol: { month: string; done: number }[]
  nextRun: number | null
}

const importTime = 8000

export const newTask = (now: number): DeltaTask => ({
  taskType: '',
  taskTime: '02:00',
  taskInterval: 0,
  lastMonth: dayjs(now).subtract(3, 'month').format('YYYY-MM'),
  protocol: [],
  nextRun: null,
})

export function pendingMonths({ lastMonth }: DeltaTask, now: number): string[] {
  const last = dayjs(`${lastMonth}-01`)
  const count = Math.max(0, dayjs(now).diff(last, 'month'))
  return Array.from({ length: count }, (_, index) => last.add(index + 1, 'month').format('YYYY-MM'))
}

export const isRunning = ({ protocol }: DeltaTask, now: number): boolean => protocol.some(({ done }) => done > now)

export function started(task: DeltaTask, now: number): DeltaTask {
  const files = pendingMonths(task, now).map((month, index) => ({ month, done: now + (index + 1) * importTime }))
  return { ...task, lastMonth: files.at(-1)?.month ?? task.lastMonth, protocol: [...task.protocol, ...files] }
}

export function withSettings(task: DeltaTask, settings: TaskSettings, now: number): DeltaTask {
  if (!settings.taskType.includes('A')) return { ...task, ...settings, nextRun: null }
  const today = dayjs(`${dayjs(now).format('YYYY-MM-DD')}T${settings.taskTime}`)
  return { ...task, ...settings, nextRun: +(+today > now ? today : today.add(1, 'day')) }
}

/** Without an interval it runs once a day. */
export function caughtUp(task: DeltaTask, now: number): DeltaTask {
  if (task.nextRun === null || task.nextRun > now) return task
  const step = (task.taskInterval || 24 * 60) * 60_000
  const lastRun = now - ((now - task.nextRun) % step)
  return { ...started(task, lastRun), nextRun: lastRun + step }
}

/** The statements that the store ran for a user's requests, for those who have asked to see them. */
import type { FastifyReply } from 'fastify'
import type { SqlStatistics } from '../../www/zod/global/tools/records.ts'
import type { RunStatement, Store } from '../store.ts'
import { onlyFor, type WebCall } from './call.ts'
import { changeSettings, settingsOf } from '../offlineService/userSettings.ts'

/** Of the last request of each user, component and action. They are not worth storing. */
const kept = new WeakMap<Store, Map<string, SqlStatistics>>()

const keyOf = ({ user }: WebCall, component: string | null, action: string | null): string =>
  `${user?.id} ${component} ${action}`

const duration = (milliseconds: number): string => `${milliseconds.toFixed(2)} ms`

function statisticsOf(request: string, statements: RunStatement[], total: number): SqlStatistics {
  const inDatabase = statements.reduce((sum, { milliseconds }) => sum + milliseconds, 0)
  return {
    request,
    data: {
      count: statements.length,
      totalTimeTxt: duration(inDatabase),
      javaExecutionTimeTxt: duration(total - inDatabase),
      netoRequestDurationTxt: duration(total),
      db: 'SQLite',
      statements: statements.map(({ sql, kind, milliseconds }) => ({
        request: kind,
        debugSQL: sql,
        totalTimeTxt: duration(milliseconds),
      })),
    },
  }
}

/** Does the work, and measures it while statistics are on. What an action does after its first wait is not counted. */
export function measured<Result>(call: WebCall, request: string, work: () => Result): [Result, SqlStatistics?] {
  if (!settingsOf(call).hasSqlStatistics) return [work()]
  const statements: RunStatement[] = []
  const start = performance.now()
  const result = call.store.noting(statements, work)
  return [result, statisticsOf(request, statements, performance.now() - start)]
}

/** The same for an action that is known, whose answer tells the page what to ask for. */
export function measuredAction(call: WebCall, reply: FastifyReply, work: () => unknown): unknown {
  const [component, action] = [call.parameters.get('componentName') ?? '', call.parameters.get('action') ?? '']
  const [result, statistics] = measured(call, action, work)
  if (!statistics) return result
  if (!kept.has(call.store)) kept.set(call.store, new Map())
  kept.get(call.store)!.set(keyOf(call, component, action), statistics)
  reply.headers({ sqlStatisticsComponent: component, sqlStatisticsAction: action })
  return result
}

export const sqlStatisticHelper = onlyFor('assessor', {
  activateSQLStatistics(call) {
    const hasSqlStatistics = call.parameters.get('activate') === 'true'
    changeSettings(call, { hasSqlStatistics })
    return hasSqlStatistics
  },

  getSQLStatisticsForLastCall(call) {
    const key = keyOf(call, call.parameters.get('componentNameLastCall'), call.parameters.get('actionLastCall'))
    return kept.get(call.store)?.get(key) ?? false
  },
})

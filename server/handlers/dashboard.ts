/*
 * Joins the overview and inbox tables with three more: workflows, the creation of a case, and one
 * support grant per user. Workflows are put together from samples on each request, whereas the
 * grant stays in the collection `supportAccess` under the user's id, so GET, POST and DELETE act
 * on the same entry.
 */
import { success, type Call, type Handlers } from '../handler.ts'
import { joinTables } from '../joinTables.ts'
import { workflows, workflowSettings } from '../samples/workflow.ts'
import { inboxHandlers } from './inbox.ts'
import { createCase, type NewCaseData } from './newCase.ts'
import { overviewHandlers } from './overview.ts'

const grants = ({ world }: Call) => world.store.collection<{ expiration?: string }>('supportAccess')

export const dashboardHandlers: Handlers = joinTables<Handlers>(overviewHandlers, inboxHandlers, {
  workflow: {
    GET: ({ parameters, session }) => {
      const { workflowTarget, workflowId, section, settingsType, itemId } = parameters
      // Copies bear the session's client, so the shared samples stay unchanged from one client to
      // the next.
      const own = workflows.map((workflow) => ({ ...workflow, client_id: session.clientId }))
      if (workflowTarget !== 'case') return success({ workflows: [] })
      if (section) {
        const items = workflowSettings({ id: session.clientId ?? '' }, section, settingsType)
        return success(itemId ? items.find(({ id }) => id === itemId) : items)
      }
      return success(workflowId ? own.find(({ id }) => id === workflowId) : { workflows: own })
    },
  },
  workflowTarget: {
    POST: (call) => {
      const { id } = createCase(call, call.body as NewCaseData)
      return success({ id, warnings: [] })
    },
  },
  supportAccess: {
    // A user without a grant gets an empty object.
    GET: (call) => success(grants(call).get(call.session.userId) ?? {}),
    POST: (call) => {
      const { expiration } = call.body as { expiration: string }
      return success(grants(call).set(call.session.userId, { expiration }))
    },
    DELETE: (call) => success(grants(call).delete(call.session.userId)),
  },
})

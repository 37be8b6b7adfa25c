/** Stands in for the maker's own web pages, which the app can show in a frame: a login, one page, and the result of the work on it. */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { randomUUID } from 'node:crypto'
import { page } from './calculationReport.ts'
import { offlineAccount } from './offlineService.ts'

interface Conversation {
  contract: string
  clientLocation: string
}

const conversations = new Map<string, Conversation>()

/** The number of the contract that a conversation is about. */
export const contractOf = (cid: string): string | undefined => conversations.get(cid)?.contract

function logIn({ signature, custNumber, login, ZEX = '', clientLocation = '' }: Record<string, string>): object {
  const { customerNumber, customerLogin, interfacePartnerSignature } = offlineAccount
  const isKnown = signature === interfacePartnerSignature && custNumber === customerNumber && login === customerLogin
  if (!isKnown) return { error: 'Unknown account' }
  const cid = randomUUID()
  conversations.set(cid, { contract: /<az>([\w-]+)</.exec(ZEX)?.[1] ?? '', clientLocation })
  return { cid: `cid=${cid}` }
}

/** Tells the app that the user is done, by the app's own address with the conversation behind it. */
function partSelection(cid: string, { contract, clientLocation }: Conversation): string {
  const message = JSON.stringify(`${clientLocation}#ready_${contract}~cid_${cid}`).replaceAll('<', '\\u003c')
  const target = JSON.stringify(new URL(clientLocation).origin)
  const script = `document.querySelector('button').onclick = () => parent.postMessage({ message: ${message} }, ${target})`
  return page(
    'Part selection',
    `<p>Contract ${contract}</p><button type="button">Done</button><script>${script}</script>`,
  )
}

export function mountPageComponent(app: FastifyInstance): void {
  type Query = FastifyRequest<{ Querystring: Record<string, string> }>
  app.get('/offline/post.external', ({ query }: Query) => {
    const { cid, callback } = query
    const known = conversations.get(cid ?? '')
    const answer = cid ? known && `<result><az>${known.contract}</az></result>` : logIn(query)
    return `${callback === 'quenta.getData' ? callback : 'quenta.setCId'}(${JSON.stringify(answer ?? null)})`
  })
  app.get('/offline/vehicleRepair/graphicalPartSelectionPage.tmpl', ({ query }: Query, reply) => {
    const known = conversations.get(query.cid ?? '')
    if (!known) return reply.code(404).send('Unknown conversation')
    return reply.type('text/html; charset=utf-8').send(partSelection(query.cid!, known))
  })
}

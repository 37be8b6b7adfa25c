/** The way in for another site, such as the app, that shows a page in a frame: a login, the page, and the result of the work on it. */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { page } from './htmlPage.ts'
import type { World } from './handler.ts'
import { offlineAccount } from './offlineService.ts'
import type { Contract } from './offlineService/contracts.ts'
import type { Store } from './store.ts'
import { serverBasePath } from './web/addresses.ts'
import { beginConversation, conversationsIn } from './web/conversations.ts'

function logIn(store: Store, query: Record<string, string>): object {
  const { signature, custNumber, login, ZEX = '', clientLocation = '' } = query
  const { customerNumber, customerLogin, interfacePartnerSignature } = offlineAccount
  const isKnown = signature === interfacePartnerSignature && custNumber === customerNumber && login === customerLogin
  if (!isKnown) return { error: 'Unknown account' }
  const contract = store.collection<Contract>('contract').get(/<az>([\w-]+)</.exec(ZEX)?.[1] ?? '')
  if (!contract) return { error: 'Unknown contract' }
  const { id: contractId, clientId } = contract
  const { cid } = beginConversation(store, { clientId, contractId, language: 'en', outside: { clientLocation } })
  return { cid: `cid=${cid}`, redirect: '/done.external' }
}

/** Tells the app that the user is done, by the app's own address with the conversation behind it. */
function partSelection(cid: string, contract: string, clientLocation: string): string {
  const message = JSON.stringify(`${clientLocation}#ready_${contract}~cid_${cid}`).replaceAll('<', '\\u003c')
  const target = JSON.stringify(new URL(clientLocation).origin)
  const script = `document.querySelector('button').onclick = () => parent.postMessage({ message: ${message} }, ${target})`
  return page(
    'Part selection',
    `<p>Contract ${contract}</p><button type="button">Done</button><script>${script}</script>`,
  )
}

export function mountPageComponent(app: FastifyInstance, { store }: World): void {
  type Query = FastifyRequest<{ Querystring: Record<string, string> }>
  app.get(`${serverBasePath}post.external`, ({ query }: Query) => {
    const { cid, callback } = query
    const known = conversationsIn(store).get(cid ?? '')
    const answer = cid ? known?.outside && `<result><az>${known.contractId}</az></result>` : logIn(store, query)
    return `${callback === 'quenta.getData' ? callback : 'quenta.setCId'}(${JSON.stringify(answer ?? null)})`
  })
  app.get(`${serverBasePath}done.external`, ({ query }: Query, reply) => {
    const known = conversationsIn(store).get(query.cid ?? '')
    if (!known?.outside) return reply.code(404).send('Unknown conversation')
    const html = partSelection(known.cid, known.contractId!, known.outside.clientLocation)
    return reply.type('text/html; charset=utf-8').send(html)
  })
}

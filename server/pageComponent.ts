/** The way in for another site, such as the app, that shows the web pages in a frame: a login, and the result of the work on them. */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { languageOf, type Language, type World } from './handler.ts'
import { contractOfCompany } from './offlineService/contracts.ts'
import { serve } from './serve.ts'
import { serverBasePath } from './webAddresses.ts'
import { contractOf, findOwnContract, type WebCall } from './web/call.ts'
import { beginConversation, conversationsIn, type Conversation } from './web/conversations.ts'
import { Flow } from './web/flow.ts'
import { admit } from './web/outsideLogin.ts'
import { refusal } from './refusals.ts'
import { billedCostsOf } from './web/resultPage/shownResult.ts'

type Query = Record<string, string | undefined>

/**
 * Builds the call that the page functions expect out of a conversation alone. There are no
 * parameters, body or user in it, so whatever it may do has to follow from the conversation.
 */
function callIn(world: World, conversation: Conversation): WebCall {
  const { language } = conversation
  const parameters = new URLSearchParams()
  return { world, store: world.store, conversation, language, parameters, body: undefined, user: undefined }
}

/** The start parameters come as XML or as JSON. */
function startParameter(zex: string, name: string): string | undefined {
  // Takes the text up to the next tag: `<data><az>17</az></data>` gives `17` for `az`. The name
  // goes into the pattern as it is, so it must hold no special characters.
  if (zex.startsWith('<')) return new RegExp(`<${name}>([^<]*)<`).exec(zex)?.[1]
  try {
    // A number becomes text, so `{"az":17}` also gives `17`. Text that is no JSON, the empty one
    // included, counts as a missing parameter.
    return (JSON.parse(zex) as Record<string, unknown>)[name]?.toString()
  } catch {
    return undefined
  }
}

/**
 * Account, address and contract are checked in this order, and a conversation begins only after
 * all three have passed.
 */
function logIn(world: World, query: Query, browserLanguage: Language): object {
  const { store } = world
  const { ZEX = '', clientLocation = '', firstPage, lastPage } = query
  const admission = admit(store, query)
  if (!admission) return { error: 'Unknown account' }
  // An address that can't be parsed has no protocol and is refused like one with `javascript:`.
  if (!/^(https?|capacitor):$/.test(URL.parse(clientLocation)?.protocol ?? ''))
    return { error: 'Unknown client location' }
  const contract = contractOfCompany(store, admission.clientId, startParameter(ZEX, 'az'))
  // An admission that names a contract is good for that one only: with a token for A and B in
  // `ZEX`, the ids differ and the login fails. Without a named contract the default makes the
  // comparison hold.
  const { contractId = contract?.id, userId, language = browserLanguage } = admission
  if (!contract || contract.id !== contractId) return { error: 'Unknown contract' }

  // This entry also marks the conversation as one from outside; `outsideCall` ignores those
  // without it.
  const outside = { clientLocation, firstPage, lastPage, userId, isZelkora: startParameter(ZEX, 'zelkora') === 'true' }
  const conversation = beginConversation(store, { clientId: contract.clientId, contractId, language, outside })
  const [first] = new Flow(callIn(world, conversation)).offered('flow')
  if (!first) return { error: 'No such pages' }
  // Its conversation is all that an outside caller has of a session.
  const { cid } = conversation
  return { cid: `cid=${cid}`, session: cid, redirect: `/vehicleRepair/${first.name}.tmpl` }
}

/**
 * Null stands for an ended session as well as for a contract that isn't found. Amounts have two
 * decimals, so 1969.5 is handed over as `1969.50`.
 */
function resultOf(call: WebCall | undefined): string | null {
  const contract = call && findOwnContract(call)
  if (!contract) return null
  const { net, gross, currency } = billedCostsOf(call.store, contract)
  const elements = Object.entries({ az: contract.id, net: net.toFixed(2), gross: gross.toFixed(2), currency })
  return `<result>${elements.map(([name, value]) => `<${name}>${value}</${name}>`).join('')}</result>`
}

export function mountPageComponent(app: FastifyInstance, world: World): void {
  const conversations = conversationsIn(world.store)
  function outsideCall(cid: string | null | undefined): WebCall | undefined {
    const conversation = conversations.get(cid ?? '')
    // A conversation that did not begin by a login here yields nothing, so its `cid` can neither
    // fetch a result nor end it through these routes.
    return conversation?.outside && callIn(world, conversation)
  }

  app.get(`${serverBasePath}post.external`, ({ query, headers }: FastifyRequest<{ Querystring: Query }>, reply) => {
    const language = languageOf({ headers: { 'accept-language': headers['accept-language'] } })
    const call = outsideCall(query.cid)
    // The same address may give another answer each time, since the work goes on and each login
    // begins a new session.
    reply.header('Cache-Control', 'no-store')
    if (query.ready) {
      // The page has nothing to hand over; it learns that the caller can still fetch the result.
      return serve(world, reply, { operation: 'ready' }, () => {
        // Thrown inside the function given to `serve`, so that the refusal becomes an answer with
        // a status.
        if (!call) throw refusal('unknownConversation', language)
        contractOf(call)
      })
    }
    // A login stays out of the list of received requests.
    if (query.callback === 'quenta.getData') return `quenta.getData(${JSON.stringify(resultOf(call))})`
    // Whatever is neither `ready` nor a request for the result counts as a login.
    return `quenta.setCId(${JSON.stringify(logIn(world, query, language))})`
  })

  app.post(`${serverBasePath}sessionKill`, ({ body }) => {
    // A missing body becomes a text without `sessionId`. Then, as for a session that has already
    // ended, nothing is deleted and the answer is the same empty one.
    const call = outsideCall(new URLSearchParams(String(body)).get('sessionId'))
    if (call) conversations.delete(call.conversation.cid)
    return ''
  })
}

import type { PageRecord } from '../../../www/zod/global/pageRecord.ts'
import type { RunningServer } from '../../app.ts'

type Fields = Record<string, string | string[]>

const formOf = (fields: Fields) =>
  new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => [value].flat().map((one) => [name, one])))

/** Talks to the dispatcher as a browser does: with the cookie of its sign-in, in the conversation that it opened last. */
export class Visitor {
  cookie = ''
  cid = ''
  readonly #server: RunningServer

  constructor(server: RunningServer) {
    this.#server = server
  }

  /** `path` lies below the base path. A redirect is given back, not followed. */
  async request(path: string, fields: Fields, method: 'GET' | 'POST' = 'POST'): Promise<Response> {
    const address = `${this.#server.address}/web/${path}`
    const form = formOf({ ...(this.cid && { cid: this.cid }), ...fields })
    const options = { headers: { cookie: this.cookie }, redirect: 'manual' } as const
    const answer = await (method === 'GET'
      ? fetch(`${address}?${form}`, options)
      : fetch(address, { ...options, method, body: form }))
    // An answer that nobody reads would keep the server from closing.
    return new Response(await answer.arrayBuffer(), answer)
  }

  async signIn(email = 'anna@example.org', more: Fields = {}): Promise<this> {
    const answer = await this.request('signIn', { email, password: 'test', ...more })
    this.cookie = answer.headers.getSetCookie()[0]!.split(';')[0]!
    this.cid = ''
    this.cid = (await this.page('contractListPage')).cid
    return this
  }

  call(componentName: string, action: string, fields: Fields = {}): Promise<Response> {
    return this.request('dispatcher--/call', { componentName, action, ...fields })
  }

  async page<Own = unknown>(pageName: string): Promise<PageRecord & { data: Own }> {
    const answer = await this.request('dispatcher--/page', { pageName }, 'GET')
    if (!answer.ok) throw new Error(`${await answer.text()} (${answer.status})`)
    return (await answer.json()) as PageRecord & { data: Own }
  }

  async open(contractId: string, { older = false } = {}): Promise<this> {
    const answer = await this.call('standIn.contractListPage', 'openContract', { contractId, older: String(older) })
    this.cid = new URL(await answer.text(), this.#server.address).searchParams.get('cid')!
    return this
  }
}

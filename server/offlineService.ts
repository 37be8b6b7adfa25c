/** The maker's service that the part selection on a phone talks to: a token for each call, and data of calculation contracts. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { randomUUID } from 'node:crypto'
import { brotliCompressSync, constants, gzipSync } from 'node:zlib'
import { Refusal, type World, languageNamed } from './handler.ts'
import { entryOf } from './joinTables.ts'
import { findAccount, type CompanyAccount } from './offlineService/accounts.ts'
import { findContract } from './offlineService/contracts.ts'
import { operations } from './offlineService/operations.ts'
import { isEquipmentData, isWork } from './offlineService/work.ts'
import { isRecord } from './records.ts'
import { serve, type Delivery } from './serve.ts'
import { serverBasePath } from './webAddresses.ts'
import { refusal } from './refusals.ts'

/** Where the service is found below the server's address. */
export const offlineService = {
  authURL: `${serverBasePath}Authentication/token`,
  serviceURL: `${serverBasePath}ZidAdOffline/`,
}

/** The account of each token that was not used yet; one is good for one call. */
const tokens = new Map<string, CompanyAccount>()

function createToken(request: Record<string, unknown>, { store }: World): string {
  const account = findAccount(store, request.customerNumber, request.user)
  const isProven =
    request.action === 'generateToken' &&
    request.password === account?.password &&
    String(request.interfacePartnerNumber) === account?.interfacePartnerNumber &&
    request.interfacePartnerSignature === account?.interfacePartnerSignature
  if (!account || !isProven) throw new Refusal(401, 'Unknown account')
  const token = randomUUID()
  tokens.set(token, account)
  return token
}

function hasEquipment({ equipment }: Record<string, unknown>): boolean {
  try {
    return isEquipmentData(JSON.parse(String(equipment)))
  } catch {
    return false
  }
}

/** What calls can't do without, beside the contract. */
const checks: Record<string, (request: Record<string, unknown>) => boolean> = {
  saveOfflineModifications: ({ modifications }) => isWork(modifications),
  getCalculationPreview: ({ modifications }) => isWork(modifications),
  checkEquipmentOffline: ({ processes }) => Array.isArray(processes),
  updateEquipmentOffline: hasEquipment,
  getVehicleRimImages: ({ request }) => isRecord(request),
}

function run(operation: string, body: Record<string, unknown>, world: World, token: string | undefined): unknown {
  if (operation === 'token') return createToken(body, world)
  const account = tokens.get(token ?? '')
  if (!account) throw new Refusal(401, 'Unknown token')
  tokens.delete(token!)
  const work = entryOf(operations, operation)
  if (!work) throw new Refusal(404, `No operation ${operation}`)
  // The same for every operation: the contract that it names must be one of the company.
  if (body.contractId !== undefined) findContract(world.store, body.contractId, account.clientId)
  if (entryOf(checks, operation)?.(body) === false)
    throw refusal('unreadable', languageNamed(isRecord(body.locale) ? String(body.locale.language) : ''))
  return work(body, world, account)
}

/** Higher qualities take longer than the bytes that they save. */
const quickBrotli = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }

function pack(reply: FastifyReply, result: unknown): Buffer {
  const text = typeof result === 'string' ? result : JSON.stringify(result)
  const gzipped = gzipSync(text)
  const takesBrotli = /\bbr\b/.test(String(reply.request.headers['accept-encoding']))
  reply.header('Content-Type', typeof result === 'string' ? 'text/plain; charset=utf-8' : 'application/json')
  // The device reckons its progress from this size and the unpacked bytes, so it stays that of gzip.
  reply.header('Gzip-Content-Length', gzipped.length)
  reply.header('Content-Encoding', takesBrotli ? 'br' : 'gzip')
  return takesBrotli ? brotliCompressSync(text, quickBrotli) : gzipped
}

const packed: Delivery = {
  send: (reply, result) => reply.send(pack(reply, result)),
  /** Half of an answer, and then nothing. */
  lose(reply, result) {
    const content = pack(reply, result)
    reply.hijack()
    for (const [name, value] of Object.entries(reply.getHeaders())) reply.raw.setHeader(name, value!)
    reply.raw.setHeader('Content-Length', content.length)
    reply.raw.write(content.subarray(0, content.length / 2), () => reply.raw.destroy())
  },
}

function answer(world: World, request: FastifyRequest, reply: FastifyReply): Promise<unknown> {
  const operation = request.url.split('?')[0]!.split('/').at(-1)!
  const token = request.headers['zav-authorizationtoken'] as string | undefined
  const body = (request.body ?? {}) as Record<string, unknown>
  const work = () => run(operation, { ...(request.query as object), ...body }, world, token)
  return serve(world, reply, { operation, body, token }, work, packed)
}

export function mountOfflineService(app: FastifyInstance, world: World): void {
  for (const address of [
    `${serverBasePath}Authentication/*`,
    `${serverBasePath}VehicleImagery/*`,
    `${offlineService.serviceURL}*`,
  ])
    app.post(address, (request, reply) => answer(world, request, reply))
}

import { RequestFailure } from '../../../global/requests.ts'
import { controller } from './controller.ts'
import { endTransfers, taskRegistration } from './transfers.ts'
import type { ContractId, ProgressFunction } from './types.ts'

export const noConnection = 'tamberil.noConnection'

interface Answer {
  status: number
  text: string
}

const localHosts = new Set(['localhost', '127.0.0.1', '[::1]'])

/** Every request carries the account or a token made for it. */
function checkAddress(address: string): void {
  const { protocol, hostname } = new URL(address)
  if (protocol === 'https:' || (protocol === 'http:' && localHosts.has(hostname))) return
  throw new TypeError('The offline service must have an https address')
}

async function readText(response: Response, progressFunction: ProgressFunction): Promise<string> {
  if (!response.body) return response.text()
  const compressedSize = Number(response.headers.get('Gzip-Content-Length'))
  const decoder = new TextDecoder()
  const reader = response.body.getReader()
  let text = ''
  let received = 0
  for (;;) {
    const { done, value } = await reader.read()
    if (done) return text + decoder.decode()
    received += value.length
    text += decoder.decode(value, { stream: true })
    progressFunction(received, compressedSize)
  }
}

interface Post {
  headers?: Record<string, string>
  /** Makes it possible to break the request off. */
  taskId?: string
  progressFunction?: ProgressFunction
}

/** Milliseconds without a sign of life after which an answer counts as lost. */
const patience = 30_000
/** A browser doesn't tell how far a request has gone out, so a large one gets the time that the worst line needs. */
const charactersPerMillisecond = 4

/** Rejects with a `RequestFailure` when no answer arrives. */
async function post(address: string, body: unknown, { headers, taskId, progressFunction }: Post): Promise<Answer> {
  checkAddress(address)
  const task = new AbortController()
  if (taskId) taskRegistration.addTask(taskId, task)
  const content = body === undefined ? undefined : JSON.stringify(body)
  let isLate = false
  let timer: ReturnType<typeof setTimeout> | undefined
  function waitAtMost(milliseconds: number): void {
    clearTimeout(timer)
    timer = setTimeout(() => {
      isLate = true
      task.abort()
    }, milliseconds)
  }
  try {
    waitAtMost(patience + (content?.length ?? 0) / charactersPerMillisecond)
    const response = await fetch(address, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: content,
      signal: task.signal,
      cache: 'no-store',
    })
    waitAtMost(patience)
    const text = await readText(response, (received, compressedSize) => {
      waitAtMost(patience)
      progressFunction?.(received, compressedSize)
    })
    return { status: response.status, text }
  } catch {
    throw new RequestFailure(0, task.signal.aborted && !isLate ? 'abort' : 'error')
  } finally {
    clearTimeout(timer)
    if (taskId) taskRegistration.removeTask(taskId, task)
  }
}

const isOk = ({ status }: Answer): boolean => status >= 200 && status < 300

/** Asks for a token. None is kept, since it holds for one call. */
async function invokeAuthentication(): Promise<string> {
  const { customerNumber, customerLogin, password, productVariant } = controller
  const { interfacePartnerNumber, interfacePartnerSignature } = controller
  const request = {
    action: 'generateToken',
    customerNumber,
    user: customerLogin,
    password,
    productVariant,
    interfacePartnerNumber,
    interfacePartnerSignature,
  }
  const answer = await post(controller.authURL, request, { taskId: 'getToken' })
  if (!isOk(answer)) throw new RequestFailure(answer.status, 'Sign-in refused', answer.text)
  return answer.text
}

function serviceAddress(serviceName?: string): string {
  const { serviceURL } = controller
  if (!serviceName) return serviceURL
  return `${serviceURL.slice(0, serviceURL.lastIndexOf('/', serviceURL.length - 2) + 1)}${serviceName}/`
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

const failureText = (method: string, { status, text }: Answer): string =>
  `Error invoking service ${method.split('?')[0]}${text && `\n${text}`}${status ? `\nStatus:${status}` : ''}`

export async function invokeService<Reply>(
  method: string,
  postData?: Record<string, unknown>,
  serviceName?: string,
  progressFunction?: ProgressFunction,
  taskId?: string,
): Promise<Reply> {
  if (controller.isOffline) throw noConnection
  if (!controller.customerLogin) Object.assign(controller, await controller.device.findAccount())
  const body = postData && { ...postData, clientVersion: controller.clientVersion }
  const token = await invokeAuthentication()
  const answer = await post(serviceAddress(serviceName) + method, body, {
    headers: { 'ZAV-AuthorizationToken': token },
    taskId,
    progressFunction,
  }).catch((failure: unknown) => {
    if (progressFunction) endTransfers(postData?.contractId as ContractId, false)
    const isLost = failure instanceof RequestFailure && failure.statusText !== 'abort'
    throw isLost ? failureText(method, { status: 0, text: '' }) : failure
  })
  if (progressFunction) endTransfers(postData?.contractId as ContractId, true)
  if (!isOk(answer)) throw failureText(method, answer)
  return parsed(answer.text) as Reply
}

export async function getServerVersion(): Promise<string> {
  controller.serverVersion ||= await invokeService<string>('getProductVersion', {}, 'Authentication')
  return controller.serverVersion
}

export const checkDeviceConnection = (): boolean => controller.device.isConnected()

export function onOfflineMode(): void {
  controller.isOffline = true
  controller.disableComponents(true)
}

export function onOnlineMode(): void {
  controller.isOffline = false
  controller.disableComponents(false)
}

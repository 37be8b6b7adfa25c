/** A request is given up when nothing has gone out or come in for this long, in milliseconds. */
export const longestSilence = 60_000

/** In bytes. */
export interface UploadProgress {
  loaded: number
  total: number
}

interface Outgoing {
  method: string
  headers: Headers
  body: string | Blob | FormData | undefined
  signal?: AbortSignal
  onProgress?: (progress: UploadProgress) => void
}

type Send = (address: string, request: Outgoing & { signal: AbortSignal }, stir: () => void) => Promise<Response>

/** Sends a request and gives its answer once that has come whole. Rejects when the connection breaks or falls silent. */
export async function transport(address: string, request: Outgoing): Promise<Response> {
  const stop = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  function stir(): void {
    clearTimeout(timer)
    timer = setTimeout(() => stop.abort(), longestSilence)
  }
  const cancel = (): void => stop.abort(request.signal?.reason)
  request.signal?.throwIfAborted()
  request.signal?.addEventListener('abort', cancel)
  const send = typeof request.body === 'object' && 'XMLHttpRequest' in globalThis ? sendFile : sendPlain
  try {
    stir()
    return await send(address, { ...request, signal: stop.signal }, stir)
  } finally {
    clearTimeout(timer)
    request.signal?.removeEventListener('abort', cancel)
  }
}

const keptAliveLength = 16_000
const isPageLeaving = (): boolean => globalThis.document?.visibilityState === 'hidden'

const sendPlain: Send = async (address, { method, headers, body, signal }, stir) => {
  // A page that is being reloaded or closed takes its other requests with it. Browsers refuse more than 64 KiB here.
  const keepalive = isPageLeaving() && typeof body === 'string' && body.length < keptAliveLength
  const response = await fetch(address, { method, headers, body, signal, keepalive })
  // The copy shows the progress; the answer itself stays unread.
  const reader = response.clone().body?.getReader()
  stir()
  if (reader) while (!(await reader.read()).done) stir()
  return response
}

/** `fetch` does not tell how far a file has got, so a slow line could not be told from a dead one. */
const sendFile: Send = (address, { method, headers, body, signal, onProgress }, stir) =>
  new Promise<XMLHttpRequest>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, address)
    request.responseType = 'blob'
    headers.forEach((value, name) => request.setRequestHeader(name, value))
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      stir()
      onProgress?.({ loaded, total })
    })
    request.addEventListener('progress', stir)
    request.addEventListener('load', () => resolve(request))
    request.addEventListener('error', () => reject(new Error('The connection broke')))
    request.addEventListener('abort', () => reject(signal.reason as Error))
    signal.addEventListener('abort', () => request.abort())
    request.send(body)
  }).then(responseOf)

function responseOf(request: XMLHttpRequest): Response {
  const { status, statusText } = request
  const lines = request.getAllResponseHeaders().matchAll(/^([^:\s]+): ?(.*)$/gm)
  const headers = [...lines].map(([, name, value]): [string, string] => [name!, value!])
  const content = request.response as Blob | null
  return new Response(content?.size ? content : null, { status, statusText, headers })
}

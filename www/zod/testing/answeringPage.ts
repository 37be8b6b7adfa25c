import { onTestFinished, vi } from 'vitest'
import { startPage, ZavClass } from '../global/zavClass.ts'
import type { ServerPageSettings } from '../global/zavInstance.ts'

export type Fields = Record<string, string>

/** A fresh page object whose requests the test answers, with a response or plain data. Gives the list of their fields, without the id. */
export function answeringPage(
  answer: (fields: Fields) => unknown,
  settings: Partial<ServerPageSettings> = {},
): Fields[] {
  const requests: Fields[] = []
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    const { requestId: _, ...fields }: Fields = Object.fromEntries(
      new URLSearchParams((body as string | null) ?? address.split('?')[1]),
    )
    requests.push(fields)
    const result = await answer(fields)
    return result instanceof Response ? result : Response.json(result ?? {})
  })
  startPage(ZavClass, { messages: zavInstance.messages, ...settings })
  onTestFinished(() => {
    vi.unstubAllGlobals()
    globalThis.document?.body.replaceChildren()
  })
  return requests
}

export const outOfOrder = (): Response => new Response('Out of order', { status: 500 })

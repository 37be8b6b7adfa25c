import type { Handlers } from '../handler.ts'

export const sessionHandlers: Handlers = {
  session: { POST: () => ({}) },
}

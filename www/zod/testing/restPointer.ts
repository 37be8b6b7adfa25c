/** Test files share the browser's pointer: resting over an element, it would enter what the next test opens there. */
import { beforeEach } from 'vitest'
import { commands } from 'vitest/browser'

declare module 'vitest/browser' {
  interface BrowserCommands {
    restPointer: () => Promise<void>
  }
}

beforeEach(() => commands.restPointer())

/**
 * Test files share a tab of the browser: what one left in its storage would come back in the next, and its pointer, resting over an
 * element, would enter what the next test opens there.
 */
import { beforeEach } from 'vitest'
import { commands } from 'vitest/browser'

declare module 'vitest/browser' {
  interface BrowserCommands {
    restPointer: () => Promise<void>
  }
}

for (const storage of [sessionStorage, localStorage]) storage.clear()
beforeEach(() => commands.restPointer())

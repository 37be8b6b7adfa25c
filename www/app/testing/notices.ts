import type { PushFrame } from '../shell/pushSocket.ts'

declare module '../shell/events.ts' {
  interface Notices {
    /** Tells a test that the server's events arrive. */
    'socket:welcome': PushFrame
  }
}

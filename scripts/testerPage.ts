/**
 * The page of a test connects to the runner as soon as it begins, which Chromium now and then refuses to a frame that has only just opened.
 * The runner's script then connects anew, but goes on waiting for the first connection, and the test fails after a minute. So whoever
 * waits for a connection is told of the next one to the same address, too.
 */
import type { Plugin } from 'vite'

const script = `{
  const waiting = new Map()
  window.WebSocket = class extends WebSocket {
    addEventListener(type, listener, options) {
      super.addEventListener(type, listener, options)
      if (type !== 'open') return
      const earlier = waiting.get(this.url) ?? []
      waiting.set(this.url, [...earlier, listener])
      super.addEventListener('open', (event) => earlier.forEach((each) => each(event)))
    }
  }
}`

export const testerPage = (): Plugin => ({
  name: 'tester-page',
  transformIndexHtml: () => [{ tag: 'script', children: script, injectTo: 'head-prepend' }],
})

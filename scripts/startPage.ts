/** Saves the start page the round trips that a slow line makes long. */
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The start waits for the browser forms of these plug-ins, and would ask for one after the other. */
const awaited = /(@capacitor\/(preferences|network)|capacitor-secure-storage)\/.*(web|base)\.js$/

/** The logo would otherwise queue behind all the scripts. */
const withPictures = (html: string): string =>
  html.replaceAll(/src="(\/img\/[\w-]+\.svg)"/g, (_, path: string) => {
    const picture = readFileSync(new URL(`../www/public${path}`, import.meta.url))
    return `src="data:image/svg+xml;base64,${picture.toString('base64')}"`
  })

export const startPage = (): Plugin => ({
  name: 'start-page',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, bundle = {} }) {
      if (path !== '/index.html') return html
      const chunks = Object.values(bundle).filter(
        (file) => file.type === 'chunk' && file.moduleIds.some((id) => awaited.test(id)),
      )
      const tags = chunks.map(({ fileName }) => ({
        tag: 'link',
        attrs: { rel: 'modulepreload', crossorigin: true, href: `/${fileName}` },
        injectTo: 'head' as const,
      }))
      return { html: withPictures(html), tags }
    },
  },
})

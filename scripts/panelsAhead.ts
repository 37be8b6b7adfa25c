/**
 * Names in the page of the phone's part selection what its panels need. They would else be asked for only when the contract
 * has arrived, and the first picture waits for them. The app fetches ahead all that this page names.
 */
import type { Plugin, Rolldown } from 'vite'
import { isOuterPanel } from '../www/zod/bundles.ts'

function filesOfPanels(bundle: Rolldown.OutputBundle): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const needed = new Set(chunks.filter(({ moduleIds }) => moduleIds.some(isOuterPanel)))
  for (const { imports } of needed) for (const chunk of chunks) if (imports.includes(chunk.fileName)) needed.add(chunk)
  return [...needed].flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])])
}

export const panelsAhead = (): Plugin => ({
  name: 'panels-ahead',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, bundle }) {
      if (path !== '/vorAzUveMobile.html' || !bundle) return html
      return filesOfPanels(bundle)
        .filter((name) => !html.includes(name))
        .map((name) => ({ tag: 'link', attrs: { rel: 'prefetch', href: `/${name}` }, injectTo: 'head' as const }))
    },
  },
})

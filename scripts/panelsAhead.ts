/**
 * Names in the page of the phone's part selection what its panels need. They would else be asked for only when the contract
 * has arrived, and the first picture waits for them. The app fetches ahead all that this page names.
 * What is to be at hand when the connection is gone stands apart, since it is fetched behind the first picture.
 */
import type { Plugin, Rolldown } from 'vite'
import { bundleOf, isOuterPanel } from '../www/zod/bundles.ts'
import { pathOf } from './chunks.ts'

/** The files with such modules, and all that these import. */
function filesWith(isWanted: (path: string) => boolean, bundle: Rolldown.OutputBundle): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const needed = new Set(chunks.filter(({ moduleIds }) => moduleIds.some((id) => isWanted(pathOf(id)))))
  for (const { imports } of needed) for (const chunk of chunks) if (imports.includes(chunk.fileName)) needed.add(chunk)
  return [
    ...new Set([...needed].flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])])),
  ]
}

export const panelsAhead = (): Plugin => ({
  name: 'panels-ahead',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, bundle }) {
      if (path !== '/vorAzUveMobile.html' || !bundle) return html
      const atStart = filesWith(isOuterPanel, bundle)
      const later = filesWith((file) => bundleOf(file)?.offline === true, bundle)
      const isNew = (name: string): boolean => !html.includes(name)
      const tags = atStart
        .filter(isNew)
        .map((name) => ({ tag: 'link', attrs: { rel: 'prefetch', href: `/${name}` }, injectTo: 'head' as const }))
      const content = later.filter((name) => isNew(name) && !atStart.includes(name)).map((name) => `/${name}`)
      return [...tags, { tag: 'meta', attrs: { name: 'later', content: content.join(' ') }, injectTo: 'head' as const }]
    },
  },
})

/** Names in the page of the phone's part selection what is to be at hand when the connection is gone: it is fetched behind the first picture. */
import type { Plugin, Rolldown } from 'vite'
import { bundleOf } from '../www/zod/bundles.ts'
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
      const names = filesWith((file) => bundleOf(file)?.offline === true, bundle).filter((name) => !html.includes(name))
      const content = names.map((name) => `/${name}`).join(' ')
      return [{ tag: 'meta', attrs: { name: 'later', content }, injectTo: 'head' }]
    },
  },
})

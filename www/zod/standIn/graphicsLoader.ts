/** Stands in for the loader page of a content server: it reads that server's public files for the page that holds it. */
import type { LoaderAnswer, LoaderRequest } from '../zaziduvarureriv/view/mainLayout/types.ts'

const publicFiles = `${location.origin}/web/content/`

async function read({ svg, transfile, file, lang }: LoaderRequest): Promise<string> {
  const address = new URL(svg ?? file ?? `${transfile}.texts`, publicFiles)
  // Any site can hold this page.
  if (!address.href.startsWith(publicFiles)) throw new Error('Not a file of this server')
  if (lang) address.searchParams.set('lang', lang)
  const response = await fetch(address, { credentials: 'omit' })
  if (!response.ok) throw new Error(`Status ${response.status}`)
  return response.text()
}

async function answerTo(request: LoaderRequest): Promise<LoaderAnswer> {
  const { graphicsLoaderId } = request
  try {
    return { graphicsLoaderId, [request.svg ? 'image' : 'data']: await read(request) }
  } catch (error) {
    return { graphicsLoaderId, error: String(error) }
  }
}

addEventListener('message', async ({ source, origin, data }: MessageEvent<LoaderRequest | null>) => {
  if (source === parent && data?.graphicsLoaderId) parent.postMessage(await answerTo(data), origin)
})

/** Files that lie on another site are read by a hidden page of that site, which answers with window messages. */
import { localizationData } from '../../model/localizationData.ts'
import type { FileCallback, LoaderAnswer, LoaderFrame, LoaderRequest } from './types.ts'

/** Milliseconds until a caller is told that no answer has come. */
const patience = 30_000

interface Asked {
  file: string
  callback: FileCallback
  timer?: ReturnType<typeof setTimeout>
}

/** An answer carries only its id, so of the requests under one id only the first is on its way. */
const cdnLoaderCallbacks = new Map<string, Asked[]>()
let frame: HTMLIFrameElement | undefined
/** The frame's window, once its page has loaded. */
let cdnLoader: Window | null = null

const loaderOrigin = (): string => new URL(frame!.src).origin

function requestFor(graphicsLoaderId: string, file: string): LoaderRequest {
  const lang = localizationData.languageIso
  if (graphicsLoaderId.startsWith('groupSvg_')) return { graphicsLoaderId, svg: file, lang }
  if (graphicsLoaderId.startsWith('readTrans_')) return { graphicsLoaderId, transfile: file, lang }
  return graphicsLoaderId.startsWith('translated_') ? { graphicsLoaderId, file, lang } : { graphicsLoaderId, file }
}

function sendFirst(id: string): void {
  const first = cdnLoaderCallbacks.get(id)?.[0]
  if (!first) return
  first.timer ??= setTimeout(() => giveUp(id), patience)
  cdnLoader?.postMessage(requestFor(id, first.file), loaderOrigin())
}

function answer(id: string, contents: string | undefined, error: unknown): void {
  const queue = cdnLoaderCallbacks.get(id)
  if (!queue) return
  const { callback, timer } = queue.shift()!
  clearTimeout(timer)
  if (queue.length === 0) cdnLoaderCallbacks.delete(id)
  sendFirst(id)
  callback(contents, error, id)
}

/** The page may never have come. Loaded anew it serves another try, and can't hand a late answer to the next caller. */
function giveUp(id: string): void {
  cdnLoader = null
  frame?.setAttribute('src', frame.src)
  answer(id, undefined, 'No answer')
}

function ask(id: string, file: string, callback: FileCallback): void {
  const queue = cdnLoaderCallbacks.get(id) ?? []
  cdnLoaderCallbacks.set(id, queue)
  if (queue.push({ file, callback }) === 1) sendFirst(id)
}

function takeMessage({ source, origin, data }: MessageEvent<Partial<LoaderAnswer> | null>): void {
  if (!cdnLoader || source !== cdnLoader || origin !== loaderOrigin()) return
  if (data?.graphicsLoaderId) answer(data.graphicsLoaderId, data.image || data.data, data.error)
  else console.warn('Unexpected message contents')
}

export const loaderFrame: LoaderFrame = {
  addLoaderFrame(url) {
    frame?.remove()
    cdnLoader = null
    const added = (frame = document.createElement('iframe'))
    added.src = url
    added.style.display = 'none'
    added.addEventListener('load', () => {
      cdnLoader = added.contentWindow
      for (const id of cdnLoaderCallbacks.keys()) sendFirst(id)
    })
    document.getElementById('zidAdMainPanel')!.append(added)
  },

  initializeLoaderMessageListener: () => addEventListener('message', takeMessage),

  loadImage: (group, image, callback) => ask(`groupSvg_${group}`, image, callback),

  loadPartsData(partsUrl, callback) {
    ask('readTrans_parts', partsUrl, callback)
    ask('read_parts', partsUrl, callback)
  },

  loadCdnData: ask,
}

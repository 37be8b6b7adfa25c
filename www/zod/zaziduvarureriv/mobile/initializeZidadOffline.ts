import { Network } from '@capacitor/network'
import type { ContractInfo, MobileController } from '../controller/mobileController.ts'
import type { openElsewhere } from '../controller/mobileController/claims.ts'
import type { Device } from '../controller/mobileController/device.ts'
import type { Account } from '../controller/mobileController/types.ts'
import { deviceFiles } from './deviceFiles.ts'
import { withinArea } from './serverArea.ts'
import { lockAmongTabs } from './tabLocks.ts'
import { ZavMobilePartSelection } from './zavMobilePartSelection.ts'

export type { Account, ContractInfo, ZavMobilePartSelection }
export { deviceFiles }

/** What a call rejects with while another tab of the browser works on its contract. */
export type OpenElsewhere = typeof openElsewhere

/** What only the app can answer. */
export interface AppAnswers extends Pick<Device, 'askForNewGraphics' | 'findAccount' | 'mayUpload' | 'noteLateUpload'> {
  /** Ends the names of what is stored for the chosen server; empty for the first one. */
  serverMark(): string
}

/** Tells without the frame and its code whether any contract lies on the device. */
export const hasStoredContracts = async (serverMark: AppAnswers['serverMark']): Promise<boolean> => {
  const { files } = withinArea({ files: deviceFiles, keyValues: localStorage }, serverMark)
  return (await files.listFolders()).some((name) => name.startsWith('process_'))
}

const framePage = `${import.meta.env.BASE_URL}vorAzUveMobile.html`

/**
 * Brings the scripts and styles of the frame into the browser's cache, behind all other requests and without running them, and then its
 * texts, by the name of their table, such as "de_DE".
 */
export async function fetchFrameAhead(languageTable: string): Promise<void> {
  const get = async (address: string): Promise<Blob> => (await fetch(address, { priority: 'low' })).blob()
  // The page itself is small and all the rest waits for it, so it doesn't queue behind the photos.
  const page = new DOMParser().parseFromString(await (await fetch(framePage)).text(), 'text/html')
  const addresses = [...page.querySelectorAll('script[src], link[href]')].map(
    (element) => element.getAttribute('src') ?? element.getAttribute('href')!,
  )
  await Promise.all(addresses.map(get))
  await get(`${import.meta.env.BASE_URL}zod/lang/${languageTable}.js`)
}

/** Ends what belongs to the frame that is there now. */
let current = new AbortController()

function createFrame(): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.id = 'zidadIframe'
  frame.title = 'Part selection'
  frame.width = '1'
  frame.height = '1'
  frame.scrolling = 'no'
  frame.src = framePage
  Object.assign(frame.style, { display: 'none', visibility: 'hidden' })
  return frame
}

function untilLoaded(frame: HTMLIFrameElement, signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    frame.addEventListener('load', () => resolve(), { once: true })
    signal.addEventListener('abort', () => reject(new Error('Another part selection took the place of this one')))
  })
}

/** Tells whether there is a connection: now, and whenever that changes. */
async function followNetwork(signal: AbortSignal, tell: (isConnected: boolean) => void): Promise<void> {
  const listener = await Network.addListener('networkStatusChange', ({ connected }) => tell(connected))
  if (signal.aborted) void listener.remove()
  signal.addEventListener('abort', () => void listener.remove())
  tell((await Network.getStatus()).connected)
}

/**
 * Makes the hidden frame in which the part selection runs, in place of an earlier one: whoever holds its object must ask for the new
 * one. Without somebody to ask for newer drawings the stored ones stay.
 */
export async function initializeZidadOffline(
  appendTo: HTMLElement = document.body,
  { serverMark = () => '', ...answers }: Partial<AppAnswers> = {},
): Promise<ZavMobilePartSelection> {
  document.getElementById('zidadIframe')?.remove()
  current.abort()
  current = new AbortController()
  const { signal } = current

  const frame = createFrame()
  const loaded = untilLoaded(frame, signal)
  appendTo.append(frame)
  let connected = true
  let mobileController: MobileController | undefined
  const network = followNetwork(signal, (isConnected) => {
    connected = isConnected
    if (connected) mobileController?.onOnlineMode()
    else mobileController?.onOfflineMode()
  })
  await Promise.all([loaded, network])
  const start = frame.contentWindow?.startMobileController
  if (!start) throw new Error('The part selection could not be loaded')
  mobileController = await start({
    ...withinArea({ files: deviceFiles, keyValues: localStorage }, serverMark),
    lock: lockAmongTabs,
    isConnected: () => connected,
    askForNewGraphics: async () => false,
    findAccount: () => Promise.reject(new Error('The part selection has no account')),
    mayUpload: () => true,
    noteLateUpload: () => {},
    ...answers,
  })
  // It may have changed meanwhile.
  mobileController.isOffline = !connected
  return new ZavMobilePartSelection(mobileController)
}

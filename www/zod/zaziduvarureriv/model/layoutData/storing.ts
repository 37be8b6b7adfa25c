import { browserData } from '../browserData.ts'
import { createCookie, readCookie } from '../../../global/cookies.ts'
import { layout, type LayoutValues } from './values.ts'

export type ScreenType = `${'Landscape' | 'Portrait'}${'' | 'Fullscreen'}`

/** Changes within this time, in milliseconds, travel to the server together. */
const gatheringTime = 2000

export function getScreenType(): ScreenType {
  const orientation = globalThis.screen?.orientation?.type
  const isPortrait = orientation ? orientation.includes('portrait') : !matchMedia('(orientation: landscape)').matches
  const isFullscreen = document.fullscreenElement?.id === 'zidAdMainPanel'
  return `${isPortrait ? 'Portrait' : 'Landscape'}${isFullscreen ? 'Fullscreen' : ''}`
}

/** Something was saved after the running call had taken its values. */
let changedMeanwhile = false
/** The next call, as long as it waits for further changes. */
let nextCall: ReturnType<typeof setTimeout> | undefined

/** Who comes back to the page finds it as it was. */
const saveBeforeLeaving = (): void => void (nextCall && saveInternal(true))

const cookieName = (): string => `zidAdLayout${getScreenType()}`

/** Stores the arrangement for this screen type, and a little later the whole layout on the server. */
export function save(): void {
  if (browserData.mobileMode || !layout.modified) return
  const arrangement = Object.fromEntries(layout.fieldsToSave.map((field) => [field, layout[field]]))
  createCookie(cookieName(), JSON.stringify(arrangement))
  layout.fromCookie = true
  if (layout.activeBackendCall) changedMeanwhile = true
  else {
    layout.activeBackendCall = true
    nextCall = setTimeout(saveInternal, gatheringTime)
    addEventListener('pagehide', saveBeforeLeaving)
  }
  layout.modified = false
}

export function saveInternal(keepalive = false): void {
  clearTimeout(nextCall)
  nextCall = undefined
  if (browserData.mobileMode) return
  layout.modified = false
  changedMeanwhile = false
  const finish = (failed: boolean): void => {
    layout.activeBackendCall = false
    layout.modified ||= failed || changedMeanwhile
    save()
  }
  globalThis.zavInstance.ajaxCall(
    {
      componentName: 'zaziduvarureriv.ZidAdRemoteHelper',
      action: 'saveLayoutData',
      layoutData: JSON.stringify(layout.toSimpleObject()),
    },
    // The cookie has the arrangement, and the next try follows at once: nobody has to hear of it.
    { type: 'POST', global: false, keepalive, success: () => finish(false), fail: () => finish(true) },
  )
}

function readArrangement(): Partial<LayoutValues> | null {
  try {
    const record: unknown = JSON.parse(readCookie(cookieName()) ?? 'null')
    return typeof record === 'object' ? record : null
  } catch {
    // A cookie that somebody damaged is as good as none.
    return null
  }
}

/** Takes over the arrangement that was stored for this screen type. */
export function load(): void {
  const arrangement = readArrangement()
  if (!arrangement) return
  const stored = layout.fieldsToSave.map((field) => [field, arrangement[field]] as const)
  Object.assign(layout, Object.fromEntries(stored.filter(([, value]) => value !== null && value !== undefined)))
  if (layout.constructionGroupsTop) layout.constructionGroupsHidden = true
  layout.fromCookie = true
}

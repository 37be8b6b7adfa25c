import { reportFailure } from './reportFailure.ts'
import { withQuery } from './requests.ts'
import { fileAddress } from './staticRoots.ts'

/** Files of the static roots that a page adds by name. The program's own code and style sheets come by `import`. */
export interface PageResources {
  /** The page's scripts run as modules. */
  isAmd: boolean
  /** Links a style sheet in front of all others, so that they override it. */
  includeCss(cssFile: string): void
  /** The style sheets side by side, then the scripts; each file once for the page. */
  loadCssJs(cssToLoad: readonly string[], jsToLoad: readonly string[], readyFunction?: () => void): void
  /** One after the other, so that they take effect in this order. */
  loadCssWithoutHead(cssToLoad: readonly string[], readyFunction?: () => void): void
  /** Only those that the page doesn't link yet. */
  requireCss(cssToCheck: readonly string[], readyFunction?: () => void): void
}

function addressOf(root: 'css' | 'js', name: string): string {
  const roots = globalThis.remoteStaticServer ?? zavInstance.remoteStaticServer
  return withQuery(roots ? roots[root] + name : fileAddress(name), String(roots?.touchTime ?? ''))
}

/** A file that fails leaves nothing behind, so that it can be asked for again. */
function add(page: Document, element: HTMLLinkElement | HTMLScriptElement, address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    element.onload = () => resolve()
    element.onerror = () => {
      element.remove()
      reject(new Error(`${address} can't be loaded`))
    }
    page.head.append(element)
  })
}

const linkTo = (href: string): HTMLLinkElement =>
  Object.assign(document.createElement('link'), { rel: 'stylesheet', type: 'text/css', media: 'all', href })

const loadSheet = (address: string): Promise<void> => add(document, linkTo(address), address)

/** Scripts run in the order in which they were asked for. */
export async function loadScript(src: string, page = document): Promise<void> {
  const script = Object.assign(page.createElement('script'), { src, async: false })
  await add(page, script, src)
  script.remove()
}

/** Puts the texts of a locale and the list of languages into the page object of a window. */
export async function loadMessageTable(locale: string, page = document): Promise<void> {
  await Promise.all([locale, 'languageMenu'].map((name) => loadScript(fileAddress(`lang/${name}.js`), page)))
  document.documentElement.lang = locale.slice(0, 2)
}

const loads = new Map<string, Promise<void>>()

function once(address: string, load: (address: string) => Promise<void>): Promise<void> {
  const loading =
    loads.get(address) ??
    load(address).catch((error: unknown) => {
      loads.delete(address)
      reportFailure(error)
    })
  loads.set(address, loading)
  return loading
}

/** A file that fails is told and counts as finished, or the page would stay covered. */
function whileBusy(work: () => Promise<unknown> | null, readyFunction?: () => void): void {
  const finish = (): void => {
    zavInstance.ajaxStop()
    readyFunction?.()
  }
  zavInstance.ajaxStart()
  const running = work()
  if (running) running.then(finish).catch(reportFailure)
  else finish()
}

export const resources: PageResources = {
  isAmd: true,

  includeCss(cssFile) {
    const id = cssFile.split('/').at(-1)!.replace('.', '_').toUpperCase()
    document.head.prepend(Object.assign(linkTo(cssFile), { id }))
  },

  loadCssJs(cssToLoad, jsToLoad, readyFunction) {
    async function loadAll(): Promise<void> {
      await Promise.all(cssToLoad.map((name) => once(addressOf('css', name), loadSheet)))
      await Promise.all(jsToLoad.map((name) => once(addressOf('js', name), loadScript)))
    }
    whileBusy(() => (cssToLoad.length + jsToLoad.length > 0 ? loadAll() : null), readyFunction)
  },

  loadCssWithoutHead(cssToLoad, readyFunction) {
    async function loadInTurn(): Promise<void> {
      for (const name of cssToLoad) await loadSheet(addressOf('css', name)).catch(reportFailure)
    }
    whileBusy(() => (cssToLoad.length > 0 ? loadInTurn() : null), readyFunction)
  },

  requireCss(cssToCheck, readyFunction) {
    const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')]
    const missing = cssToCheck.filter((name) => !links.some(({ href }) => href.split('?')[0]!.endsWith(name)))
    if (missing.length === 0) readyFunction?.()
    else if (zavInstance.isAmd) zavInstance.loadCssWithoutHead(missing, readyFunction)
    else zavInstance.loadCssJs(missing, [], readyFunction)
  },
}

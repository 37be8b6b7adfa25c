/*
 * Makes a browser context look like Capacitor's Android shell. In each page `connect` provides the
 * bridge object and the plugin headers on which the shell's own script builds. A plugin call
 * travels as JSON through `postMessage` to `askDevice`, which runs in Node and looks up the plugin
 * and method by name; the result goes back through `onmessage`. Preferences, secrets, files and
 * the camera flag live in Node, so they outlast a page load as a device's data outlast a restart.
 */
import { readFileSync } from 'node:fs'
import type { BrowserContext } from 'playwright'

const bridge = new URL('../node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', import.meta.url)

type Options = Record<string, string>
interface Call {
  pluginId: string
  methodName: string
  options: Options
}
interface Page {
  Capacitor: object
  askDevice(call: Call): Promise<object | null>
  androidBridge: { onmessage?: (event: { data: string }) => void; postMessage(call: string): void }
}

/** Files by their path; a folder has no content. */
function createFilesystem() {
  // Keys are paths without a slash at either end. Only null marks a folder; an empty string is an
  // empty file, so content must be compared with null and not tested for truth.
  const files = new Map<string, string | null>()
  const clean = (path = ''): string => path.replace(/^\/|\/$/g, '')
  // The added slash keeps `ab/x` out of the folder `a`. An empty path is the root and yields
  // everything.
  const below = (path: string) => [...files.keys()].filter((name) => !path || name.startsWith(`${path}/`))
  const find = (path: string): string | null => {
    if (!files.has(path)) throw new Error(`There is no "${path}"`)
    return files.get(path)!
  }
  function makeFolders(path: string): void {
    const levels = path.split('/')
    // For `a/b/c` this enters `a`, `a/b` and `a/b/c`, so that each level can be listed and looked
    // up.
    for (let depth = 1; depth <= levels.length; depth++) files.set(levels.slice(0, depth).join('/'), null)
  }
  const describe = (path: string) => ({
    name: path.split('/').at(-1),
    type: find(path) === null ? 'directory' : 'file',
    uri: `file:///data/${path}`,
    mtime: 1,
  })
  return {
    mkdir({ path }: Options) {
      if (files.has(clean(path))) throw new Error('The folder is there already')
      makeFolders(clean(path))
    },
    readdir({ path }: Options) {
      const folder = clean(path)
      // The root has no entry of its own and is not looked up; any other missing folder throws,
      // which the app receives as a failed call.
      if (folder) find(folder)
      // Only direct children are listed: for `a/b` the depth is 3, which takes `a/b/c` but not
      // `a/b/c/d`.
      const depth = folder ? folder.split('/').length + 1 : 1
      return {
        files: below(folder)
          .filter((name) => name.split('/').length === depth)
          .map(describe),
      }
    },
    rmdir({ path }: Options) {
      for (const name of [clean(path), ...below(clean(path))]) files.delete(name)
    },
    stat: ({ path }: Options) => describe(clean(path)),
    readFile: ({ path }: Options) => ({ data: find(clean(path)) }),
    writeFile({ path, data }: Options) {
      if (path!.includes('/')) makeFolders(clean(path!.slice(0, path!.lastIndexOf('/'))))
      files.set(clean(path), data!)
    },
    rename({ from, to }: Options) {
      for (const name of [clean(from), ...below(clean(from))]) {
        // Moves a folder with all it holds: from `a` to `b`, the entry `a/x` becomes `b` + `/x`.
        // The names were collected before the loop, so changing the map meanwhile does no harm.
        files.set(clean(to) + name.slice(clean(from).length), find(name))
        files.delete(name)
      }
    },
    deleteFile: ({ path }: Options) => void files.delete(clean(path)),
  }
}

/** Runs in the page: the wires between the script of the shell and the device. */
function connect(plugins: [name: string, methods: string[]][]): void {
  // Playwright passes this function to the page as text, so it can use nothing from this module
  // except its argument.
  const page = window as unknown as Page
  page.androidBridge = {
    postMessage(text) {
      const call = JSON.parse(text) as Call
      // Repeats the whole call, including fields that `Call` does not name, such as the callback
      // id by which the bridge finds who is waiting.
      const answer = (result: object): void =>
        page.androidBridge.onmessage?.({ data: JSON.stringify({ ...call, ...result }) })
      void page.askDevice(call).then((result) => result && answer(result))
    },
  }
  const method = (name: string) => ({ name, rtype: name === 'addListener' ? 'callback' : 'promise' })
  const headers = plugins.map(([name, methods]) => ({ name, methods: ['addListener', ...methods].map(method) }))
  page.Capacitor = { Plugins: {}, PluginHeaders: headers }
}

/**
 * Lets the app find itself in its shell for Android: with the real script of that shell, and a stand-in for the device behind it. The
 * camera never answers, since the system ends the app meanwhile; what it has taken is handed over at the next start.
 */
export async function putIntoAndroidShell(context: BrowserContext, version: string) {
  const [preferences, secrets] = [new Map<string, string>(), new Map<string, string>()]
  let isCameraOpen = false
  const plugins: Record<string, Record<string, (options: Options) => unknown>> = {
    Preferences: {
      keys: () => ({ keys: [...preferences.keys()] }),
      get: ({ key }) => ({ value: preferences.get(key!) ?? null }),
      set: ({ key, value }) => void preferences.set(key!, value!),
      remove: ({ key }) => void preferences.delete(key!),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey!) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey!, data!),
      internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey!) }),
    },
    Filesystem: createFilesystem(),
    App: { getInfo: () => ({ name: '', id: '', build: '1', version }) },
    Camera: { getPhoto: () => void (isCameraOpen = true) },
    Device: { getInfo: () => ({ platform: 'android', osVersion: '16', manufacturer: '', model: '' }) },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    StatusBar: { hide: () => {} },
  }
  const photo = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data: { path: 'file:///cache/a.jpg' } }

  await context.exposeFunction('askDevice', ({ pluginId, methodName, options }: Call): object | null => {
    if (methodName === 'addListener') {
      // Registering at the first start finds the camera closed and gets nothing. After `getPhoto`
      // the flag is up, so the registration at the next start receives the photo; lowering the
      // flag hands it over just once.
      if (options.eventName !== 'appRestoredResult' || !isCameraOpen) return null
      isCameraOpen = false
      return { save: true, success: true, data: photo }
    }
    try {
      const data = plugins[pluginId]![methodName]!(options) ?? {}
      // The method has run and raised the flag, but null means that `connect` sends no answer, so
      // the app's call stays pending.
      return pluginId === 'Camera' ? null : { success: true, data }
    } catch (error) {
      return { success: false, error: { message: String(error) } }
    }
  })
  await context.addInitScript(
    connect,
    Object.entries(plugins).map(([name, methods]) => [name, Object.keys(methods)] as [string, string[]]),
  )
  await context.addInitScript(readFileSync(bridge, 'utf8'))
  // The flag is given out as a function, since a plain value would stay at the false it has now.
  return { preferences, secrets, isCameraOpen: () => isCameraOpen }
}

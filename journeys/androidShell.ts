import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { BrowserContext } from 'playwright'

const bridge = new URL('../node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', import.meta.url)

/** Runs in the page: the device's side of the plug-ins that the app calls. Their files and values outlive a reload. */
function device(version: string): void {
  interface Call {
    callbackId: string
    pluginId: string
    methodName: string
    options: Record<string, string>
  }
  const parts = { Preferences: 'preferences', SecureStorage: 'secure', Filesystem: 'files' } as const
  const keysOf = (part: string) =>
    Object.keys(localStorage).flatMap((key) => (key.startsWith(`${part}:`) ? key.slice(part.length + 1) : []))
  const store = (part: string) => ({
    get: (key: string) => localStorage.getItem(`${part}:${key}`),
    set: (key: string, value: string) => localStorage.setItem(`${part}:${key}`, value),
    remove: (key: string) => localStorage.removeItem(`${part}:${key}`),
  })
  const [preferences, secure, files] = [store(parts.Preferences), store(parts.SecureStorage), store(parts.Filesystem)]
  const missing = (): never => {
    throw new Error('There is no such file')
  }
  /** The camera never answers: the system ends the app meanwhile, and hands the photo over at the next start. */
  const camera = store('camera')
  const methods: Record<string, Record<string, (options: Record<string, string>) => unknown>> = {
    Preferences: {
      keys: () => ({ keys: keysOf(parts.Preferences) }),
      get: ({ key }) => ({ value: preferences.get(key!) }),
      set: ({ key, value }) => preferences.set(key!, value!),
      remove: ({ key }) => preferences.remove(key!),
    },
    SecureStorage: {
      setSynchronizeKeychain: () => {},
      internalGetItem: ({ prefixedKey }) => ({ data: secure.get(prefixedKey!) }),
      internalSetItem: ({ prefixedKey, data }) => secure.set(prefixedKey!, data!),
      internalRemoveItem: ({ prefixedKey }) => ({ success: secure.remove(prefixedKey!) === undefined }),
    },
    Filesystem: {
      mkdir: () => {},
      readdir: ({ path }) => ({
        files: keysOf(parts.Filesystem)
          .filter((name) => name.startsWith(path!))
          .map((name) => ({ name: name.slice(path!.length).replace(/^\//, ''), type: 'file' })),
      }),
      stat: ({ path }) => (files.get(path!) === null ? missing() : { type: 'file' }),
      readFile: ({ path }) => ({ data: files.get(path!) ?? missing() }),
      writeFile: ({ path, data }) => files.set(path!, data!),
      rename: ({ from, to }) => {
        files.set(to!, files.get(from!)!)
        files.remove(from!)
      },
      deleteFile: ({ path }) => files.remove(path!),
    },
    App: { getInfo: () => ({ name: '', id: '', build: '1', version }), minimizeApp: () => {} },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Device: { getInfo: () => ({ platform: 'android', osVersion: '16', manufacturer: '', model: '' }) },
    StatusBar: { hide: () => {} },
    Camera: { getPhoto: () => camera.set('isOpen', 'yes') },
  }
  const page = window as unknown as {
    Capacitor: object
    androidBridge: { onmessage?: (event: object) => void; postMessage(call: string): void }
  }
  const answer = (call: Call, result: object): void =>
    page.androidBridge.onmessage?.({ data: JSON.stringify({ ...call, ...result }) })
  page.androidBridge = {
    postMessage(text) {
      const call = JSON.parse(text) as Call
      if (call.methodName === 'addListener') {
        if (call.options.eventName !== 'appRestoredResult' || !camera.get('isOpen')) return
        camera.remove('isOpen')
        const data = {
          pluginId: 'Camera',
          methodName: 'getPhoto',
          success: true,
          data: { path: 'file:///cache/a.jpg' },
        }
        return void setTimeout(() => answer(call, { save: true, success: true, data }))
      }
      setTimeout(() => {
        if (call.pluginId === 'Camera') return void methods.Camera!.getPhoto!(call.options)
        try {
          answer(call, { success: true, data: methods[call.pluginId]?.[call.methodName]?.(call.options) ?? {} })
        } catch (error) {
          answer(call, { success: false, error: { message: String(error) } })
        }
      })
    },
  }
  const method = (name: string) => ({ name, rtype: name === 'addListener' ? 'callback' : 'promise' })
  page.Capacitor = {
    Plugins: {},
    PluginHeaders: Object.entries(methods).map(([name, own]) => ({
      name,
      methods: ['addListener', 'removeListener', ...Object.keys(own)].map(method),
    })),
  }
}

/** Lets the app find itself in its shell for Android, with the real script of that shell. */
export async function putIntoAndroidShell(context: BrowserContext, version: string): Promise<void> {
  await context.addInitScript(device, version)
  await context.addInitScript(readFileSync(fileURLToPath(bridge), 'utf8'))
}

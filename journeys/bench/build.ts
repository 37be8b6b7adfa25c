import { fileURLToPath } from 'node:url'
import { build, type Rolldown } from 'vite'

const file = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** Where the app is built to. The server takes it from there, too. */
const appFolder = process.env.APP_DIST!

/** Addresses of what users reach only through the app's pages. */
export interface Doors {
  /** Starts the part selection. */
  host: string
  /** Gives its modules. */
  modules: string
}

/** Builds the app as for its users, but with the doors. */
export async function buildApp(): Promise<Doors> {
  const { output } = (await build({
    configFile: file('../../vite.config.ts'),
    logLevel: 'warn',
    build: {
      outDir: appFolder,
      rolldownOptions: {
        preserveEntrySignatures: 'allow-extension',
        input: {
          host: file('../../www/zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'),
          modules: file('../../www/zod/modules.ts'),
        },
      },
    },
  })) as Rolldown.RolldownOutput
  const addressOf = (name: keyof Doors) => {
    const chunk = output.find((found) => found.type === 'chunk' && found.name === name)
    return `/${chunk!.fileName}`
  }
  return { host: addressOf('host'), modules: addressOf('modules') }
}

/** Run by `npm run shells`: completes the projects that lie in ios/ and android/. */
import { fileURLToPath } from 'node:url'
import config from '../../capacitor.config.ts'
import packageInfo from '../../package.json' with { type: 'json' }
import { completeAndroid } from './android.ts'
import { completeIos } from './ios.ts'
import { drawPictures } from './pictures.ts'
import { buildOf } from './release.ts'

const folder = fileURLToPath(new URL('../../', import.meta.url))
const { version } = packageInfo
const release = { id: config.appId!, name: config.appName!, version, build: buildOf(version) }
const ground = await drawPictures(folder)
await completeIos(`${folder}ios`, release)
await completeAndroid(`${folder}android`, release, ground)

/** Run by `npm run shells`: completes the projects that lie in ios/ and android/. */
import { fileURLToPath } from 'node:url'
import packageInfo from '../../package.json' with { type: 'json' }
import { completeAndroid } from './android.ts'
import { completeIos } from './ios.ts'
import { drawPictures } from './pictures.ts'
import { releaseOf } from './release.ts'

const folder = fileURLToPath(new URL('../../', import.meta.url))
const release = releaseOf(packageInfo.version)
const ground = await drawPictures(folder)
await completeIos(`${folder}ios`, release)
await completeAndroid(`${folder}android`, release, ground)

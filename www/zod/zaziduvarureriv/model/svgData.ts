/*
 * Gathers the built-in pictures in one lookup. Button icons are drawn to markup once, when the
 * module loads; flags and start pictures are taken over as they are.
 */
import { flagPictures } from '../../icons/flags.ts'
import { buttonIcons, drawIcon } from '../../icons/icons.ts'
import { startPictures } from '../../icons/pictures.ts'

/** The program's own pictures: group, then name, to SVG markup. */
export const svgData: Record<string, Record<string, string>> = {
  buttons: Object.fromEntries(Object.entries(buttonIcons).map(([name, icon]) => [name, drawIcon(icon)])),
  flags: flagPictures,
  start: startPictures,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.svgData': typeof svgData
  }
}

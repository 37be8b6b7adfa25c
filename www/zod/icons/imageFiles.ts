import { buttonIcons, drawIcon, type Icon } from './icons.ts'

const grey = '#5a6672'
const black = '#1c232b'

/** Pictures that pages and tables show by address, below "zaziduvarureriv/img/". */
const pictures: Record<string, Icon> = {
  warning: ['alert-triangle', '#b26a00'],
  invalid: ['alert-triangle', '#c62828'],
  check_blue: ['check', '#0b6e8a'],
  crossed_red: ['x', '#c62828'],
  fillingQuantities: ['droplet', black],
  refresh: ['refresh', black],
  calcResultEmpty: ['report-money', grey],
  camera: ['camera', black],
  'posInfo/images': ['photo', grey],
  'posInfo/predamage': ['car-crash', grey],
  'posInfo/usedPart': ['recycle', grey],
  'posInfo/external': ['truck-delivery', grey],
  'posInfo/carbodyOnly': ['car-garage', grey],
  'posInfo/carbodyNot': ['car-off', grey],
  'posInfo/crossSeries': ['arrows-exchange', grey],
  'posInfo/fastTrack': ['bolt', grey],
  'buttons/btnFullscreenBlack': buttonIcons.btnFullscreen,
  'buttons/btnExitFullscreenBlack': buttonIcons.btnExitFullscreen,
}

const light = (color: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><circle cx="12" cy="12" r="8" fill="${color}"/></svg>`

/** Every picture of the part selection by its file name. */
export function imageFiles(): Record<string, string> {
  const files: Record<string, string> = {
    'evaluation/small_green': light('#2e7d32'),
    'evaluation/small_yellow': light('#f9a825'),
    'evaluation/small_red': light('#c62828'),
    'evaluation/small_error': light('#9aa5b1'),
  }
  for (const [name, icon] of Object.entries(pictures)) files[name] = drawIcon(icon, black)
  for (const [name, icon] of Object.entries(buttonIcons)) {
    files[`buttons/${name}`] = drawIcon(icon, black)
    files[`buttons/${name}Grey`] = drawIcon(typeof icon === 'string' ? icon : icon[0], grey)
  }
  return Object.fromEntries(Object.entries(files).map(([name, svg]) => [`${name}.svg`, svg]))
}

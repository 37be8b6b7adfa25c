/*
 * Builds the markup of every picture as SVG text, keyed by relative file name; nothing is written
 * to disk here. The evaluation lights, the table of pictures and the button icons go into one
 * record in turn, so a name used twice would keep the later drawing. The names gain their
 * extension only at the end.
 */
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
  calcResultError: ['alert-triangle', grey],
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

/**
 * The keys become the endings of file names. "error" matches no lamp, so its traffic light has all
 * three lamps unlit.
 */
const lights = { red: '#c62828', yellow: '#f9a825', green: '#2e7d32', error: grey }

/** The place of the lamp that is lit tells the state also without its colour. */
function trafficLight(lit: string): string {
  // The index sets the height: red at 12, yellow at 30, green at 48, which fits the 60 units of
  // the frame.
  const lamps = (['red', 'yellow', 'green'] as const).map(
    (name, index) =>
      `<circle cx="22.5" cy="${12 + 18 * index}" r="7" fill="${name === lit ? lights[name] : '#c9d2d8'}"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 45 60"><rect x="10.5" y="1" width="24" height="58" rx="8" fill="#f1f4f6" stroke="${grey}"/>${lamps.join('')}</svg>`
}

/** Every picture of the part selection by its file name. */
export function imageFiles(): Record<string, string> {
  const files: Record<string, string> = {}
  for (const [name, color] of Object.entries(lights)) {
    files[`evaluation/small_${name}`] = name === 'error' ? drawIcon('help-circle', color) : light(color)
    files[`evaluation/traffic_${name}`] = trafficLight(name)
  }
  for (const [name, icon] of Object.entries(pictures)) files[name] = drawIcon(icon, black)
  for (const [name, icon] of Object.entries(buttonIcons)) {
    files[`buttons/${name}`] = drawIcon(icon, black)
    // An icon is a plain name or a pair of name and colour. Taking only the name of a pair drops
    // its own colour, so that the grey applies.
    files[`buttons/${name}Grey`] = drawIcon(typeof icon === 'string' ? icon : icon[0], grey)
  }
  return Object.fromEntries(Object.entries(files).map(([name, svg]) => [`${name}.svg`, svg]))
}

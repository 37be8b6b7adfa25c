/*
 * Draws a dashboard with two round gauges at rest and the mileage on a display between them. Both
 * gauges come from one function that differs only in position, unit and step.
 */
import { picture } from './scene.ts'

/**
 * `turn` is measured from straight up, the marks from the right, clockwise. The first mark at 150°
 * therefore matches a turn of -120, and the fifth, at 270°, is at the top.
 */
function gauge(x: number, turn: number, unit: string, step: number): string {
  const marks = Array.from({ length: 9 }, (_, index) => {
    const angle = ((index * 30 + 150) * Math.PI) / 180
    const at = (radius: number) => `${x + Math.cos(angle) * radius} ${430 + Math.sin(angle) * radius}`
    const [textX, textY] = at(160).split(' ')
    // `textY` is text after the split, so without `Number` the 11 would be appended instead of
    // added. A step of 30 labels the marks 0 to 240.
    return `<path d="M${at(222)} L${at(196)}" stroke="#e7ecef" stroke-width="6"/>
      <text x="${textX}" y="${Number(textY) + 11}" font-size="32">${index * step}</text>`
  })
  return `<circle cx="${x}" cy="430" r="250" fill="#14171a" stroke="#4a5157" stroke-width="8"/>${marks.join('')}
    <path d="M-7 24 L0 -190 L7 24z" fill="#e4572e" transform="translate(${x} 430) rotate(${turn})"/>
    <circle cx="${x}" cy="430" r="24" fill="#30363b"/><text x="${x}" y="600" font-size="26" fill="#9aa4ac">${unit}</text>`
}

export const mileageReading = (kilometres: number): string =>
  picture(`
    <rect width="1200" height="900" fill="#23272b"/>
    <path d="M0 900 V250 Q600 -60 1200 250 V900z" fill="#0e1012"/>
    <g font-family="Arial, sans-serif" text-anchor="middle" fill="#e7ecef">
      ${gauge(320, -120, 'x 1000 / min', 1)}${gauge(880, -120, 'km/h', 30)}
      <rect x="430" y="650" width="340" height="110" rx="12" fill="#9fc7c0"/>
      <text x="600" y="726" font-size="62" font-family="monospace" font-weight="700" fill="#10201d">${kilometres} km</text>
    </g>`)

/**
 * Copies the outlines of the icon set into the program, so that only those that are used are shipped. To use another one, name
 * it in `www/zod/icons/outlines.ts` with an empty text and run `node scripts/icons.mjs`.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const path = (name) => fileURLToPath(new URL(name, import.meta.url))
const target = path('../www/zod/icons/outlines.ts')

function outline(name) {
  const svg = readFileSync(path(`../node_modules/@tabler/icons/icons/outline/${name}.svg`), 'utf8')
  const shapes = svg.slice(svg.indexOf('>') + 1, svg.lastIndexOf('</svg>'))
  return shapes
    .replace(/<path stroke="none"[^>]*>/, '')
    .replace(/\s*\n\s*/g, '')
    .replaceAll(' />', '/>')
}

const { outlines } = await import(target)
const entries = Object.keys(outlines)
  .toSorted()
  .map((name) => `  ${/^\w+$/.test(name) ? name : `'${name}'`}: '${outline(name)}',`)
writeFileSync(
  target,
  `/** Copied from Tabler Icons (MIT, see scripts/licences.ts) by scripts/icons.mjs: shapes in a view box of 24 by 24. */\nexport const outlines = {\n${entries.join('\n')}\n} as const\n`,
)

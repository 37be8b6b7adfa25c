/** Reads the markup of a letter as an editor writes it. Nothing in it is run or fetched, and no input makes it fail. */
export interface MarkupElement {
  tag: string
  attributes: Map<string, string>
  children: MarkupNode[]
}
export type MarkupNode = MarkupElement | string

const tokens = /<!--[^]*?(?:-->|$)|<[!?][^>]*>|<(\/?)([a-z][\w:-]*)((?:[^<>"']|"[^"]*"|'[^']*')*)>|[^<]+|</gi
const attribute = /([\w-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|(\S+)))?/g
const empty = new Set(['br', 'hr', 'img', 'col', 'wbr', 'meta', 'link', 'input'])
const named = new Map(Object.entries({ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: '\u00a0' }))
const deepest = 50

const decoded = (text: string): string =>
  text.replaceAll(/&(?:#(x[\da-f]+|\d+)|(\w+));/gi, (whole, number?: string, name?: string) => {
    const code = Number(`0${number}`)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : (named.get(name ?? '') ?? whole)
  })

const attributesIn = (text: string): Map<string, string> =>
  new Map([...text.matchAll(attribute)].map(([, name, ...values]) => [name!.toLowerCase(), decoded(values.join(''))]))

export function readMarkup(markup: string): MarkupNode[] {
  const root: MarkupElement = { tag: '', attributes: new Map(), children: [] }
  const open = [root]
  for (const [text, isEnd, name, attributes = ''] of markup.matchAll(tokens)) {
    const tag = name?.toLowerCase()
    const { children } = open.at(-1)!
    if (!tag) {
      if (!/^<[!?]/.test(text)) children.push(decoded(text))
    } else if (isEnd) {
      const level = open.findLastIndex((element) => element.tag === tag)
      if (level > 0) open.length = level
    } else {
      const element = { tag, attributes: attributesIn(attributes), children: [] }
      // What the editor hides must not get on paper either.
      if (!isHidden(element)) children.push(element)
      if (!empty.has(tag) && open.length < deepest) open.push(element)
    }
  }
  return root.children
}

export const elementsIn = (nodes: MarkupNode[]): MarkupElement[] => nodes.filter((node) => typeof node !== 'string')

/** Pages hide texts for screen readers by clipping them to nothing, and mails the line that lists show below their subject. */
const clipped = /^rect\((?:[01](?:px)?[\s,]*){4}\)/i
const sizes = ['width', 'height', 'max-width', 'max-height']
/** Cells grow with what stands in them, whatever their width says. */
const growing = new Set(['table', 'tr', 'td', 'th'])
const hasNoRoom = (element: MarkupElement): boolean =>
  /^(hidden|clip)/i.test(styleOf(element, 'overflow')) &&
  !growing.has(element.tag) &&
  sizes.some((size) => /^[01](px)?$/i.test(styleOf(element, size)))

function isHidden(element: MarkupElement): boolean {
  const display = styleOf(element, 'display')
  const isLeftOut = display ? /^none/i.test(display) : element.attributes.has('hidden')
  return (
    isLeftOut ||
    hasNoRoom(element) ||
    clipped.test(styleOf(element, 'clip')) ||
    /^inset\((50|100)%\)/i.test(styleOf(element, 'clip-path')) ||
    /^0(\.0+)?%?$/.test(styleOf(element, 'opacity'))
  )
}

export const styleOf = ({ attributes }: MarkupElement, property: string): string =>
  new RegExp(`(?:^|;)\\s*${property}\\s*:([^;!]*)`, 'i').exec(attributes.get('style') ?? '')?.[1]?.trim() ?? ''

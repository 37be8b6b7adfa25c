const blocks = 'p, div, h1, h2, h3, h4, h5, h6, ul, ol, table, blockquote, pre, hr'
const paragraphs = 'p, h1, h2, h3, h4, h5, h6'

const isBlock = (node: Node): node is HTMLElement => node instanceof Element && node.matches(blocks)
const isEmpty = (element: Element): boolean =>
  !element.textContent.replaceAll('\ufeff', '').trim() && !element.querySelector('img, [data-widget]')

export const elementAt = ({ startContainer }: Range): Element | null =>
  startContainer instanceof Element ? startContainer : startContainer.parentElement

function rangeAtEndOf(element: Element): Range {
  let inner = element
  while (inner.lastChild instanceof HTMLElement && inner.lastChild.isContentEditable) {
    if (!inner.lastChild.matches(`${blocks}, li`) || inner.lastChild.matches('table, hr')) break
    inner = inner.lastChild
  }
  const range = new Range()
  range.selectNodeContents(inner)
  if (inner.lastChild?.nodeName === 'BR') range.setEndBefore(inner.lastChild)
  range.collapse()
  return range
}

/** Where the user last was in the text; dialogs and a phone's keyboard take the real selection away. At first that is its end. */
export function followCursor(area: HTMLElement, signal: AbortSignal) {
  let last: Range | undefined
  function current(): Range {
    const selection = getSelection()
    const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined
    if (range && area.contains(range.commonAncestorContainer)) last = range.cloneRange()
    return last ?? rangeAtEndOf(area)
  }
  document.addEventListener('selectionchange', current, { signal })

  function moveTo(range: Range): void {
    area.focus({ preventScroll: true })
    getSelection()?.setBaseAndExtent(range.startContainer, range.startOffset, range.endContainer, range.endOffset)
  }
  return { current, moveTo, forget: () => (last = undefined) }
}
export type Cursor = ReturnType<typeof followCursor>

/** A paragraph can't hold blocks, so it is split for them. Gives the place after what was inserted. */
export function insertAt(area: HTMLElement, range: Range, nodes: Node[]): Range {
  const fragment = new DocumentFragment()
  fragment.append(...nodes)
  const last = nodes.at(-1)!
  range.deleteContents()
  const paragraph = elementAt(range)?.closest(paragraphs)
  if (paragraph && area.contains(paragraph) && nodes.some(isBlock)) {
    range.setEnd(paragraph, paragraph.childNodes.length)
    const rest = paragraph.cloneNode() as Element
    rest.append(range.extractContents())
    paragraph.after(fragment, rest)
    for (const half of [paragraph, rest]) if (isEmpty(half)) half.remove()
  } else range.insertNode(fragment)

  const after = new Range()
  after.setStartAfter(last)
  // It has only kept an empty line open.
  if (last.nextSibling?.nodeName === 'BR' && !last.nextSibling.nextSibling) last.nextSibling.remove()
  if (!isBlock(last)) return after
  if (last.isContentEditable && last.matches(paragraphs)) return rangeAtEndOf(last)
  // Without a line after it, nobody could go on writing.
  if (!last.nextElementSibling?.matches(paragraphs)) last.insertAdjacentHTML('afterend', '<p><br></p>')
  after.setStart(last.nextElementSibling!, 0)
  return after
}

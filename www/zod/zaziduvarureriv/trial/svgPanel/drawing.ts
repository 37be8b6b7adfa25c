/** Makes the parts of a drawing answer to the pointer. */
import { markup, noMarkup, setMarkup, type Markup } from '../../../global/markup.ts'
import { otherGroups, partsOf, selectableGroups, shapesOf, type TitledPart } from './parts.ts'
import { openQuickSelector } from './quickSelector.ts'

const namedParts = 3

const hoverText = (parts: TitledPart[]): Markup =>
  markup`${parts.filter(({ index }) => index < namedParts).map(({ title }) => markup`${title}<br>`)}${
    parts.some(({ index }) => index === namedParts) && '.'.repeat(19)
  }`

const showText = (id: string, text: Markup): void => setMarkup(document.getElementById(id)!, text)

function group_mouseover(group: SVGGElement, parts: TitledPart[]): void {
  group.style.stroke = '#0000FF'
  for (const { style } of shapesOf(group)) Object.assign(style, { fill: '#C0C0C0', opacity: '0.5' })
  for (const id of ['displayToolTip', 'divToolTip']) showText(id, hoverText(parts))
}

function group_mouseout(group: SVGGElement): void {
  group.style.stroke = '#000000'
  for (const { style } of [group, ...shapesOf(group)]) Object.assign(style, { fill: 'none', opacity: '1' })
  showText('displayToolTip', noMarkup)
}

/** `onApplied` learns whether the quick selector has left a colour on a part. */
export function prepareDrawing(drawing: SVGSVGElement, language: string, onApplied: (isMarked: boolean) => void): void {
  for (const { style } of otherGroups(drawing)) style.stroke = '#C0C0C0'
  for (const group of selectableGroups(drawing)) {
    const parts = partsOf(group, language)
    function changeImageColor(color: string): void {
      for (const { style } of shapesOf(group)) style.stroke = color
      onApplied(color !== '')
    }
    group.addEventListener('mouseenter', () => group_mouseover(group, parts))
    group.addEventListener('mouseleave', () => group_mouseout(group))
    group.addEventListener('click', () => openQuickSelector(parts, changeImageColor))
  }
}

/** The gestures take a drawing in the size that it has, so it is made as large as its panel first. */
export function fitInto(panel: HTMLElement, drawing: SVGSVGElement): void {
  const { clientWidth, clientHeight } = panel
  panel.replaceChildren(drawing)
  const { x, y, width, height } = drawing.hasAttribute('viewBox') ? drawing.viewBox.baseVal : drawing.getBBox()
  const scale = Math.min(clientWidth / width, clientHeight / height)
  const scaled = document.createElementNS('http://www.w3.org/2000/svg', 'g')
  if (Number.isFinite(scale)) scaled.setAttribute('transform', `scale(${scale}) translate(${-x} ${-y})`)
  // A style sheet holds for the element in which it stands.
  scaled.append(...drawing.querySelectorAll(':scope > :not(style)'))
  drawing.append(scaled)
  drawing.id = 'svg'
  drawing.removeAttribute('viewBox')
  drawing.setAttribute('width', String(clientWidth))
  drawing.setAttribute('height', String(clientHeight))
}

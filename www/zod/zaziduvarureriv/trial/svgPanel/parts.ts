/** The parts of a drawing, and what their metadata tell. */
import type { Sides } from './switchStates.ts'

export interface TitledPart {
  /** Its place among the titles of its group. */
  index: number
  title: string
  sides: Sides
}

const groupsIn = (parent: Element): SVGGElement[] => [...parent.querySelectorAll<SVGGElement>('g[id*="ZAVID"]')]
const hasMetadata = (group: Element): boolean => group.querySelector('metadata') !== null
const named = (parent: Element | null | undefined, name: string): Element[] => [
  ...(parent?.getElementsByTagName(name) ?? []),
]

export const selectableGroups = (drawing: SVGSVGElement): SVGGElement[] =>
  groupsIn(drawing).filter((group) => group.id !== 'ZAVID_000000' && hasMetadata(group))

export const otherGroups = (drawing: SVGSVGElement): SVGGElement[] =>
  [...drawing.querySelectorAll<SVGGElement>('#Standardebene > g')].filter((group) => !hasMetadata(group))

/** What takes a group's colours: its sub-shapes, or the group itself. */
export function shapesOf(group: SVGGElement): SVGGElement[] {
  const shapes = groupsIn(group)
  return shapes.length > 0 ? shapes : [group]
}

/** Those that have a title in the language. */
export function partsOf(group: SVGGElement, language: string): TitledPart[] {
  const metadata = group.querySelector('metadata')
  const infos = named(metadata, 'zav:objectinfo')
  return named(metadata, 'zav:title').flatMap((names, index) => {
    const name = named(names, 'zav:lang').find((text) => text.getAttribute('languagecode') === language)
    const has = (side: string): boolean => named(infos[index], side).length > 0
    return name
      ? [{ index, title: name.textContent, sides: { left: has('zav:dvnleft'), right: has('zav:dvnright') } }]
      : []
  })
}

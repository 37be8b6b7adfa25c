import { nextTick } from 'vue'

/** Opens the closed sections that hide an element, from the outermost in. */
export async function openSectionsAround(element: Element): Promise<void> {
  const headings: (HTMLElement | null)[] = []
  for (let part = element.closest('.luvan-accordion'); part; part = part.parentElement!.closest('.luvan-accordion'))
    headings.unshift(part.querySelector<HTMLElement>(':scope > .item-title > button'))
  for (const heading of headings) {
    if (heading?.getAttribute('aria-expanded') !== 'false') continue
    heading.click()
    await nextTick()
  }
}

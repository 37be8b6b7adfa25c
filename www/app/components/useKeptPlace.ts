import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { useServices } from '../useServices.ts'

interface Place {
  /** Its address without the query, which may change while the page is open. */
  path: string
  top: number
  /** By the titles of the sections that open and close. */
  sections: Map<string, boolean>
}

/** Where the user was when the page was taken from under him. */
let kept: Place | undefined

const isOpen = (button: Element): boolean => button.getAttribute('aria-expanded') === 'true'

/** Of several with one title each has a number. What pops up over the page is no part of its place. */
function sectionsIn(page: Element): Map<string, HTMLElement> {
  const sections = new Map<string, HTMLElement>()
  for (const button of page.querySelectorAll<HTMLElement>('button[aria-expanded]:not([aria-haspopup])')) {
    const title = button.textContent.trim()
    let number = 1
    while (sections.has(`${number} ${title}`)) number += 1
    sections.set(`${number} ${title}`, button)
  }
  return sections
}

/** A page that is built anew under its user shows him the same place again: it is scrolled as before, with the same sections open. */
export function useKeptPlace(page: Readonly<Ref<HTMLElement | null>>): void {
  const { currentRoute } = useServices().navigation.router
  const { path } = currentRoute.value
  const end = new AbortController()
  const scroller = (): Element | undefined =>
    page.value?.closest('ion-content')?.shadowRoot?.querySelector('.inner-scroll') ?? undefined

  onBeforeUnmount(() => {
    end.abort()
    if (!page.value || currentRoute.value.path !== path) return
    const sections = [...sectionsIn(page.value)].map(([title, button]) => [title, isOpen(button)] as const)
    kept = { path, top: scroller()?.scrollTop ?? 0, sections: new Map(sections) }
  })

  onMounted(() => {
    const place = kept
    kept = undefined
    if (place?.path !== path || !page.value) return
    /** The page grows as its parts come. */
    const growth = new ResizeObserver(() => {
      for (const [title, button] of sectionsIn(page.value!)) {
        const wasOpen = place.sections.get(title)
        place.sections.delete(title)
        if (wasOpen !== undefined && wasOpen !== isOpen(button)) button.click()
      }
      scroller()?.scrollTo({ top: place.top })
    })
    growth.observe(page.value)
    end.signal.addEventListener('abort', () => growth.disconnect())
    // Then it is his own doing.
    for (const name of ['pointerdown', 'touchstart', 'wheel', 'keydown'])
      addEventListener(name, () => end.abort(), { capture: true, signal: end.signal })
  })
}

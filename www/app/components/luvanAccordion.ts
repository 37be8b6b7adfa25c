import { reactive } from 'vue'

interface AccordionOptions {
  groupTitleSelector?: string
  groupContentSelector?: string
}

/** Remembers which groups of a page are open; `AccordionGroup` shows one. */
export class LuvanAccordion {
  readonly groupTitleSelector: string
  readonly groupContentSelector: string
  /** Ids in the order in which they were opened. */
  readonly shownGroups: string[] = reactive([])

  constructor(options: AccordionOptions = {}) {
    this.groupTitleSelector = options.groupTitleSelector ?? '.luvan-accordion .item-title'
    this.groupContentSelector = options.groupContentSelector ?? '.luvan-accordion .item-content'
  }

  openGroup(id: string, closeOtherGroups = true): void {
    if (!id) return
    if (closeOtherGroups) this.closeAllGroups()
    this.shownGroups.push(id)
  }

  closeGroup(id: string): void {
    const others = this.shownGroups.filter((shown) => shown !== id)
    this.shownGroups.splice(0, this.shownGroups.length, ...others)
  }

  toggleGroup(id: string, closeOtherGroups = true): void {
    if (this.isGroupShown(id)) this.closeGroup(id)
    else this.openGroup(id, closeOtherGroups)
  }

  isGroupShown(id: string): boolean {
    return this.shownGroups.includes(id)
  }

  /** Toggles every group on the page: closed ones open, open ones close. */
  openAllGroups(): void {
    for (const content of document.querySelectorAll<HTMLElement>(this.groupContentSelector)) {
      const id = content.dataset.accordionGroup
      if (id) this.toggleGroup(id, false)
    }
  }

  closeAllGroups(): void {
    this.shownGroups.length = 0
  }
}

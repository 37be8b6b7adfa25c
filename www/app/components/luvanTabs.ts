import './luvanTabs.css'

/**
 * Tabs over markup that is on the page already: a container of the class "luvan-tabs" with titles ("item-title" inside "titles") and
 * as many contents ("content"). The class "active" marks the tab that is shown.
 */
export class LuvanTabs {
  readonly tabsContainer: string
  readonly tabTitles = 'titles'
  readonly tabTitle = 'item-title'
  readonly tabContent = 'content'
  readonly containerEl: Element | false
  readonly containerTitles: Element[]
  readonly containerContents: Element[]

  /** A page with several tab areas tells them apart by a second class. */
  constructor(identifierClass?: string) {
    this.tabsContainer = identifierClass ? `luvan-tabs ${identifierClass}` : 'luvan-tabs'
    const container = document.getElementsByClassName(this.tabsContainer)[0]
    const titles = container?.getElementsByClassName(this.tabTitles)[0]
    this.containerEl = container ?? false
    this.containerTitles = [...(titles?.getElementsByClassName(this.tabTitle) ?? [])]
    this.containerContents = [...(container?.getElementsByClassName(this.tabContent) ?? [])]
    if (this.containerTitles.length !== this.containerContents.length) {
      console.warn('LuvanTabs: Warning - More tab headers than tab contents !!')
    }
    for (const [index, title] of this.containerTitles.entries()) {
      title.addEventListener('click', () => this.activateTab(index))
    }
    this.activateDefaultTab()
  }

  activateTab(index: number): this {
    for (const elements of [this.containerTitles, this.containerContents]) {
      for (const [position, element] of elements.entries()) element.classList.toggle('active', position === index)
    }
    return this
  }

  activateDefaultTab(): this {
    return this.activateTab(this.getActiveTabIndex())
  }

  /** The first tab marked as active, else the first one; -1 when there are no tabs. */
  getActiveTabIndex(): number {
    const marked = this.containerTitles.findIndex((title) => title.classList.contains('active'))
    return marked < 0 && this.containerTitles.length > 0 ? 0 : marked
  }
}

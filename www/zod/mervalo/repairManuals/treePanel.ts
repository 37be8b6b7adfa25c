/*
 * Asks the server for repair manuals under the chosen filter and shows the reply as a tree, which
 * the quick search then narrows without a new request. Call start first: it stores the search
 * whose group, dvns and keyword are read again at later filter changes. Requests may overlap, and
 * a reply that a newer request has overtaken is dropped. Spinner, tree and message share one
 * switch, so that they exclude each other.
 */
import { createElement, markup, trustedMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { Tree } from '../../global/widgets/tree.ts'
import { buttonIcons, drawIcon } from '../../icons/icons.ts'
import { createFilterBlock, filterButton, updateFilters } from './filterBlock.ts'
import type { ManualFilter, ManualNode, ManualSearch, SearchReply } from './records.ts'
import { ask } from './requests.ts'
import { firstFilter, matchesTerm, readTree, termFor } from './searchRules.ts'

/** Milliseconds without typing, after which the quick search runs. */
const typeInterval = 300
/** The server names the node of its initial page so in every language. */
const initialNode = 'Informationen zum Hersteller'

/** The filters, the quick search and the tree of what they have found. */
export class TreePanel {
  readonly element = createElement(markup`<div id="repairManualsTreeViewer"></div>`)
  readonly #filters = createFilterBlock()
  readonly #quickSearch = this.#filters.querySelector<HTMLInputElement>('#rmFreeTextFilter')!
  readonly #spinner = createElement(markup`<div class="rmSpinner"></div>`)
  readonly #tree: Tree<ManualNode>
  #search: ManualSearch = {}
  #filterSelected: ManualFilter = 'allVin'
  #listOfSearchTerms: SearchReply['listOfSearchTerms']
  /**
   * The pending promise itself serves as the mark of the latest request.
   */
  #newestRequest: unknown
  #typing: ReturnType<typeof setTimeout> | undefined

  constructor(onFile: (identifier: string) => void) {
    this.#tree = new Tree<ManualNode>({
      isFolder: ({ type }) => type !== 'FILE',
      leafIcon: trustedMarkup(drawIcon(buttonIcons.btnRepairInstructions)),
      onSelect: ({ identifier }) => onFile(identifier!),
    })
    this.element.append(this.#filters, this.#spinner, this.#tree.element)
    this.#filters.querySelector('[role="radiogroup"]')!.addEventListener('change', ({ target }) => {
      this.#filterSelected = (target as HTMLInputElement).value as ManualFilter
      this.#searchByFilter().catch(reportFailure)
    })
    this.#quickSearch.addEventListener('input', () => {
      // Each keystroke restarts the wait: four letters typed 100 ms apart lead to one search, 300
      // ms after the last.
      clearTimeout(this.#typing)
      this.#typing = setTimeout(() => this.#searchTyped(), typeInterval)
    })
  }

  /** Chooses the narrowest filter and searches. */
  start(search: ManualSearch, selectedGroup: number | null): Promise<SearchReply | null> {
    this.#search = search
    updateFilters(this.#filters, search, selectedGroup)
    this.#filterSelected = firstFilter(search, selectedGroup)
    // Setting it from code fires no change event, so this starts no second search beside the one
    // below.
    filterButton(this.#filters, this.#filterSelected).checked = true
    // After a failure the manuals of another part must not stand there.
    this.#tree.setNodes([])
    return this.searchManuals(search.constructionGroupId, search.dvns, false)
  }

  /** Searches and shows what is found. Null after a failure, and for a search that a newer one has replaced. */
  async searchManuals(
    constructionGroupId?: ManualSearch['constructionGroupId'],
    dvns?: ManualSearch['dvns'],
    allVariants?: boolean,
    textSearch?: string,
  ): Promise<SearchReply | null> {
    const { keyword, avs, manufacturerCodes } = this.#search
    const request = ask<SearchReply>('readManuals', {
      tab: zavInstance.previousTab,
      constructionGroupId,
      dvns,
      filter: this.#filterSelected,
      keyword,
      allVariants,
      textSearch,
      avs,
      manufacturerCodes,
    })
    // Must be set before the await. If filter B is chosen while A is pending, A's reply finds B's
    // promise here and leaves the view alone.
    this.#newestRequest = request
    this.#show('spinner')
    const reply = await request
    if (request !== this.#newestRequest) return null
    // Comes before the reply is handled, because that step may switch on to the message, or back
    // to the spinner for a wider search.
    this.#show('tree')
    if (reply) this.#searchDone(reply)
    return reply
  }

  #searchByFilter(): Promise<unknown> {
    const { constructionGroupId, dvns } = this.#search
    const filter = this.#filterSelected
    // For 'dvns' group and dvns are sent, for 'constructionGroup' the group alone, and for other
    // filters null for both.
    const hasGroup = filter === 'dvns' || filter === 'constructionGroup'
    return this.searchManuals(hasGroup ? constructionGroupId : null, filter === 'dvns' ? dvns : null, filter === 'all')
  }

  #searchDone({ fileTree, listOfSearchTerms }: SearchReply): void {
    const nodes = readTree(fileTree)
    const isForParts = this.#filterSelected === 'dvns'
    const wider = filterButton(this.#filters, 'constructionGroup')
    // With nothing for the parts, the click fires the change listener, which searches by
    // construction group. The filter is then no longer 'dvns', so this can't repeat. The first
    // caller still gets its empty reply.
    if (nodes.length === 0 && isForParts && !wider.disabled) return wider.click()
    this.#listOfSearchTerms = listOfSearchTerms
    this.#quickSearch.value = ''
    this.#tree.setNodes(nodes)
    if (nodes.length === 0) return this.#show('message')
    // The flag falls only after the node was found, so a tree without it leaves the flag for the
    // next search.
    if (zavInstance.showInitialPage && this.#tree.reveal(initialNode)) zavInstance.showInitialPage = false
    if (isForParts && this.#search.keyword) this.#searchTree(termFor(this.#search.keyword, listOfSearchTerms))
  }

  #searchTyped(): void {
    const typed = this.#quickSearch.value
    // Two letters give an empty term, which lifts the search; the third starts one.
    this.#searchTree(typed.length > 2 ? termFor(typed, this.#listOfSearchTerms) : '')
  }

  #searchTree(term: string): void {
    const hasHits = this.#tree.search(term ? ({ text }) => matchesTerm(text, term) : null)
    this.#show(hasHits ? 'tree' : 'message')
  }

  #show(what: 'spinner' | 'tree' | 'message'): void {
    this.#spinner.classList.toggle('ZAVThrobber', what === 'spinner')
    this.#tree.element.hidden = what !== 'tree'
    this.#filters.querySelector<HTMLElement>('#rmSearchMessage')!.hidden = what !== 'message'
  }
}

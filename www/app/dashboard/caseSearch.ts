import { reactive } from 'vue'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import { withPlainSigns } from '../../shared/plainSignsFormula.ts'
import type { Config } from '../shell/config.ts'
import type { AppEvents } from '../shell/events.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { SearchSuggestionsService } from './searchSuggestionsService.ts'
import { filterText, type SearchTag } from './searchTags.ts'

export interface CaseSearchNeeds {
  config: typeof Config
  events: Pick<AppEvents, 'broadcast'>
  i18nService: Pick<I18nService, 'translate'>
  messageService: Pick<MessageService, 'error'>
  searchSuggestionsService: Pick<SearchSuggestionsService, 'get'>
}

/** The search fields of the widgets: each holds tags, and looks for cases that fit all of them. */
export function caseSearch(needs: CaseSearchNeeds) {
  const { translate } = needs.i18nService
  /** Tags by widget id. */
  const searchTerms: Record<string, SearchTag[]> = reactive({})
  let searchIndex = 0

  let searches = 0
  function doSearch(widgetId: string): void {
    searches += 1
    needs.events.broadcast('dashboard.widgets.caseOverview.doSearch', { widgetId })
  }

  /** Who has searched without suggestions by the time that he could read this sees his cases. */
  async function tellOfNone(failure: unknown): Promise<void> {
    const before = searches
    await endOfTyping()
    const name = 'errors.widgets.casesOverview.SearchSuggestions'
    if (searches === before) await needs.messageService.error(`${name}.Title`, `${name}.Text`, failure)
  }

  /** The name of a column; columns that the app doesn't know keep what the server calls them. */
  function getFETranslationOrBEValue(column: string, label = column): string {
    const key = `case.widget.columns.${column}`
    const text = translate(key)
    return text === key ? label : text
  }

  const keyed = (tag: SearchTag): SearchTag => ({ ...tag, key: tag.key ?? `tag${(searchIndex += 1)}` })

  return {
    searchTerms,
    doSearch,
    getFETranslationOrBEValue,

    clearSearch: (widgetId: string): void =>
      needs.events.broadcast('dashboard.widgets.caseOverview.clearSearch', { widgetId }),
    isShowingSearchResults: (widgetId: string): boolean => (searchTerms[widgetId]?.length ?? 0) > 0,

    /** What the typed text could mean. The state that a widget shows plays no part in it. */
    async getSearchSuggestions(search: string): Promise<SearchTag[]> {
      const { filters } = needs.config.defaults.dashboard.widgets.caseOverview.settings
      try {
        const answer = await needs.searchSuggestionsService.get({
          search: withPlainSigns(search),
          filter: filterText(filters),
        })
        return answer.flatMap(({ term, suggestions }) =>
          suggestions.map(({ suggestion: column, value: count }) => {
            const parameters = { entry: term, result: getFETranslationOrBEValue(column), number: count }
            const display = translate('dashboard.found', parameters)
            return { key: `${term}_${column}`, column, text: term, count, display }
          }),
        )
      } catch (error) {
        void tellOfNone(error)
        return []
      }
    },

    /** A suggestion that leads to one case needs no further word. */
    onAddSearchTerm(tag: SearchTag, widgetId: string): SearchTag {
      if (tag.count === 1) doSearch(widgetId)
      return tag
    },
    onRemoveSearchTerm(tag: SearchTag, widgetId: string): SearchTag {
      if (tag.count === 0) doSearch(widgetId)
      return tag
    },
    onAddSearchTermFromHistory(terms: readonly SearchTag[], { widgetId }: { widgetId?: string } = {}): void {
      if (!widgetId) return
      searchTerms[widgetId] = terms.map(keyed)
      doSearch(widgetId)
    },
    toTag: (text: string): SearchTag => keyed({ text: withPlainSigns(text) }),
  }
}

import type { ServerRequests } from '../shell/serverRequests.ts'

interface SearchSuggestion {
  term: string
  /** Column ids, each with the number of cases in which it holds the term. */
  suggestions: { suggestion: string; value: number }[]
}

export class SearchSuggestionsService {
  readonly #server: Pick<ServerRequests, 'get'>

  constructor(server: Pick<ServerRequests, 'get'>) {
    this.#server = server
  }

  get(parameters: { search: string; filter: string }): Promise<SearchSuggestion[]> {
    return this.#server.get('searchSuggestions', parameters)
  }
}

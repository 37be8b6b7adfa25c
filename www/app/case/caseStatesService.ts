/*
 * Loads the states of a case together with the actions the server offers for them, and turns
 * states into the buttons of an action sheet. Each load asks the server anew, as nothing is kept
 * between calls. The list with the extra entry builds on the plain one, while the sheet shows
 * whichever states its caller passes in, so loading and showing are separate steps.
 */
import { lockClosedOutline, lockOpenOutline } from 'ionicons/icons'
import type { LuvanActionSheet, SheetButton } from '../components/luvanActionSheet.ts'
import { CaseState, type CaseStateAction } from '../entities/caseState.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { inOrder } from './order.ts'

/** The states that a case can be put in, in display order. */
export interface CaseStateList extends DataRecord {
  states: CaseState[]
  available_actions: CaseStateAction[]
}
/** Names an icon of ionicons; an empty text for none. */
type StateIcon = (state: CaseState) => string

const actionIcons: Record<string, string> = { LOCK_CASE: lockClosedOutline, UNLOCK_CASE: lockOpenOutline }

export class CaseStatesService {
  readonly #server: Pick<ServerRequests, 'get'>
  readonly #i18nService: Pick<I18nService, 'translate'>
  readonly #luvanActionSheet: Pick<LuvanActionSheet, 'setup'>

  constructor(
    server: Pick<ServerRequests, 'get'>,
    i18nService: Pick<I18nService, 'translate'>,
    luvanActionSheet: Pick<LuvanActionSheet, 'setup'>,
  ) {
    this.#server = server
    this.#i18nService = i18nService
    this.#luvanActionSheet = luvanActionSheet
  }

  async getCaseStates(): Promise<CaseStateList> {
    type Answer = { data?: { states?: DataRecord[]; available_actions?: CaseStateAction[] } }
    const { data = {} } = await this.#server.get<Answer>('caseStates')
    const available_actions = data.available_actions ?? []
    const states = inOrder(data.states ?? []).map((state) => new CaseState(state, available_actions))
    // The spread comes first, so the built states replace the raw records of the same name.
    return { ...data, available_actions, states }
  }

  /** With an entry for all states in front, as filters need it. */
  async getCaseStatesWithOptionAll(): Promise<CaseStateList> {
    const list = await this.getCaseStates()
    const state_value = this.#i18nService.translate('global.case.caseState.ALL')
    // The array was made by this very call, so adding to it in place changes no other caller's
    // list.
    list.states.unshift(new CaseState({ state_code: 'ALL', state_value, sort_order: 0 }))
    return list
  }

  showCaseStateActionSheet(states: CaseState[], pick: (state: CaseState) => unknown, icon?: StateIcon): void {
    const buttons = this.getCaseStateActionSheetButtons(states, pick, icon)
    this.#luvanActionSheet.setup(buttons, this.#i18nService.translate('common.Cancel'))
  }

  /**
   * The default icon function is passed on without its object, which works because it is an arrow
   * function.
   */
  getCaseStateActionSheetButtons(
    states: CaseState[],
    pick: (state: CaseState) => unknown,
    icon: StateIcon = this.getActionIcon,
  ): SheetButton[] {
    // An empty icon text becomes undefined through `||`, whereas `??` would keep it.
    return states.map((state) => ({
      icon: icon(state) || undefined,
      text: state.getProperty<string>('state_value') ?? '',
      callback: () => pick(state),
    }))
  }

  /** Shows what the state does to a case. */
  getActionIcon = (state: CaseState): string => actionIcons[state.getProperty<string>('action_code') ?? ''] ?? ''
}

import type { CaseState } from '../../entities/caseState.ts'
import { isOk } from '../../shell/types.ts'
import type { CaseService, CaseServiceNeeds, LockAnswer } from './types.ts'

export interface CaseStateControl {
  /** Puts the case in the state, which may lock or unlock it. */
  patchCaseStateControl(caseId: string, state: CaseState): Promise<void>
  /** Lets the user choose the state of a case; of the open one, unless another is named. */
  showCaseStateActionSheetForCase(caseId?: string): Promise<void>
}

export function caseStateControl(service: CaseService, needs: CaseServiceNeeds): CaseStateControl {
  const { caseStatesService, events, i18nService, messageService, navigation, userPermissions } = needs

  /** The colleague who has the case open, and could save nothing more in a closed one. */
  async function colleagueIn(caseId: string): Promise<string | undefined> {
    // Whether the case can be changed at all, the change itself will tell.
    const { lockdata } = await service.getLockData(caseId).catch((): Partial<LockAnswer> => ({}))
    const { lock_user_id: id, lock_user_name: name } = lockdata ?? {}
    return id && !service.isCurrentUserLockingIt(id) ? name || id : undefined
  }

  /** Closing is asked about when it can't be taken back, since the next entry of the list is easily hit, or when it stops a colleague. */
  async function isMeant(caseId: string, state: CaseState): Promise<boolean> {
    if (state.getProperty('action_code') !== 'LOCK_CASE') return true
    const name = await colleagueIn(caseId)
    const isFinal = !userPermissions.hasPermission('case_state_unlock')
    if (!isFinal && !name) return true
    const texts = 'case.state.close'
    const { translate } = i18nService
    const reasons = [
      ...(name ? [translate(`${texts}.colleague`, { name })] : []),
      ...(isFinal ? [translate(`${texts}.Text`)] : []),
    ]
    const buttons = { ok: { text: `${texts}.ok` } }
    return (await messageService.confirm(`${texts}.Title`, reasons.join(' '), { buttons })) === 'USER_OK'
  }

  return {
    async patchCaseStateControl(caseId, state) {
      if (!(await isMeant(caseId, state))) return
      const answer = await service.patch(caseId, [
        { op: 'replace', path: 'case_state', value: state.getProperty('state_code') },
        { op: 'replace', path: 'case_state_value', value: state.getProperty('state_value') },
      ])
      if (!isOk(answer)) throw new Error(`The state of the case was not changed: ${answer.resultCode}`)
      // The user may have gone on to another case meanwhile, whose page would take the state for its own.
      if ((navigation.caseId ?? caseId) === caseId) events.broadcast('case-state-changed', state)
      await service.refreshLock(caseId)
    },

    async showCaseStateActionSheetForCase(caseId = navigation.caseId) {
      if (!caseId) return
      if (service.caseLockData.id !== caseId) await service.refreshLock(caseId)
      if (!service.getCanIEditTheCaseState())
        return messageService.error('case.state.locked.Title', 'case.state.locked.notAllowed')
      const { states } = await caseStatesService.getCaseStates()
      caseStatesService.showCaseStateActionSheet(states, (state) => {
        service.patchCaseStateControl(caseId, state).catch(needs.reportFailure)
      })
    },
  }
}

import type { CaseState } from '../../entities/caseState.ts'
import { isOk } from '../../shell/types.ts'
import type { CaseService, CaseServiceNeeds } from './types.ts'

export interface CaseStateControl {
  /** Puts the case in the state, which may lock or unlock it. */
  patchCaseStateControl(caseId: string, state: CaseState): Promise<void>
  /** Lets the user choose the state of a case; of the open one, unless another is named. */
  showCaseStateActionSheetForCase(caseId?: string): Promise<void>
}

export function caseStateControl(service: CaseService, needs: CaseServiceNeeds): CaseStateControl {
  const { caseStatesService, events, messageService, navigation, userPermissions } = needs

  /** Whoever can't open the case again is asked: the next entry of the list is easily hit. */
  async function isMeant(state: CaseState): Promise<boolean> {
    const isFinal =
      state.getProperty('action_code') === 'LOCK_CASE' && !userPermissions.hasPermission('case_state_unlock')
    if (!isFinal) return true
    const texts = 'case.state.close'
    const buttons = { ok: { text: `${texts}.ok` } }
    return (await messageService.confirm(`${texts}.Title`, `${texts}.Text`, { buttons })) === 'USER_OK'
  }

  return {
    async patchCaseStateControl(caseId, state) {
      if (!(await isMeant(state))) return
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

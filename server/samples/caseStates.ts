/** The steps in which the sample companies work on a case. The last one closes it for changes. */
export const caseStates = [
  { state_code: 'OPEN', state_value: 'Open' },
  { state_code: 'INSPECTED', state_value: 'Inspected' },
  { state_code: 'WAITING', state_value: 'Waiting for documents' },
  { state_code: 'CALCULATED', state_value: 'Calculated' },
  { state_code: 'SENT', state_value: 'Report sent' },
  { state_code: 'CLOSED', state_value: 'Closed', action_code: 'LOCK_CASE' },
  { state_code: 'REOPENED', state_value: 'Reopened', action_code: 'UNLOCK_CASE' },
].map((state, index) => ({ ...state, sort_order: index + 1 }))

export const caseStateActions = [
  { code: 'LOCK_CASE', value: 'Locks the case' },
  { code: 'UNLOCK_CASE', value: 'Unlocks the case' },
]

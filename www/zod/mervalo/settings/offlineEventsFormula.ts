/** The events of which the offline client can tell, in the order in which they are shown, each with the end of its label's key. */
export const offlineEvents = {
  OtherEvents: 'otherEvents',
  NewClaimOpen: 'newClaimOpened',
  ClaimAssigned: 'claimAssigned',
  CalculationUploaded: 'calculationUploaded',
  NewVersionCalculation: 'newVersionCalculation',
  CalculationPubli: 'calculationPubli',
  DocuUploaded: 'docuUploaded',
  ClaimPolicyTermSelec: 'claimPolicyTermSelec',
  IncomingMessage: 'incomingMessage',
  ClaimClosed: 'claimClosed',
} as const

export type OfflineEvent = keyof typeof offlineEvents

export const offlineEventNames = Object.keys(offlineEvents) as OfflineEvent[]

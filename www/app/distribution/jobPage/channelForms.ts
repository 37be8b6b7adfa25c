import { defineAsyncComponent, type Component } from 'vue'
import type { Case } from '../../entities/case.ts'
import type { Participant } from '../../entities/participant.ts'
import type { Option } from '../../shell/types.ts'
import type { Channel } from '../codes.ts'
import type { DistributionJob } from '../job/distributionJob.ts'

/** What the job page has for its forms. */
export interface ChannelFormValues {
  case2: Case
  /** Absent until it has been read. */
  participant?: Participant
  /** Stays the same object for as long as the page is open. */
  distribution: DistributionJob
  availableRecipients: Option[]
}

interface ChannelForm {
  component: Component
  /** The props that it gets besides `case2`, `participant` and `distribution`. */
  also?: 'availableRecipients'
}

const readOnlyForm = { component: defineAsyncComponent(() => import('./ReadOnlyJobForm.vue')) }

export const channelForms: Record<Channel, ChannelForm> = {
  EMail: { component: defineAsyncComponent(() => import('../jobForms/EmailJobForm.vue')) },
  DorozOdu: {
    component: defineAsyncComponent(() => import('../jobForms/DorozoduJobForm.vue')),
    also: 'availableRecipients',
  },
  inSign: { component: defineAsyncComponent(() => import('../signing/InSignJobForm.vue')) },
  Print: readOnlyForm,
  Connect: readOnlyForm,
  PerSaldo24: readOnlyForm,
}

import { defineAsyncComponent, type Component } from 'vue'
import type { Channel } from '../codes.ts'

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

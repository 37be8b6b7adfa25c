/*
 * Says for each channel which form its job is shown in; the import runs only when `load` is
 * called.
 */
import type { Component } from 'vue'
import type { Channel } from '../codes.ts'

interface ChannelForm {
  load: () => Promise<{ default: Component }>
  /** The props that it gets besides `case2`, `participant` and `distribution`. */
  also?: 'availableRecipients'
}

const readOnlyForm = { load: () => import('./ReadOnlyJobForm.vue') }

/**
 * `Record` over `Channel` means that a new channel doesn't compile until it has a form here.
 */
export const channelForms: Record<Channel, ChannelForm> = {
  EMail: { load: () => import('../jobForms/EmailJobForm.vue') },
  DorozOdu: { load: () => import('../jobForms/DorozoduJobForm.vue'), also: 'availableRecipients' },
  inSign: { load: () => import('../signing/InSignJobForm.vue') },
  Print: readOnlyForm,
  Connect: readOnlyForm,
  PerSaldo24: readOnlyForm,
}

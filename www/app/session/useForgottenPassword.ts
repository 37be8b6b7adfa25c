/*
 * Holds the state of the form for a forgotten password and sends the address to the service. An
 * answer or a refusal ends up either as a note of success or as an error text that goes by itself
 * after five seconds.
 */
import { computed, onScopeDispose, reactive } from 'vue'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { ForgottenPasswordService } from './forgottenPasswordService.ts'

const errorTime = 5000

export function useForgottenPassword(service: Pick<ForgottenPasswordService, 'sendEmail'>, emailFormat: string) {
  const page = reactive({ email: '', badData: false, message: '', submitSuccess: false })
  const isValid = computed(() => new RegExp(emailFormat).test(page.email))
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  /** The server says in the user's words what is wrong. */
  function showError(message = ''): void {
    // Without this the timer of an earlier error would cut a newer one short.
    clearTimeout(timer)
    Object.assign(page, { badData: message !== '', message })
    // The timer calls back without an argument, so the message falls back to empty, which clears
    // the error and sets no further timer.
    if (message) timer = setTimeout(showError, errorTime)
  }

  async function submit(): Promise<void> {
    showError()
    try {
      const { code, message } = await service.sendEmail(page.email)
      if (code === 'UNKNOWN') showError(message)
      if (code === 'OK') page.submitSuccess = true
    } catch (error) {
      if (!(error instanceof FailedRequest)) throw error
      showError(error.data?.message ?? 'errors.noConnection.Text')
    }
  }

  return { page, isValid, submit }
}

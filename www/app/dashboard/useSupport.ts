/*
 * Offers the periods for which support may be let in, the record of its access, and a flag that
 * turns false by itself when the time has run out. The record lies in the `state` handed in, while
 * the flag and the chosen period belong to one call of `useSupport`. Loading, granting and
 * cancelling all write the record through `take`, and the flag follows from its `expiration`.
 */
import { computed, ref, shallowReactive, watchEffect } from 'vue'
import type { MessageService } from '../dialogs/messageService.ts'
import { SupportAccess } from '../entities/supportAccess.ts'
import { Period, ValidityPeriod } from '../entities/supportPeriod.ts'
import type { AppState } from '../shell/appState.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'
import { isSuccess } from '../shell/types.ts'
import type { SupportAccessData, SupportAccessService } from './supportAccessService.ts'

interface SupportNeeds {
  state: Pick<AppState, 'supportAccess'>
  i18nService: Pick<I18nService, 'translate' | 'formatDateTime'>
  messageService: Pick<MessageService, 'error'>
  reportFailure: ReportFailure
  supportAccessService: SupportAccessService
}

const durations = [...[5, 15, 30, 45].map((minutes) => ({ minutes })), ...[1, 2, 4, 8].map((hours) => ({ hours }))]

/** The user's leave for support to look into the account. It is read once, then kept up to date here. */
export function useSupport(needs: SupportNeeds) {
  const { state, i18nService, supportAccessService } = needs
  const periods = durations.map((duration) => new Period(duration, i18nService.translate))
  const validityPeriod = shallowReactive(new ValidityPeriod())
  const access = computed(() => state.supportAccess as SupportAccess | undefined)

  // A record that exists is filled again in place, so whoever holds it keeps the same object.
  function take(data: SupportAccessData = {}): void {
    if (access.value) access.value.loadJSON(data).init()
    else state.supportAccess = new SupportAccess(data, (value) => i18nService.formatDateTime(value))
  }

  const hasAccess = ref(false)
  /** Nobody is told when the time is over, and the record is read only once. */
  watchEffect(
    (onCleanup) => {
      // An expiration that cannot be parsed makes `rest` NaN, and as NaN > 0 is false, there is no
      // access and no timer. One that lies 90 seconds ahead gives about 90000, the delay of the
      // timer.
      const rest = Date.parse(access.value?.getProperty<string>('expiration') ?? '') - Date.now()
      hasAccess.value = rest > 0
      const timer = hasAccess.value ? setTimeout(() => (hasAccess.value = false), rest) : undefined
      // Without this, the timer of an earlier grant would end a later one: 5 minutes granted, then
      // an hour granted 2 minutes later, would be over after 3 more minutes.
      onCleanup(() => clearTimeout(timer))
    },
    { flush: 'sync' },
  )

  return {
    periods,
    validityPeriod,
    access,
    hasAccess,

    async load(): Promise<void> {
      // After a failed read there is still no record, so a later call tries again.
      if (access.value) return
      try {
        take((await supportAccessService.getSupportAccess()).data)
      } catch (error) {
        console.warn('It is not known whether support has access', error)
      }
    },

    /** Message key; the time stands in the record. */
    getSupportAccessState(): string {
      const state = !access.value ? 'unknown' : hasAccess.value ? 'active_till' : 'inactive'
      return `app.support.support_is_currently.${state}`
    },

    async grantSupportAccess(): Promise<void> {
      const validity = validityPeriod.getValidity()
      if (!validity) return
      try {
        const answer = await supportAccessService.saveSupportAccess({ expiration: validity.toISOString() })
        // A refusal takes the same way as a failed request. The chosen period is reset only after
        // this check, so it is still there for another try.
        if (!isSuccess(answer)) throw new Error('The server did not let support in')
        validityPeriod.setPeriod(null)
        take(answer.data)
      } catch (error) {
        needs.reportFailure(error)
      }
    },

    /** As long as the server has not said so, support still has access. */
    async cancelSupportAccess(): Promise<void> {
      try {
        const answer = await supportAccessService.cancelSupportAccess()
        if (isSuccess(answer)) return take()
      } catch (error) {
        console.warn('The access of support could not be ended', error)
      }
      // Reached after a refusal as well as after a failed request; success has returned above.
      await needs.messageService.error('common.Error', 'app.support.notCancelled')
    },
  }
}

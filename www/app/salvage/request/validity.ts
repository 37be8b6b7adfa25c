import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { entriesSent } from '../../fields/useSaving.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { SalvageServices } from '../services.ts'
import { SALVAGE_VALID_UNTIL_OPTIONS, type HeldSalvage } from '../tab/salvageRecord.ts'
import type { Saves } from './saves.ts'

/** Buyers need about this many hours to look at an offer. */
const shortestTime = 6

export type Validity = ReturnType<typeof useValidity>

/** The end of the time for bids, where it is a date. */
export function useValidity({ messageService, state, storage }: SalvageServices, held: HeldSalvage, saves: Saves) {
  const { salvageData, salvageValidUntilOptionType } = held
  const stored = storage.getStorage()
  const expireWarning = ref(false)

  watch(
    () => salvageData.valid_until,
    (until) => {
      const isSoon = Boolean(until) && dayjs(until).isBefore(dayjs().add(shortestTime, 'hour'))
      expireWarning.value = isSoon && !stored.expireWarningHide
    },
    { immediate: true },
  )

  /** No field keeps this date, so it shows only once the server has it. */
  const setValidUntil = (until: string): Promise<void> =>
    waitFor(state, async () => {
      await entriesSent()
      await saves.saveSpitedDate(until)
      salvageData.valid_until = until
      const { code } = SALVAGE_VALID_UNTIL_OPTIONS.CONCRETE_DATE
      await saves.resetUnselectedValidUntilOption(code)
      salvageValidUntilOptionType.value = code
    })

  return {
    expireWarning,

    /** Who goes on in spite of the warning doesn't get it again on this device. */
    dismissWarning(): void {
      if (expireWarning.value) stored.expireWarningHide = true
      expireWarning.value = false
    },

    calculateDateTimeForRequest: ({ code }: { code: number }): Promise<void> =>
      setValidUntil(dayjs().add(code, 'hour').toISOString()),

    async askForValidity(): Promise<void> {
      const selectedDate = await messageService.salvageValidUntil({
        title: 'case.edit.salvage.protocol.error.salvageValidUntil.Title',
        text: 'case.edit.salvage.protocol.error.salvageValidUntil.Text',
        events: { ok: 'preview-salvage-request:valid-until' },
        // The dialog asks for a day, which is to count whole.
        format: 'YYYY-MM-DD[T23:59]',
      })
      const until = dayjs(selectedDate ?? '')
      if (until.isValid()) await setValidUntil(until.toISOString())
    },
  }
}

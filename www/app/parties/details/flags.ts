/*
 * Shows a party's flags and saves each change at once as the whole map of codes to values. The
 * entity takes the new map only after the server has, so it is what a failed change falls back to.
 */
import { computed, shallowRef, watch } from 'vue'
import type { Option } from '../../shell/types.ts'
import type { ParticipantPage } from './participantPage.ts'
import { processError, type ParticipantSaving } from './saving.ts'

type FlagMap = Record<string, string>

/** The flags of a party, chosen from the company's list. A change that the server does not take is told and undone. */
export function useFlags(page: ParticipantPage, { saveField }: Pick<ParticipantSaving, 'saveField'>) {
  // A shallowRef gives back the very array it was set to, which the comparison in saveFlag relies
  // on.
  const flags = shallowRef<Option[]>([])
  function showFlags(): void {
    const tags = page.participant.getProperty<FlagMap>('tags') ?? {}
    flags.value = Object.entries(tags).map(([code, value]) => ({ code, value }))
  }
  // A reload puts a new participant in place, and its flags have to be read again.
  watch(() => page.participant, showFlags, { immediate: true })

  const options: (Option & { sortOrder?: number })[] = page.comboBoxes.contact_tags ?? []
  const comboFlags = computed(() =>
    options
      .filter(
        (option) => !flags.value.some(({ code, value }) => code === String(option.code) || value === option.value),
      )
      .toSorted((a, b) => (a.sortOrder ?? 0) - (b.sortOrder ?? 0)),
  )

  async function saveFlag(chosen: Option[]): Promise<void> {
    flags.value = chosen
    // flagChange turns a missing code into text such as 'null'; that flag is shown but not sent.
    const tags = Object.fromEntries(
      chosen.filter(({ code }) => code && code !== 'null').map(({ code, value }) => [code, value]),
    )
    try {
      await saveField('tags', tags)
      page.participant.setProperty('tags', tags)
    } catch (failure) {
      // A later change carries this one along.
      if (flags.value !== chosen) return
      showFlags()
      processError(page.services, failure)
    }
  }

  return {
    flags,
    comboFlags,
    flagChange: ({ code, value }: Option) => saveFlag([...flags.value, { code: String(code), value }]),
    clearFlag: (code: string) => saveFlag(flags.value.filter((flag) => flag.code !== code)),
  }
}

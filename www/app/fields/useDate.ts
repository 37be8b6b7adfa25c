import dayjs from 'dayjs'
import { computed, onBeforeUnmount, ref, type ComputedRef } from 'vue'
import type { I18nService } from '../shell/i18nService.ts'
import {
  getFormatVariants,
  readStoredDate,
  readStrictly,
  readTypedDate,
  type DateFormatName,
  type LocaleSettings,
} from './dateFormats.ts'
import type { Edit } from './useEdit.ts'

export type PopupTemplate = 'datepicker-custom' | 'datepicker-custom-1streg' | 'claim-date-popup'

/** What the page does for the calendar's extra buttons. */
export interface PopupApi {
  set1stRegDate?: () => void
  hasClaimDate?: () => boolean
  setClaimDate?: () => void
}

interface ExtraButton {
  label: string
  isShown: (api: PopupApi) => boolean
  choose: (api: PopupApi) => void
}

export const extraButtons: Record<PopupTemplate, ExtraButton | undefined> = {
  'datepicker-custom': undefined,
  'datepicker-custom-1streg': {
    label: 'case.1stRegistration',
    isShown: () => true,
    choose: (api) => api.set1stRegDate?.(),
  },
  'claim-date-popup': {
    label: 'case.claimDate',
    isShown: (api) => api.hasClaimDate?.() === true,
    choose: (api) => api.setClaimDate?.(),
  },
}

interface DateSettings {
  format: DateFormatName
  localeSettings?: LocaleSettings
  formatVariants?: readonly string[]
  displayFormat?: string
  modelFormat?: string
}

interface DateEdit {
  /** Text of the field. */
  shown: ComputedRef<string>
  /** The text, or the stored value, is no date. */
  isUnreadable: ComputedRef<boolean>
  /** A date as this field wants it typed. */
  example: ComputedRef<string>
  /** For the calendar. */
  picked: ComputedRef<string | undefined>
  /** A stored date as the field shows it. */
  describe(stored: string): string
  type(text: string): void
  pick(day: string | Date | undefined): void
  leave(): void
}

/** Turns what is typed or picked into the stored text, once the user leaves the field. */
export function useDate(edit: Edit<string>, settings: DateSettings, i18n: I18nService): DateEdit {
  /** While it is being typed. */
  const typed = ref<string>()

  const ownFormat = (): string => (settings.format === 'date_format' ? i18n.getLibraryDateFormat() : 'MM/YYYY')
  const displayFormat = computed(
    () =>
      settings.displayFormat ||
      (settings.localeSettings ? (settings.localeSettings[settings.format] ?? '') : ownFormat()),
  )
  const variants = computed(
    () =>
      settings.formatVariants ??
      getFormatVariants(settings.format, settings.localeSettings?.language ?? i18n.getLanguage(), displayFormat.value),
  )
  const show = (date: Date): string => dayjs(date).format(displayFormat.value)
  const stored = computed(() => readStoredDate(edit.value.value))
  const text = computed(() => typed.value ?? edit.unreadable.value)

  function describe(storedText: string): string {
    const date = readStoredDate(storedText)
    return date ? show(date) : storedText
  }
  /** What the case's language can't read may be plain in the user's own: "1/5/2022" is a day in May for who works in French. */
  const isReadFreely = !getFormatVariants(settings.format, i18n.getLanguage())
  /** "12/04/2021" leaves no doubt in Italy, though the case writes dates as Germans do. */
  function readAsInCountry(text: string): Date | undefined {
    if (settings.format !== 'date_format') return undefined
    const usual = i18n.getCountryDateFormat()
    return readStrictly(text, usual) ?? readStrictly(text, usual.replace('YYYY', 'YY'))
  }
  function read(typedText: string): Date | undefined {
    const text = typedText.trim()
    const readWith = (forms?: readonly string[]) => readTypedDate(text, displayFormat.value, forms)
    return readWith(variants.value) ?? (isReadFreely ? readWith() : undefined) ?? readAsInCountry(text)
  }

  function type(newText: string): void {
    typed.value = newText
    const date = read(newText)
    if (date) edit.draft.note(toStored(date))
    else edit.draft.drop()
  }

  function pick(day: string | Date | undefined): void {
    type(day ? show(dayjs(day).toDate()) : '')
  }

  function leave(): void {
    const left = text.value?.trim()
    typed.value = undefined
    if (left !== undefined && left !== (stored.value && show(stored.value))) {
      const date = read(left)
      if (left !== '' && !date) return edit.refuse(left)
      edit.change(date ? toStored(date) : '')
      // An untouched date keeps its time of day.
    } else if (edit.unreadable.value !== undefined) edit.change(edit.value.value)
    else if (left !== undefined) edit.draft.drop()
    if (isReadable()) edit.commit()
  }

  onBeforeUnmount(() => {
    if (typed.value !== undefined) leave()
  })

  const isReadable = (): boolean => edit.value.value === '' || stored.value !== undefined
  const toStored = (date: Date): string =>
    settings.modelFormat ? dayjs(date).format(settings.modelFormat) : date.toISOString()

  return {
    describe,
    shown: computed(() => text.value ?? describe(edit.value.value)),
    isUnreadable: computed(() => typed.value === undefined && (edit.unreadable.value !== undefined || !isReadable())),
    example: computed(() => show(new Date())),
    picked: computed(() => {
      const date = text.value === undefined ? stored.value : read(text.value)
      return date && dayjs(date).format('YYYY-MM-DD')
    }),
    type,
    pick,
    leave,
  }
}

import { ref, type Ref } from 'vue'
import { readStrictly, toSentDate } from '../fields/dateFormats.ts'
import { savedAlways, savedUnder, type Save } from '../fields/useEdit.ts'
import { nothingToSave } from '../fields/useSaving.ts'
import type { ValuationServices } from './services.ts'

interface EquipmentDateField {
  /** The member of the item. */
  model: string
  /** Only "ValuationService" saves. */
  service: string
  kind: string
  zavId: string | number
}

/** As e-mails write it: "Tue, 3 Mar 2026 10:00:00 +0100". */
const rfc2822 = /^(?:[a-z]{3}, )?\d{1,2} [a-z]{3} \d{4}(?: \d{2}:\d{2}(?::\d{2})? (?:[+-]\d{4}|[a-z]{1,3}))?$/i

/** The `save` of a text field that holds a date of an item of equipment. The text goes out as it was typed. */
export function patchEquipment(
  { valuationService, messageService, navigation, config, i18nService }: ValuationServices,
  { model, service, kind, zavId }: EquipmentDateField,
): { save: Save<string>; datetimeError: Readonly<Ref<boolean>> } {
  const id = navigation.caseId ?? ''
  const datetimeError = ref(false)

  const isDate = (text: string): boolean =>
    toSentDate(text, config.dateConvertFormats, i18nService.getLibraryDateFormat()) !== undefined ||
    config.dateConvertFormats.some(({ format }) => readStrictly(text, format)) ||
    (rfc2822.test(text) && !Number.isNaN(Date.parse(text)))

  function save(value: string): unknown {
    datetimeError.value = value === ''
    if (value !== '' && !isDate(value)) {
      void messageService.error('errors.UnknownDatetimeFormatTitle', 'errors.UnknownDatetimeFormatText')
      return false
    }
    if (service !== 'ValuationService') return nothingToSave
    return valuationService.equipmentPatch({ id, kind, equipmentId: zavId }, [{ op: 'replace', path: model, value }])
  }

  return { save: savedUnder(`${kind}/${zavId}/${model}`, savedAlways(save)), datetimeError }
}

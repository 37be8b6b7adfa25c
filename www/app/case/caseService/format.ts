/*
 * Turns a received case record into the form that pages read, working on the record in place. Gaps
 * are filled and raw values converted first, because the later steps read the converted ones. The
 * dates are then gathered as Date objects in record.dates, and record.formatted is derived from
 * them with the same section and field names. Along the way the case number is remembered by case
 * id, and the endpoints go to the workflow service.
 */
import dayjs from 'dayjs'
import type { CaseData } from '../../entities/case.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { Config } from '../../shell/config.ts'
import { caseNumbers } from '../caseNumbers.ts'
import type { CaseDates, CaseRecord } from '../caseRecord.ts'
import { ageOf, isValidDate, readDate, readIso } from '../dates.ts'
import { WorkflowVisibilityItemCollection } from '../workflowItems.ts'
import type { CaseService, CaseServiceNeeds } from './types.ts'

export interface CaseFormatting {
  /**
   * Brings a record, once and as the server sent it, into the form that all pages read, and tells the page's controls what the
   * case's workflow forbids. Changes the record itself.
   */
  format(record: CaseData): CaseRecord
}

type Shown<Section> = { [Name in keyof Section]: string | Extract<Section[Name], null> }

const mileages = ['vehicle_mileage_read', 'vehicle_mileage_specified', 'vehicle_mileage_estimated']

/** The whole number at the start of the text; null when there is none, so that fields stay empty. */
function wholeNumber(value: unknown): number | null {
  // Text after the digits is ignored: "12500 km" gives 12500 and "0" gives 0, while "km 5" and a
  // missing value give null.
  const number = Number.parseInt(String(value ?? ''), 10)
  return Number.isNaN(number) ? null : number
}

export function caseFormatting(service: CaseService, needs: CaseServiceNeeds): CaseFormatting {
  const { caseAnywhere, disabledByWorkflowService, i18nService } = needs

  return {
    format(received) {
      const record = received as CaseRecord
      const sections = ['admin_data', 'vehicle_data', 'participants', 'calculations', 'valuation', 'media'] as const
      // A missing section is created in the record itself, so these six names are aliases: writing
      // to admin changes record.admin_data. The steps below can therefore read fields without
      // testing for the section.
      const [admin, vehicle, participants, calculations, valuation, media] = sections.map(
        (name) => (record[name] ??= {} as never) as DataRecord,
      ) as [DataRecord, DataRecord, DataRecord, DataRecord, DataRecord, DataRecord]
      if (record.id) caseNumbers[record.id] = record.admin_data.case_no
      // For a case on the device, the valuation and media dates below become null instead of being
      // read from the record.
      const isOnline = !caseAnywhere.toOffline(record.id)

      // Must come before the dates are gathered, where these two are taken as Date objects without
      // another conversion. Empty values stay as they are.
      for (const name of ['claim_date', 'case_date_of_order']) if (admin[name]) admin[name] = readDate(admin[name])
      vehicle.vehicle_foto ||= Config.image.blue
      // The split into single characters below indexes this text and would throw on null.
      vehicle.vehicle_vin ||= ''
      for (const inspection of record.vehicle_data.vehicle_inspection ?? []) {
        const date = readIso(inspection.date)
        // A date that can't be read keeps its received value instead of becoming an invalid Date.
        if (isValidDate(date)) inspection.date = date
      }
      for (const name of mileages) vehicle[name] = wholeNumber(vehicle[name])
      const pages = record.pages as WorkflowVisibilityItemCollection | object[] | undefined
      // Undefined, or a collection that is already built, is left alone.
      if (Array.isArray(pages)) record.pages = new WorkflowVisibilityItemCollection('case_pages', pages)

      // An empty claim or order date is left out altogether, while a missing first registration
      // stays as null. The formatted texts keep this difference.
      const dates: CaseDates<Date> = {
        admin_data: {
          creation_date: readIso(admin.creation_date),
          case_last_modification_date: readIso(admin.case_last_modification_date),
          ...(admin.claim_date ? { claim_date: admin.claim_date as Date } : {}),
          ...(admin.case_date_of_order ? { case_date_of_order: admin.case_date_of_order as Date } : {}),
        },
        vehicle_data: {
          vehicle_last_modification_date: readIso(vehicle.vehicle_last_modification_date),
          vehicle_first_registration: vehicle.vehicle_first_registration
            ? readIso(vehicle.vehicle_first_registration)
            : null,
        },
        participants: {
          participants_last_modification_date: readIso(participants.participants_last_modification_date),
        },
        calculations: { last_modification_date: readIso(calculations.last_modification_date) },
        valuation: { last_modification_date: isOnline ? readIso(valuation.last_modification_date) : null },
        media: { last_modification_date: isOnline ? readIso(media.last_modification_date) : null },
      }
      record.dates = dates
      record.formatted = formatDates(dates)

      // Has exactly Config.vin.size entries. With a size of 4, "WVW" would give W, V, W and an
      // empty string; a longer number would be cut.
      record.vin = Array.from({ length: Config.vin.size }, (_, index) => record.vehicle_data.vehicle_vin[index] ?? '')
      record.vinCheckDigit = service.generateVinCheckDigit(record.vehicle_data.vehicle_vin)
      disabledByWorkflowService.setCaseEndPointItemCollection(record.id, record.endpoints ?? [])
      return record
    },
  }

  function formatDates(dates: CaseDates<Date>): CaseRecord['formatted'] {
    const pattern = i18nService.getLibraryDateFormat()
    // The test is needed because dayjs would otherwise print "Invalid Date" on the page.
    const show = (date: Date): string => (isValidDate(date) ? dayjs(date).format(pattern) : '')

    // Null passes through as null, so a page can tell a date that was not given from one that was
    // unreadable, which becomes empty text.
    const showAll = <Section extends object>(section: Section): Shown<Section> =>
      Object.fromEntries(
        Object.entries(section).map(([name, date]: [string, Date | null]) => [name, date && show(date)]),
      ) as Shown<Section>

    return {
      admin_data: { ...showAll(dates.admin_data), estimated_time: ageOf(dates.admin_data.creation_date) },
      vehicle_data: showAll(dates.vehicle_data),
      participants: showAll(dates.participants),
      calculations: showAll(dates.calculations),
      valuation: showAll(dates.valuation),
      media: showAll(dates.media),
    }
  }
}

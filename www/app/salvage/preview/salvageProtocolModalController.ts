/*
 * Turns the check of a salvage request into the sections that the preview shows before sending.
 * The markets are grouped by equal offers, and each group becomes one section with market names,
 * rows and warnings. Values come from the server's answer, with `known` filling the gaps, and pass
 * through a format by type and then through the highlighting of the filter text. The two buttons
 * are left to a `ModalDialogCtrl`, which gets the events and `close`.
 */
import { ref } from 'vue'
import { highlight, type TextPart } from '../../components/highlight.ts'
import { ModalDialogCtrl, type ModalDialogData, type ModalDialogParameters } from '../../dialogs/modalDialogCtrl.ts'
import type { Services } from '../../services.ts'
import type { CaseSalvage } from '../entities/caseSalvage.ts'
import { marketIds, type MarketId } from '../marketsFormula.ts'
import type { MarketCheck, Mileage, Offer, RequestCheck, SalvageRecord } from '../records.ts'

export interface PreviewParameters extends ModalDialogParameters {
  protocolData: RequestCheck
  salvageData: SalvageRecord
  salvage: CaseSalvage
  /** That of the case. */
  currency?: string
  /** Shown where the server doesn't tell what it would send. */
  known?: Partial<Offer>
}

type ValueType = 'date' | 'dateTime' | 'amount' | 'mileage' | 'code' | 'country' | 'yes'

/** In the order in which they are shown. */
const shownMembers: Record<Exclude<keyof Offer, 'mileage_estimated'>, ValueType | undefined> = {
  valid_until: 'dateTime',
  vehicle: undefined,
  bodies: undefined,
  vin: undefined,
  zav_e_code: 'code',
  first_registration: 'date',
  mileage: 'mileage',
  location_postalcode: undefined,
  location_country: 'country',
  replacement_value: 'amount',
  repair_cost: 'amount',
  deducts_tax: 'yes',
  damage_description: undefined,
  damage_previous: undefined,
  damage_unrepaired: undefined,
  comment: undefined,
  photos: undefined,
  case_no: undefined,
}

const defaultEvents = { ok: 'preview-salvage-request:ok', cancel: 'preview-salvage-request:cancel' } as const
/**
 * In characters; a shorter filter marks nothing.
 */
const shortestFilter = 2

/** Most vehicles have none. */
const shownOnlyWithValue = new Set<string>(['bodies', 'deducts_tax', 'damage_previous', 'damage_unrepaired'])

/** A code of another length stays as it is. */
export const parseZAVCode = (code: string): string =>
  code.replace(/^(.{2})(.{3})(.{3})(.{3})(.{4})(.{5})(.{4})$/, '$1-$2-$3-$4-$5 $6-$7')

/** The record has the name in the language of whoever chose the country. */
const countryIn = (language: string, code: string): string =>
  (/^[A-Z]{2}$/.test(code) && new Intl.DisplayNames(language, { type: 'region' }).of(code)) || code

/** Markets that get the same offer stand together. */
function groupsOf(protocolData: RequestCheck, salvage: CaseSalvage): MarketId[][] {
  const checked = marketIds.filter((id) => protocolData[id])
  // Some servers answer for all markets, so those selected in the case are preferred. If none of
  // the checked ones is selected, all checked ones are shown rather than an empty preview.
  const chosen = checked.filter((id) => salvage.getMarkets()?.getMarket(id)?.isSelected())
  const asked = chosen.length > 0 ? chosen : checked
  // Offers are compared as JSON text, so the same members in another order count as different. A
  // missing offer equals an empty one.
  const offerTo = (id: MarketId): string => JSON.stringify(protocolData[id]!.offer ?? {})
  // The set keeps the order of first appearance. If three markets have the offers X, Y and X, the
  // groups are the first with the third, then the second.
  return [...new Set(asked.map(offerTo))].map((offer) => asked.filter((id) => offerTo(id) === offer))
}

/** Behind the last look at a request before it goes out. */
export function SalvageProtocolModalController(
  { events, i18nService }: Pick<Services, 'events' | 'i18nService'>,
  parameters: PreviewParameters,
  close: (data: ModalDialogData) => void,
) {
  const { protocolData, salvage, currency, known = {} } = parameters
  const { qvDate, qvDateTime, qvLocaleCurrency, translate } = i18nService
  // The events are merged one by one: an opener that names only `ok` keeps the default for
  // `cancel`.
  const dialog = new ModalDialogCtrl(
    { ...parameters, events: { ...defaultEvents, ...parameters.events } },
    events,
    close,
  )
  const filterText = ref('')

  const formats: Record<ValueType, (value: unknown) => string> = {
    date: qvDate,
    dateTime: qvDateTime,
    amount: (value) => qvLocaleCurrency(Number(value), currency),
    // Takes an object, a number or a text. 52000 becomes the value with the known unit, or "km"
    // without one; an object lacking a member takes it from `known`. A text that is no number is
    // shown as it is, and anything else without a finite value as a dash.
    mileage(mileage) {
      // A bare number is in the unit of the case.
      const { value = known.mileage?.value, unit = known.mileage?.unit ?? 'km' } =
        typeof mileage === 'object' ? (mileage as Partial<Mileage>) : { value: Number(mileage) }
      return Number.isFinite(value)
        ? `${value!.toLocaleString(i18nService.getNumberLocale())} ${unit}`
        : typeof mileage === 'string'
          ? mileage
          : '–'
    },
    code: (value) => parseZAVCode(String(value)),
    country: (value) => countryIn(i18nService.getLanguage(), String(value)),
    yes: () => translate('common.Yes'),
  }

  // Only undefined, null and an empty text become a dash, before any format runs; 0 is formatted
  // like other values.
  function displayValue(value: unknown, type?: ValueType): TextPart[] {
    const text = value === undefined || value === null || value === '' ? '–' : (type ? formats[type] : String)(value)
    return highlight(text, filterText.value.length < shortestFilter ? '' : filterText.value)
  }

  // Rows without a value are dropped here, whereas most rows of the offer show a dash. Stored
  // addresses are joined by ";" and get ", " for reading.
  function mailRows(): [name: string, value: unknown][] {
    const mail = salvage.getMarkets()?.getRegionalMarket()?.data
    const rows = {
      recipients: protocolData.regional?.recipients?.join(', '),
      cc: mail?.mail_cc?.replaceAll(';', ', '),
      bcc: mail?.mail_bcc?.replaceAll(';', ', '),
      letter: mail?.template_value,
    }
    return Object.entries(rows).filter(([, value]) => value)
  }

  // The ids come from `groupsOf`, so their offers are equal and that of the first stands for all.
  // It must not be called with an empty list.
  function sectionOf(ids: MarketId[]) {
    const { doubts = [], offer: told } = protocolData[ids[0]!]!
    // Spread in this order, the server's members replace the known ones, and those that it leaves
    // out stay known.
    const offer: NonNullable<MarketCheck['offer']> = { ...known, ...told }
    // The mail rows come first, and only where the regional buyers are in the group. A photo count
    // of 0 is shown, while an undefined one has no row.
    const rows = [
      ...(ids.includes('regional') ? mailRows() : []).map(([name, value]) => ({ name, parts: displayValue(value) })),
      ...Object.entries(shownMembers).flatMap(([name, type]) =>
        // Nobody may know how many photos there are.
        (shownOnlyWithValue.has(name) && !offer[name as keyof Offer]) ||
        (name === 'photos' && offer.photos === undefined)
          ? []
          : {
              name: name === 'mileage' && offer.mileage_estimated ? 'mileage_estimated' : name,
              parts: displayValue(offer[name as keyof Offer], type),
            },
      ),
    ]
    const markets = ids.map((id) => translate(`case.edit.salvage.providers.${id}`)).join(', ')
    // Compared with 0 exactly, since an unknown number of photos is no reason for a warning. The
    // names end the message keys in the texts of the preview.
    const warnings = [
      ...(offer.photos === 0 ? ['noPhotos'] : []),
      ...(offer.damage_description ? [] : ['noDamage']),
      ...doubts,
    ]
    return { markets, rows, warnings }
  }

  return {
    modalData: dialog.modalData,
    filterText,
    displayValue,
    // Worked out anew at each call, so that the parts follow the current filter text.
    sections: () => groupsOf(protocolData, salvage).map(sectionOf),
    okButton: (): void => dialog.continueButton(),
    cancelButton: (): void => dialog.cancelButton(),
  }
}

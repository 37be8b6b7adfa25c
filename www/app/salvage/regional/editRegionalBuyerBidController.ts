import { computed, reactive, ref, watch } from 'vue'
import type { AddressBookEntry, AddressSearchAnswer } from '../../case/addressBookService.ts'
import { suggestionLabel } from '../../parties/addressText.ts'
import type { Services } from '../../services.ts'
import { isSuccess } from '../../shell/types.ts'
import { flawsOf, isUnaware } from '../bidFlawsFormula.ts'
import type { BidRecord } from '../records.ts'
import type { BidDialogParameters, EnteredBid } from '../tab/steps.ts'

interface BidderSuggestion extends AddressBookEntry {
  field: string
  suggested_name: unknown
  label: string
}

const entriesIn = (answer: AddressSearchAnswer): AddressBookEntry[] =>
  (isSuccess(answer) ? (answer.data?.contacts ?? []) : []).map(({ contact }) => contact)

const textOf = (value: unknown): string => String(value ?? '')

export const nameOf = ({ name1, name2, name3 }: AddressBookEntry): string =>
  [name1, name2, name3].filter(Boolean).join(' ')

const placeOf = ({ address }: AddressBookEntry): BidRecord => ({
  bidder_street: textOf(address?.street),
  bidder_number: textOf(address?.number),
  bidder_postalcode: textOf(address?.postalcode),
  bidder_city: textOf(address?.city),
})

/** Nothing of the bidder who stood there before is left. */
const bidderOf = (entry: AddressBookEntry): BidRecord => ({
  bidder_name: nameOf(entry),
  ...placeOf(entry),
  bidder_phone: textOf(entry.phone),
  bidder_fax: textOf(entry.fax),
  bidder_email: textOf(entry.salvage_buyer ? entry.salvage_buyer_email : entry.emails?.join(', ')),
})

/** Behind the form for a bid that a buyer has made outside the exchanges. */
export function EditRegionalBuyerBidController(
  { addressBookService }: Pick<Services, 'addressBookService'>,
  { bid, salvage, salvageData, kept, favorite: tick }: BidDialogParameters,
  close: (result?: EnteredBid) => void,
) {
  const draft = kept.read()
  const record = reactive(Object.assign(bid.data, draft?.members))
  const isFavourite = salvage.isBidFavourite(bid.getId())
  const favorite = ref(tick ?? draft?.favorite ?? isFavourite)
  const addresses = ref<AddressBookEntry[]>([])
  const isComplete = computed(() => Boolean(record.bidder_name?.trim()) && Number(record.amount) > 0)

  watch([record, favorite], () => {
    // That mark is set in the list, and may change before the form is opened again.
    const { print: _print, ...members } = record
    kept.note({ members, favorite: favorite.value }, record.bidder_name || String(record.amount ?? '…'))
  })

  const loaded = addressBookService.getAddressesFilterBySalvageBuyer().then(
    (answer) => void (addresses.value = entriesIn(answer)),
    (error: unknown) => console.warn('The salvage buyers could not be read', error),
  )

  /** In quotes, so that nothing typed counts as a part of the query. */
  async function getNameSuggestions(field: string, searchTerm: string): Promise<BidderSuggestion[]> {
    const answer = await addressBookService.getSearchResults(`${field}:${JSON.stringify(searchTerm)}`)
    return entriesIn(answer).map((contact) => ({
      ...contact,
      address: contact.address ?? {},
      field,
      suggested_name: contact[field],
      label: suggestionLabel(contact),
    }))
  }

  const populateAddress = (entry: AddressBookEntry): void => void Object.assign(record, bidderOf(entry))

  return {
    record,
    favorite,
    addresses,
    loaded,
    isComplete,
    isRestored: draft !== undefined,
    /** With the tick, this bid takes its place. */
    isOtherFavourite: salvage.hasFavouriteBid() && !isFavourite,
    /** A new date says that the bidder knows what has changed. One who was sent a request goes by that. */
    canBeConfirmed: salvageData.rr_state === 'INITIAL' && (flawsOf(record).length > 0 || isUnaware(record)),
    getNameSuggestions,
    selectNameSuggestion: (item: AddressBookEntry): void => void Object.assign(record, placeOf(item)),
    populateAddress,
    /** The address book rejects when it is closed without a choice. */
    populateAddressFromSearch: (): Promise<void> =>
      addressBookService.openSelectAddressModal().then(populateAddress, () => undefined),
    ok(): void {
      if (isComplete.value) close({ bid, favorite: favorite.value })
    },
    cancel(): void {
      kept.drop()
      close()
    },
  }
}

/*
 * Joins the record, markets, bids, photos and sending of a salvage offer into the one object that
 * the page works with. One held record is shared by the parts, which change it in place, while
 * `init` reads the server's data anew at the start, on socket events and when a part asks for it.
 * Readings run in the background and only log their failures, whereas saves pass theirs on to the
 * caller. The parts are created in the order in which they need each other.
 */
import { computed, ref, watch } from 'vue'
import type { PageValues } from '../../pageValues.ts'
import { numberIn } from '../../results/taxationFormula.ts'
import type { Option } from '../../shell/types.ts'
import { useDamageTextBlocks } from '../../vehicle/damageDescription/damageTextBlocks.ts'
import { createBids } from '../bids/bids.ts'
import { createRegionalBids } from '../bids/regionalBids.ts'
import type { SalvageMarket } from '../entities/salvageMarket.ts'
import { useSalvagePhotos } from '../photos/salvagePhotos.ts'
import { knownOffer } from '../preview/knownOffer.ts'
import type { BidRecord } from '../records.ts'
import { createRegionalBuyers } from '../request/regionalBuyers.ts'
import { createSaves } from '../request/saves.ts'
import { useSending } from '../request/sending.ts'
import { useValidity } from '../request/validity.ts'
import { createWithdrawing } from '../request/withdrawing.ts'
import { accepted } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'
import { useDialogEntries } from './dialogEntries.ts'
import { holdSalvage } from './salvageRecord.ts'
import type { SalvageSteps } from './steps.ts'

export type SalvagePageValues = Pick<PageValues, 'caseData' | 'salvageData' | 'salvageBuyerGroups' | 'countries'>
export type SalvageTab = ReturnType<typeof useSalvageTab>

export const slideIndexes = { bids: 0, request: 1, photos: 2 } as const

const inBackground = (error: unknown): void => console.warn('The salvage page could not read all its data', error)

/** All that the salvage page does. To be called while it is set up. */
export function useSalvageTab(services: SalvageServices, values: SalvagePageValues, steps: SalvageSteps) {
  const { disabledByWorkflowService, events, mediaMarks, salvageService, settingsService } = services
  const { caseData, countries, salvageBuyerGroups } = values
  const held = holdSalvage(services, caseData.id, values.salvageData)
  const { caseId, salvage } = held
  const askUntilSaved = useDialogEntries(services)
  const saves = createSaves(services, held)
  const validity = useValidity(services, held, saves)
  // `init` is hoisted and can be handed over here, but it uses `bids` and `regionalBuyers`, which
  // are set further down. Calling it before then would throw.
  const withdrawing = createWithdrawing(services, caseId, init)
  const bids = createBids(services, held, withdrawing)
  const regionalBuyers = createRegionalBuyers(services, held, { ...steps, salvageBuyerGroups, askUntilSaved })
  const photos = useSalvagePhotos(services, caseId)
  const currency = services.currencyLabelService.getCaseCurrencyValue({ currency: caseData.currency })
  const cv_insurance_companies = ref<Option[]>([])

  /** The salvage value that somebody has entered in the results beside the chosen bid. Another choice changes that value, too. */
  const valueInResults = ref(numberIn(caseData.result?.vehicle?.price_salvage_gross))
  // A copy, so that later changes to the record don't alter what is compared. Without a favourite
  // it is an empty object, and no bid that has an id matches it.
  const chosenAtFirst = { ...values.salvageData.bids?.find(({ id }) => salvage.isBidFavourite(id)) }
  watch(
    () => held.salvageData.bids_selected,
    () => (valueInResults.value = undefined),
  )
  // With a bid of 5000 chosen at first and 4500 in the results this gives 4500 for that bid. It
  // gives undefined when the results say 5000 too, for other bids, when the amount of the bid has
  // changed, and once another choice has cleared the value.
  const valueBeside = ({ id, amount }: BidRecord): number | undefined =>
    id === chosenAtFirst.id && amount === chosenAtFirst.amount && valueInResults.value !== amount
      ? valueInResults.value
      : undefined

  const markets = computed(() => salvage.getMarkets()?.getMarkets() ?? [])
  /** Those that there is something to tell about. */
  const askedMarkets = computed(() =>
    markets.value.filter((market) => !market.hasState('INITIAL') || market.hasAnyDocument()),
  )
  // Set once from the record that the page was opened with. Markets that change in a later reading
  // don't move the user to another slide.
  const slideIndex = ref<number>(askedMarkets.value.length > 0 ? slideIndexes.bids : slideIndexes.request)
  // The user comes back from the photo editor.
  if (mediaMarks.fileToEdit) slideIndex.value = slideIndexes.photos

  async function readSalvage(): Promise<void> {
    const fresh = accepted(await salvageService.getSalvage(caseId))
    // A refused answer leaves the record as it is. The filter is looked at after the answer has
    // come, so a search begun meanwhile keeps its list.
    if (fresh) held.take(fresh, !bids.searchFilter.value)
    // During a search the bids come from here, even when the record itself was refused.
    if (bids.searchFilter.value) await bids.readBids()
  }

  async function readInsurers(): Promise<void> {
    const { resultCode, settingsDataMap } = await settingsService.comboList('salvage_cv_insurance')
    if (resultCode === 'OK') cv_insurance_companies.value = settingsDataMap.salvage_cv_insurance ?? []
  }

  /** Never rejects: what can't be read stays as it was. */
  async function init(): Promise<void> {
    const readings = [readSalvage(), readInsurers(), regionalBuyers.populateAttachmentTemplates()]
    // Each reading has its own catch. With a single one around `Promise.all`, the first failure
    // would settle `init` while the others were still running.
    await Promise.all(readings.map((reading) => reading.catch(inBackground)))
  }

  async function selectMarket(market: SalvageMarket, isSelected: boolean): Promise<void> {
    await saves.selectMarket(market, isSelected)
    // Comes after the save, so a failed save skips it and reaches the caller. It is not awaited:
    // the selection is done without the templates.
    if (isSelected && market.getId() === 'regional') regionalBuyers.populateAttachmentTemplates().catch(inBackground)
  }

  // Resolves even when the reading fails, so it can be awaited without a catch.
  function showBids(): Promise<void> {
    slideIndex.value = slideIndexes.bids
    bids.searchTerms.value = []
    return readSalvage().catch(inBackground)
  }

  // The photos are only waited for; the answer is that of the fields, asked last so that it is
  // still fresh.
  async function areEntriesSaved(): Promise<boolean> {
    await photos.settled()
    return steps.areEntriesSaved()
  }
  // Until the listing is read the count is undefined, so that an unread list does not pass for
  // zero photos.
  function known() {
    const { listing, files } = photos
    return knownOffer(caseData, held.salvageData, listing.value === 'read' ? files.salvage.length : undefined)
  }
  const onSent = (): void => void (slideIndex.value = slideIndexes.bids)

  // The markets have new states then, too.
  events.on('socket:salvageBidsTransferred', () => void bids.readBids().then(readSalvage).catch(inBackground))
  events.on('socket:salvageRequestTransferred', ({ data }) => {
    if (data?.id === caseId) void init()
  })
  // Whatever was sent while the socket was down may have been missed, so a connection reads
  // everything again.
  events.on('socket:connect', () => void init())

  // Later names win: the `selectMarket` at the end replaces the one spread from `saves`, and must
  // stay below it, or the templates would not be read.
  return {
    ...held,
    ...saves,
    ...bids,
    ...regionalBuyers,
    ...createRegionalBids(services, held, { ...steps, currency, locale: caseData.locale, askUntilSaved, showBids }),
    ...validity,
    ...withdrawing,
    ...useSending(services, held, { ...validity, areEntriesSaved, currency, init, known, onSent }),
    photos,
    markets,
    askedMarkets,
    marketCarValue: computed(() => salvage.getMarkets()?.getMarket('carvalue')),
    countries,
    cv_insurance_companies,
    textBlocks: useDamageTextBlocks(services, caseId),
    workflowDisabled: {
      marketSelection: disabledByWorkflowService.endPointIsDisabled('CASE_SALVAGE_MARKET_SELECTION', 'case'),
    },
    currency,
    slideIndex,
    /** Settles when the first readings have ended. */
    started: Promise.all([init(), photos.listPhotos()]),
    init,
    selectMarket,
    showBids,
    valueBeside,
  }
}

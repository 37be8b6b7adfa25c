/*
 * Runs a dialog of two steps on one reactive object. The first ok() saves zip and radius and
 * fetches the offers, the next saves the chosen amount and hands it to the opener with the link
 * that the search has kept. A failed step leaves the dialog open with an error, and ok() then
 * repeats that step.
 */
import { reactive } from 'vue'
import { accepted } from '../../distribution/accepted.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { granted, reasonOf } from '../answers.ts'
import type { ResultsServices } from '../services.ts'

export interface RentalChoice {
  chosen: number
  link: string | undefined
}

export const radii = [5, 10, 20, 30, 50]
/**
 * Each is also the end of a member in the answer: "max" reads offer_max.
 */
const kinds = ['min', 'average', 'max'] as const
type Kind = (typeof kinds)[number]

/** A message key, or the server's own words. */
function errorOf(failure: unknown): string {
  const { additional_code, message } = reasonOf(failure)
  if (additional_code === 'rental.prices.validation.error') return additional_code
  // Has to come before the last line, which would show this message as it stands because of its
  // spaces.
  if (message === 'validation-error: radius missing') return 'rental.prices.request.invalid.radius'
  if (failure instanceof FailedRequest && failure.status === 0) return 'errors.noConnection.Text'
  return message?.includes(' ') ? message : 'errors.request.Text'
}

/** First asks where a car is wanted, then which of the offers counts. */
export function rentalCarModalController(
  { caseResultsService, events, i18nService, navigation, state }: ResultsServices,
  zip: string | null | undefined,
  close: (choice?: RentalChoice) => void,
) {
  const caseId = navigation.caseId!
  let link: string | undefined
  const labelOf = (amount: number): string => i18nService.qvLocaleCurrency(amount, '')

  async function search(): Promise<void> {
    // Saved first, since the request for the offers names only the case.
    await granted(caseResultsService.patchRentalPriceOffers(caseId, dialog.zip.trim(), dialog.radius))
    const offers = accepted(await caseResultsService.getRentalPriceOffers(caseId)).data!
    link = offers.link
    dialog.offers = kinds.map((kind) => ({
      kind,
      amount: offers[`offer_${kind}`],
      label: labelOf(offers[`offer_${kind}`]),
    }))
    // Set last: from here on ok() calls choose(), which needs the offers.
    Object.assign(dialog, { chosen: 'average', showRentalCosts: true })
  }

  async function choose(): Promise<void> {
    const chosen = dialog.offers.find(({ kind }) => kind === dialog.chosen)!.amount
    await granted(caseResultsService.patchRentalPriceCost(caseId, chosen))
    // The opener's close, not the dialog's own, which would also broadcast a cancel.
    close({ chosen, link })
  }

  const dialog = reactive({
    zip: zip ?? '',
    radius: 10,
    showRentalCosts: false,
    offers: [] as { kind: Kind; amount: number; label: string }[],
    /** Not the amount: two offers can have the same. */
    chosen: 'average' as Kind,
    error: '',
    setRadius: (radius: number): void => void (dialog.radius = radius),

    async ok(): Promise<void> {
      // A second click during a request would otherwise send the step twice.
      if (state.loading) return
      state.loading = true
      dialog.error = ''
      try {
        await (dialog.showRentalCosts ? choose() : search())
      } catch (failure) {
        if (!(failure instanceof FailedRequest)) console.error(failure)
        dialog.error = errorOf(failure)
      } finally {
        state.loading = false
      }
    },

    close(data?: unknown): void {
      events.broadcast('car-rental-dialog:cancel', data)
      close()
    },
  })
  return dialog
}

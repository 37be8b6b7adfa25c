import { ref } from 'vue'
import { accepted } from '../../distribution/accepted.ts'
import { granted, reasonOf } from '../answers.ts'
import type { ResultsServices } from '../services.ts'
import { copyMembers, isFilled, type Asking, type Results } from '../tab/results.ts'

const downtimeFields = ['costs_contingency', 'downtime_group', 'downtime_group_excluding_age', 'costs_downtime']
const invalid = 'rental.prices.validation.error'
const toldByServer = new Set(['rental.prices.request.authorization.exception', 'rental.prices.request.exception'])

/** What the owner loses while the vehicle can't be used: the rent for another one, or its use. `isEntered` tells of a field of the vehicle. */
export function rentalAndDowntime(
  services: ResultsServices,
  caseId: string,
  { vehicle }: Results,
  ask: Asking,
  isEntered: (name: string) => boolean,
) {
  const { caseResultsService, caseService, documentViewer, messageService, state, userService } = services
  const rentalCarDocumentLink = ref<string>()

  async function loadDocumentLink(): Promise<void> {
    const meta = await caseResultsService.getRentalCarDocumentMeta(caseId)
    rentalCarDocumentLink.value ??= meta?.link
  }
  loadDocumentLink().catch(console.warn)

  async function loadGroup(): Promise<void> {
    copyMembers(vehicle, accepted(await caseResultsService.getRentalCarGroup(caseId)).data, ['rental_car_group'])
  }

  /** The offers have brought the catalogue's. Who takes none of them keeps what he had entered. */
  async function keepGroup(typed: unknown): Promise<void> {
    if (!isFilled(typed) || vehicle.rental_car_group === typed) return
    const path = 'result/vehicle/rental_car_group'
    const answer = await ask(() => granted(caseService.patch(caseId, [{ op: 'replace', path, value: typed }])))
    if (answer) vehicle.rental_car_group = typed
  }

  const amountsPerDay = ['costs_downtime', 'costs_contingency']

  /** Somebody may have entered amounts of his own, such as agreed ones. */
  async function mayReplaceAmounts(): Promise<boolean> {
    if (!amountsPerDay.some((name) => isFilled(vehicle[name]) && isEntered(name))) return true
    const answer = await messageService.confirm('results.downtime.replace.Title', 'results.downtime.replace.Text')
    state.loading = answer === 'USER_OK'
    return state.loading
  }

  return {
    rentalCarDocumentLink,
    rentAvailable: (code: string): boolean =>
      userService.getUserServices().RENTAL?.includes(code.toUpperCase()) ?? false,

    async rentalCarClick(): Promise<void> {
      const typedGroup = isEntered('rental_car_group') ? vehicle.rental_car_group : undefined
      let loading: Promise<void> | undefined
      const answer = await ask(async () => {
        // Without a group there are no offers either, and the dialog says why.
        loading = loadGroup().catch(console.warn)
        return accepted(await caseResultsService.getZip(caseId))
      })
      const choice = answer && (await messageService.rentalCar(answer.data?.rental_car_zip))
      if (!choice) {
        await loading
        return keepGroup(typedGroup)
      }
      vehicle.costs_rental_car = choice.chosen
      rentalCarDocumentLink.value = choice.link
    },

    /** The viewer adds the token, and only for the chosen server. */
    openRentalCarDocumentLink(): void {
      const link = rentalCarDocumentLink.value
      if (link) documentViewer.openFileByUrl(`${link}${link.includes('?') ? '&' : '?'}download=false`)
    },

    downtimeClick: () =>
      ask(async () => {
        if (!(await mayReplaceAmounts())) return
        try {
          copyMembers(vehicle, accepted(await caseResultsService.getDowntimeCost(caseId)).data, downtimeFields)
        } catch (failure) {
          const { additional_code: code = '', message = '' } = reasonOf(failure)
          if (code !== invalid && !toldByServer.has(code)) throw failure
          void messageService.error(`${code}.title`, code === invalid ? invalid : message)
        }
      }),
  }
}

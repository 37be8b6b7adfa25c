/*
 * Holds the state of the types dialog and turns the ticks into one answer. The dialog toggles
 * `selected` on the offered types, from which the codes and the label are derived anew at each
 * reading. OK and cancel both broadcast a notice first and then close the dialog, so listeners
 * hear of the answer before the caller goes on.
 */
import { reactive } from 'vue'
import type { ParticipantType, ParticipantTypes } from '../../case/participantsService.ts'
import { LuvanAccordion } from '../../components/luvanAccordion.ts'
import type { AppEvents, NoticeWith } from '../../shell/events.ts'

export interface TypesDialogParameters {
  /** Without an id a party is to be added. */
  returnData: { participantId?: string }
  participantsTypes: Partial<ParticipantTypes>
  title: string
  /**
   * Replaces the default notices for a caller that wants names of its own.
   */
  events?: { ok?: NoticeWith<ChosenTypes>; cancel?: NoticeWith<object> }
}

export interface ChosenTypes {
  participantTypesSelection: string[]
  typeLabel: string
  participantId?: string
}

/** In the order in which they are shown and named. */
export const sections = ['general', 'custom', 'additional'] as const
/**
 * For example, 'general' gives 'generalTypesIsOpen'.
 */
export const groupOf = (section: (typeof sections)[number]): string => `${section}TypesIsOpen`

/** Behind the dialog in which the user ticks what a party is. */
export class ParticipantsModalController {
  readonly participantsTypes: Partial<ParticipantTypes>
  readonly accordion = new LuvanAccordion()
  readonly #parameters: TypesDialogParameters
  readonly #events: Pick<AppEvents, 'broadcast'>
  readonly #close: (chosen?: ChosenTypes) => void

  constructor(
    parameters: TypesDialogParameters,
    events: Pick<AppEvents, 'broadcast'>,
    close: (chosen?: ChosenTypes) => void,
  ) {
    // The proxy wraps the caller's own object, so ticks are written through to the parameters.
    this.participantsTypes = reactive(parameters.participantsTypes)
    this.#parameters = parameters
    this.#events = events
    this.#close = close
    this.accordion.openGroup(groupOf('general'))
    // Shows ticks in the additional section from the start, where a closed group would hide them.
    if (this.selectedIn('additional').length > 0) this.accordion.openGroup(groupOf('additional'), false)
  }

  selectedIn(section: keyof ParticipantTypes): ParticipantType[] {
    return (this.participantsTypes[section] ?? []).filter(({ selected }) => selected)
  }

  /** The codes, in the server's order of sections. */
  get selection(): string[] {
    // Follows the key order of the answer, whereas `typeLabel` follows `sections`. If the server
    // sends custom before general, the codes begin with custom and the label with general.
    const entries = Object.values(this.participantsTypes).flat()
    return entries.filter(({ selected }) => selected).map(({ code }) => code)
  }

  get typeLabel(): string {
    return sections.flatMap((section) => this.selectedIn(section).map(({ label }) => label)).join(', ')
  }

  okButton(): void {
    const { events, returnData } = this.#parameters
    const chosen = { participantTypesSelection: this.selection, typeLabel: this.typeLabel, ...returnData }
    this.#events.broadcast(events?.ok ?? 'participants-types-dialog:ok', chosen)
    this.#close(chosen)
  }

  /**
   * Closes without a value, by which the caller recognises that nothing was chosen.
   */
  cancelButton(): void {
    this.#events.broadcast(this.#parameters.events?.cancel ?? 'participants-types-dialog:cancel', {})
    this.#close()
  }
}

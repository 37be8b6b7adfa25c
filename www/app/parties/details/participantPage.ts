import { inject, shallowReactive, type InjectionKey } from 'vue'
import type { Participant } from '../../entities/participant.ts'
import type { PageValues } from '../../pageValues.ts'
import type { Services } from '../../services.ts'
import { createTurns } from '../../shell/turns.ts'
import { participantEntity, timeSystemLabels } from '../participantEntity.ts'

export type ParticipantPageValues = Pick<PageValues, 'participant' | 'comboBoxes' | 'countries' | 'wageLevels'>

/** What the slides of a party's page share. */
export interface ParticipantPage {
  readonly services: Services
  readonly caseId: string
  readonly participantId: string
  /** Reactive, with its contact persons and body shops. Another one takes its place when the party is read again. */
  participant: Participant
  readonly comboBoxes: PageValues['comboBoxes']
  readonly countries: PageValues['countries']
  readonly availableWageLevels: PageValues['wageLevels']
  readonly timeSystemLabel: ReturnType<typeof timeSystemLabels>
  /** Set to false while a moving finger means something else than the next slide. */
  canSwipe: boolean
  /** Nothing is saved any more. */
  isDeleted: boolean
  /** Requests that change the party run one after the other. */
  inTurn<Result>(work: () => Promise<Result>): Promise<Result>
}

const inTurn = createTurns()

export function createParticipantPage(
  services: Services,
  caseId: string,
  { participant, comboBoxes, countries, wageLevels }: ParticipantPageValues,
): ParticipantPage {
  return shallowReactive<ParticipantPage>({
    services,
    caseId,
    participantId: participant.id!,
    participant: participantEntity(participant),
    comboBoxes,
    countries,
    availableWageLevels: wageLevels,
    timeSystemLabel: timeSystemLabels(services),
    canSwipe: true,
    isDeleted: false,
    inTurn: (work) => inTurn(participant.id!, work),
  })
}

export const participantPageKey: InjectionKey<ParticipantPage> = Symbol('page of a party')

export const useParticipantPage = (): ParticipantPage => inject(participantPageKey)!

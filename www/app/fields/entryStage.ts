/** How a field stands: what can follow on what in the life of an entry, of which `useEdit.ts` tells. */

/** What the field shows. */
type Shown =
  /** Nothing that the user has seen yet: the page is being built. */
  | 'unseen'
  /** The stored value, or an entry that he has left. */
  | 'settled'
  /** What he has typed since the field was last left. */
  | 'typed'
  /** A text that can't be the field's value. */
  | 'unreadable'
  /** An entry of an earlier visit, which waits for his answer. */
  | 'offered'
  /** The same, but it is sent by itself as soon as that can't go over anybody's work. */
  | 'returning'
  | 'gone'

/** How the newest save fares. What was held back has not been sent: the page was locked or outdated. */
type Save = 'idle' | 'waits' | 'sent' | 'saved' | 'refused' | 'heldBack'

export interface Stage {
  shows: Shown
  save: Save
  /** The record of the page has got another value since. It takes that of the field again before the save. */
  isOverwritten: boolean
}

export const firstStage: Stage = { shows: 'unseen', save: 'idle', isOverwritten: false }

const isRunning = ({ save }: Stage): boolean => save === 'waits' || save === 'sent'
/** How a save has ended is of no interest once the field holds another value. */
const withoutEnd = (stage: Stage): Save => (isRunning(stage) ? stage.save : 'idle')

const steps = {
  /** The page is there. */
  mounted: ({ shows }) => ({ shows: shows === 'unseen' ? 'settled' : shows }),
  typed: () => ({ shows: 'typed', isOverwritten: false }),
  /** Typed, but no value of the field. */
  misread: ({ save }) => ({ shows: 'unreadable', save: save === 'saved' ? 'idle' : save }),
  left: ({ shows }) => ({ shows: shows === 'typed' ? 'settled' : shows }),
  /** The server has got the entry by now. */
  arrived: () => ({ shows: 'settled' }),
  /** The field shows another value, which nobody has typed here. */
  replaced: (stage) => ({
    shows: stage.shows === 'unseen' ? 'unseen' : 'settled',
    save: withoutEnd(stage),
    isOverwritten: false,
  }),
  /** The record does, but the field keeps what was typed. */
  overwritten: () => ({ isOverwritten: true }),
  restored: () => ({ isOverwritten: false }),

  /** The device holds an entry that the server lacks. */
  found: ({ shows }) => ({ shows: shows === 'returning' ? shows : 'offered' }),
  mayReturn: ({ shows }) => ({ shows: shows === 'offered' ? 'returning' : shows }),
  mustAsk: ({ shows }) => ({ shows: shows === 'returning' ? 'offered' : shows }),

  queued: () => ({ save: 'waits' }),
  sent: () => ({ save: 'sent' }),
  saved: () => ({ save: 'saved' }),
  refused: () => ({ save: 'refused' }),
  heldBack: () => ({ save: 'heldBack' }),
  /** There was nothing to send. */
  idle: () => ({ save: 'idle' }),
  forgotten: (stage) => ({ save: withoutEnd(stage) }),

  gone: () => ({ shows: 'gone' }),
} satisfies Record<string, (stage: Stage) => Partial<Stage>>

export type StageEvent = keyof typeof steps

export function nextStage(stage: Stage, event: StageEvent): Stage {
  const next: Stage = { ...stage, ...steps[event](stage) }
  return stage.shows === 'gone' ? { ...next, shows: 'gone' } : next
}

/** An entry of an earlier visit stands in the field, but neither in the page's record nor on the server. */
export const isOffered = ({ shows }: Stage): boolean => shows === 'offered' || shows === 'returning'

export const isRefused = ({ save }: Stage): boolean => save === 'refused' || save === 'heldBack'

/** What the field holds has not been sent, so nothing else may take its place. */
export const isUnsent = ({ shows, save }: Stage): boolean =>
  shows === 'typed' || save === 'waits' || save === 'heldBack'

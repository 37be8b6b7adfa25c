import { hasInjectionContext, inject, nextTick, onScopeDispose, type InjectionKey } from 'vue'
import { endOfTyping, isTyping } from '../dialogs/endOfTyping.ts'

/**
 * The turn of a save among those of other fields. A `choice` goes after the entries made before it. Those made since hold for it, and wait
 * for its answer. What goes `last` lets them pass.
 */
export type Turn = 'choice' | 'last'

/** A field, or whatever else on a page saves itself. */
interface Part {
  /** Hands in a last save while the page still holds its case. */
  finish?(): void
  /** Whether it holds an entry that it will not save. */
  isInvalid?(): boolean
  /** Whether the server has refused its last save. Then only this part holds what was typed. */
  isRefused?(): boolean
  saveAgain?(): Promise<unknown> | undefined
  /** Counts the entries of all parts, so that this is higher for a later one. */
  entryNumber?(): number
}

/** All edits of a page and of its dialogs. */
export interface PageEdits {
  /** Belongs to the page until the caller's scope ends. */
  join(part: Part): void
  /** What a save has to wait for. */
  ahead(turn?: Turn): Promise<unknown>[]
  /** To be called with each save that begins. */
  follow(save: Promise<unknown>, turn?: Turn): void
  /** The field of this save has gone; what is entered elsewhere holds for another choice. */
  letPass(save?: Promise<unknown>): void

  /**
   * Ends the edit under the cursor and waits until all edits have reached the server or were refused. To be awaited before the case is
   * given free.
   */
  finish(): Promise<void>
  /** Resolves when all that is on its way now has an answer. */
  sent(): Promise<unknown>
  /** Tries once more what the server has refused. Gives whether it has everything now; the caller tells the user if not. */
  saveRefusedAgain(): Promise<boolean>
  hasInvalid(): boolean

  /** For what can wait. */
  endOfTyping(): Promise<void>
  /** Tells the user of a failure when he has ended typing. */
  tellAfterTyping(tell: () => void): void
  known: KnownToUser
  /** The page goes; what it still sends is waited for by the next one, which may count what was entered. */
  end(): void
}

/** What the user knows of the connection, on whatever page he is. */
interface KnownToUser {
  /** Nothing was saved since he was told that the line is dead, or will be as soon as he has ended typing. */
  isBreakTold: boolean
  /** Counts what the server has taken. */
  taken: number
}

/** Where pages follow one another: on the screen, or out of sight. */
interface Place {
  open: PageEdits
}

function createPageEdits(place: Place, known: KnownToUser = { isBreakTold: false, taken: 0 }): PageEdits {
  const parts = new Set<Part>()
  const running = new Set<Promise<unknown>>()
  const untold = new Set<() => void>()
  let latestChoice: Promise<unknown> | undefined

  const edits: PageEdits = {
    known,
    join(part) {
      parts.add(part)
      onScopeDispose(() => parts.delete(part))
    },

    ahead: (turn) => (turn ? [...running] : latestChoice ? [latestChoice] : []),
    follow(save, turn) {
      running.add(save)
      if (turn === 'choice') latestChoice = save
      void save.then(() => {
        running.delete(save)
        edits.letPass(save)
      })
    },
    letPass(save) {
      if (latestChoice === save) latestChoice = undefined
    },

    async finish() {
      if (place === screen && document.activeElement instanceof HTMLElement) document.activeElement.blur()
      for (const tell of untold) tell()
      for (const part of parts) part.finish?.()
      while (running.size > 0) await Promise.allSettled(running)
    },
    sent: () => Promise.all(running),
    async saveRefusedAgain() {
      const refused = (): Part[] => [...parts].filter((part) => part.isRefused?.())
      // Of an amount with tax and the same without it the last one counts.
      const numberOf = (part: Part): number => part.entryNumber?.() ?? 0
      const inOrder = refused().toSorted((a, b) => numberOf(a) - numberOf(b))
      await Promise.all(inOrder.map((part) => part.saveAgain?.()))
      return refused().length === 0
    },
    hasInvalid: () => [...parts].some((part) => part.isInvalid?.()),

    endOfTyping: async () => (place === screen ? endOfTyping() : undefined),
    tellAfterTyping(tell) {
      if (!isTyping()) return tell()
      const tellOnce = (): unknown => untold.delete(tellOnce) && tell()
      untold.add(tellOnce)
      void endOfTyping().then(tellOnce)
    },

    end() {
      if (place.open === edits) place.open = createPageEdits(place, known)
      // Its fields hand in their last edits first.
      void nextTick(() => {
        for (const save of running) place.open.follow(save)
      })
    },
  }
  return edits
}

/** Pages without a case share their edits. */
export function createPlace(): Place {
  const place = {} as Place
  place.open = createPageEdits(place)
  return place
}
const screen = createPlace()
/** For a page that is opened out of sight. */
export const ownPlaceKey: InjectionKey<Place> = Symbol('own place of edits')
const placeHere = (): Place => (hasInjectionContext() ? inject(ownPlaceKey, screen) : screen)

/** The edits of the page that is open. A part of it asks while it is set up, since its last save may come when the next page is there. */
export const openEdits = (): PageEdits => placeHere().open

/** To be called while a page is set up, and ended when it goes. */
export function startEdits(): PageEdits {
  const place = placeHere()
  return (place.open = createPageEdits(place, place.open.known))
}

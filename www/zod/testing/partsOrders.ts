/*
 * Reads the page through selectors and supplies sample parts. The lookups search the document at
 * each call, so they see what was drawn last, and the sample is a new object each time, free to be
 * altered.
 */
import type { SpoParts } from '../calcResult/dialog/sparePartOptimizationDialog/records.ts'

export const element = <Found extends HTMLElement = HTMLButtonElement>(selector: string): Found | null =>
  document.querySelector<Found>(selector)

/**
 * Undefined means that no element matches; an empty element gives an empty text.
 */
export const textAt = (selector: string): string | undefined => element(selector)?.textContent.trim()

/**
 * In document order; an element without an id gives an empty text.
 */
export const idsAt = (selector: string): string[] => [...document.querySelectorAll(selector)].map(({ id }) => id)

/** Three doors, of which the server proposes the cheap alternative, and a clip without any. */
export const alternatives = (): SpoParts => ({
  parts: [
    {
      oePart: 'OE-1',
      dvn: 5010,
      description: 'Door',
      price: 100,
      amount: 3,
      amParts: [
        { partID: 'cheap', amNumber: 'A-1', unitPrice: 80, selected: true, distributor: '<i>Dealer</i>' },
        {
          partID: 'dear',
          amNumber: 'A-2',
          unitPrice: 110,
          suppressed: 'PRICE_TRESHOLD_MAX',
          partPicture: 'javascript:1',
        },
      ],
    },
    { oePart: 'OE-2', description: 'Clip', price: 5, amount: 1 },
  ],
})

/** A field in this part of the screen that holds something it will not save. */
export const invalidFieldIn = (part: Element | null | undefined): HTMLElement | undefined =>
  part?.querySelector<HTMLElement>('[aria-invalid="true"]:not([readonly])') ?? undefined

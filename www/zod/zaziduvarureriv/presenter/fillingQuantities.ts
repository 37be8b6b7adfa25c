/** A reserved tab that nothing selects. The quantities have a dialog of their own. */
export const fillingQuantities = {
  element: null as HTMLElement | null,
  initialize(element: HTMLElement): void {
    fillingQuantities.element = element
    element.replaceChildren()
  },
  resize: (): void => {},
  saveModifications: (): boolean => true,
  undoModifications: (): void => {},
  hasModifications: (): boolean => false,
  hasInputErrors: (): boolean => false,
  isDeletePossible: (): boolean => false,
  isUndoPossible: (): boolean => false,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.fillingQuantities': typeof fillingQuantities
  }
}

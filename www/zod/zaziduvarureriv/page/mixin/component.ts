/** The page's side of the embedded component. Without the component, or without the operation, a forwarder does nothing. */
import { selectionPage as page, type EmbeddedComponent } from './types.ts'

export const component = (): EmbeddedComponent | null => page().getZirOvOduv?.() ?? null

const find = (id: string) => document.getElementById(id) as EmbeddedComponent | null

/** The object element, then the one embedded in it; those that exist. */
export const componentElements = (): EmbeddedComponent[] =>
  [find('ZirOvOduv'), find('ZirOvOduvEmbed')].filter((element) => element !== null)

export function getZirOvOduv(): EmbeddedComponent | null {
  const embedded = find('ZirOvOduvEmbed')
  return (page().divZirOvOduv ??= typeof embedded?.updateVehicle === 'function' ? embedded : find('ZirOvOduv'))
}

/** Milliseconds for which a second click counts as part of the first. */
const doubleClick = 100

export function addIFLPosition(): void {
  const button = document.getElementById('btnIFLShortCut')
  button?.toggleAttribute('disabled', true)
  setTimeout(() => button?.toggleAttribute('disabled', false), doubleClick)
  componentElements()
    .find((element) => element.addIFLPosition)
    ?.addIFLPosition?.()
}

export const forwarders = {
  returnCalculatorValue: (value: string): void => component()?.fillTextInputValue?.(value),
  sendKeyToFlex: (_key: string, value: string): void => component()?.fillTextInputValue?.(value),
  highlightDvn: (dvn: number | string): void => component()?.highlightDvn?.(dvn),
  openVisualEditor: (dvn: number | string): void => component()?.openVisualEditor?.(dvn),
  updateBulgeTime(values: object): void {
    const embedded = component()
    if (typeof embedded?.updateVehicle === 'function') embedded.updateBulgeTime?.(JSON.stringify(values))
  },
}

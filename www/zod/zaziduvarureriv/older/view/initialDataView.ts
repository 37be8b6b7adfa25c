/** What the start controller has shown. The drawing and the positions are the component's. */
import { keyboardOf, wrappervirtualkeyboardExtension } from '../../../global/virtualKeyboard.ts'
import type { GroupKey } from '../../model/records.ts'
import { component } from '../../page/mixin/component.ts'
import { raise } from '../model/panelEvents.ts'

interface KeyPadData {
  /** Characters; negative for no limit. */
  maximum: number
  oValue: string
}

const keyPadInput = () => document.querySelector<HTMLInputElement>('#inputResultFlexKeyPad')

export const initialDataView = {
  /** Fitted to its panel. */
  showZoneGraphic: (drawing: string): void => component()?.showZoneGraphic?.(drawing),

  removeHailDamageDeleteIcon(group: GroupKey | null): void {
    for (const icon of document.querySelectorAll<HTMLElement>('.hailDamageDeleteIcon'))
      if (icon.dataset.group === String(group)) icon.remove()
  },

  hasKeyPad: (): boolean => keyPadInput() !== null,

  /** At the field that was clicked. What the user accepts comes as "setKeyPadValue". */
  showKeyPad({ maximum, oValue }: KeyPadData, click: Event): void {
    const input = keyPadInput()!
    keyboardOf(input)?.destroy()
    input.value = oValue
    if (maximum < 0) input.removeAttribute('maxlength')
    else input.maxLength = maximum
    wrappervirtualkeyboardExtension(input, {
      isoLanguage: zavInstance.langID,
      position: click.target as Element,
      fromFlex: true,
      'on-keyboard-accepted': () => raise('setKeyPadValue', input.value),
    }).onIconClickVirtualKeyboard()
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.view.initialDataView': typeof initialDataView
  }
}

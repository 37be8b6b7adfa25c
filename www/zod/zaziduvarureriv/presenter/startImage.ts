import { setMarkup, trustedMarkup } from '../../global/markup.ts'
import { findMessage } from '../../global/zavInstance.ts'
import { svgData } from '../model/svgData.ts'

const size = 'calc(100% - 12px)'

/** Fills the place of the group's drawing until a group is chosen. */
export const startImage = {
  element: null as HTMLElement | null,

  initialize(element: HTMLElement): void {
    startImage.element = element
    startImage.showStartImage()
  },

  showStartImage: (): void => startImage.setImage(svgData.start!.welcome!),

  /** `img` is one of the program's own pictures. */
  setImage(img: string): void {
    const panel = startImage.element!
    setMarkup(panel, trustedMarkup(img))
    const picture = panel.querySelector('svg')
    if (picture) Object.assign(picture.style, { width: size, height: size })
    const hint = panel.querySelector('#usageHintText')
    if (hint) hint.textContent = findMessage('vehicleRepair.lbl.zidAdWelcome') ?? hint.textContent
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.startImage': typeof startImage
  }
}

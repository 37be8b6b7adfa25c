/*
 * Supplies defaults for a panel of image options: size, title, placeholder content, no set-up, and
 * a validation that passes. A panel spreads this object into its own and overrides what differs,
 * as `imgOptionsPartSel` does.
 */
import { markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import type { ImageOptionPanel } from '../model/imageData.ts'
import { imgToolbox } from './imgToolbox.ts'

/** What a panel of image options starts from. */
export const imgOptionPanelTemplate: ImageOptionPanel = {
  getWidth: () => 165,
  getHeight: () => 50,
  getTitle: () => message('imageeditor.toolbox.lblImgOptTitle'),
  getHtml: () => markup`Test implementation`,
  initElements() {},
  onElementChanged: () => imgToolbox.setOptionsModified(),
  validate: () => true,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgOptionPanelTemplate': ImageOptionPanel
  }
}

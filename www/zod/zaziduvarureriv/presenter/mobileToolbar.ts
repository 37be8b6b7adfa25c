import { message } from '../../global/zavInstance.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'

const buttons = [
  ['btnMobileBackNoSave', 'btnCross', 'backMobileNoSave', 'zozavarudu.lbl.toolbar.discard'],
  ['btnMobileBack', 'btnCheck', 'backMobile', 'zozavarudu.lbl.toolbar.done'],
] as const

/** The ways back to the app, in whichever toolbar is at the top. */
export const mobileToolbar = {
  addCloseButtons(parent: Element): void {
    for (const [id, icon, command, caption] of buttons) {
      const button = toolbarHelper.addComponentMethodButton(
        parent,
        { id, image: icon, label: 'common.btn.backward' },
        'zod.controller.mainEventController',
        command,
      )
      // Both lead back; what they do with the work has to be plain.
      toolbarHelper.showCaption(button, message(caption))
    }
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.mobileToolbar': typeof mobileToolbar
  }
}

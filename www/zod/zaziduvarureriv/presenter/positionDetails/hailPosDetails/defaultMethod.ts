/*
 * A click on the button makes the press method shown in the form the default: it goes into the
 * configuration data, then to the server with the data country, and a message confirms it. The
 * button has to be in the panel before it is bound.
 */
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { noMarkup, type Markup } from '../../../../global/markup.ts'
import { use } from '../../../../modules.ts'
import { REMOTE_HELPER } from '../../../controller/calculationController/controller.ts'
import { browserData } from '../../../model/browserData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'

/** The app has no place to keep the choice. */
export const createDefaultMethodButton = (): Markup =>
  browserData.mobileMode
    ? noMarkup
    : inputHelper.createButton('defaultMethod', null, { text: 'zozavarudu.btn.asDefaultMethod' })

async function saveDefaultMethod(method: number): Promise<void> {
  // Set before the request goes out, so readers of the configuration get the new method without
  // waiting for the answer.
  configurationData.defaultPressMethod = method
  const variant = vehicleDependentData.dataCountry
  await postAction(
    { componentName: REMOTE_HELPER, action: 'saveDefaultHailPressMethod', method, variant },
    { global: false },
  )
  // Reached only when the post resolves; a rejection goes to `reportFailure` instead.
  use('zod.util.dialogHelper').showMessage(
    'zozavarudu.lbl.asDefaultMethod.done',
    'zozavarudu.lbl.asDefaultMethod.title',
  )
}

/**
 * The method is asked for at each click, so a later choice in the form counts. Without a button,
 * as in mobile mode, nothing is bound.
 */
export function bindDefaultMethodButton(panel: Element, shownMethod: () => number): void {
  panel
    .querySelector('#defaultMethod')
    ?.addEventListener('click', () => void saveDefaultMethod(shownMethod()).catch(reportFailure))
}

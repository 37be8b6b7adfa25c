/** The user's settings of the part selection. They take effect when its page is loaded anew, which saving does. */
import type { Dialog } from '../global/dialog.ts'
import { markup, setMarkup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { chapterCol } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { loadInto } from '../global/dialogLoading.ts'
import { withModule } from '../modules.ts'
import type { ZidAdChapterData } from './settings/records.ts'
import { settingsTools } from './settings/settingsTools.ts'
import './zidAdSettings.css'

/**
 * Both the loading and the saving of the panel go to this component; only the final
 * `reloadAllData` goes to another.
 */
const componentName = 'vehicleRepair.settingsPage'

/**
 * From the name of a style, as the cookie or the browser data gives it, to the id of its option.
 * Names not listed count as desktop.
 */
const styleOptions: Record<string, string | undefined> = {
  new: 'optGroupsZodStyleNew',
  iOS: 'optGroupsZodStyleIOS',
  Android: 'optGroupsZodStyleAndroid',
}

const find = (selector: string) => document.querySelector<HTMLInputElement>(`#zidAdPanel ${selector}`)

const { checkSelection, readCookie } = settingsTools

/**
 * `iOS` selects `optGroupsZodStyleIOS`, and an unlisted name the desktop option. If the panel
 * doesn't contain that option, the new style is selected instead.
 */
function checkStyle(style: string): void {
  const option = styleOptions[style] ?? 'optGroupsZodStyleDesktop'
  checkSelection(find(`#${option}`) ? option : 'optGroupsZodStyleNew', true)
}

function presetStyle(): void {
  // Null means that there is no cookie. The browser data may have to be loaded first, and then the
  // option is checked a little later.
  const chosen = readCookie('zidAdStyle')
  // Without a choice the device has decided on the style.
  if (chosen === null) withModule('zod.model.browserData', ({ style }) => checkStyle(style))
  else checkStyle(chosen)
  // Saving must not switch a tablet to the mouse.
  const touch = readCookie('zidAdStyleTouch')
  // The cookie holds the text of a boolean, so it is compared with 'true'. Without one, a device
  // with at least one touch point counts as touch.
  checkSelection('chkStyleTouch', touch === null ? navigator.maxTouchPoints > 0 : touch === 'true')
}

/**
 * The rule runs once for the state just rendered and then on each click of the box. If the box is
 * missing, the rule still runs that once.
 */
function applyAndFollow(boxId: string, rule: () => void): void {
  rule()
  find(`#${boxId}`)?.addEventListener('click', rule)
}

function hideOptions({ isCustomerBrenna, isZelkora, isSolvenra }: ZidAdChapterData['settings']): void {
  // Without `zavInstance.data` the class is `hideForFlash`.
  const classes = ['subChapterTitle', 'hideInZidAd', zavInstance.data?.isHtml5 ? 'hideForHtml5' : 'hideForFlash']
  if (isCustomerBrenna || isZelkora || isSolvenra) classes.push('chkZodUseHtml5')
  // The joined classes make one selector, for example `:is(.subChapterTitle, .hideInZidAd,
  // .hideForHtml5)`. It also matches the heading that `renderZidAdPanel` writes.
  for (const option of document.querySelectorAll<HTMLElement>(`#zidAdPanel :is(.${classes.join(', .')})`))
    option.hidden = true
}

/**
 * Rendering has to come first, because hiding works on the elements that it creates.
 */
function show(reply: ZidAdChapterData): void {
  zidAdSettings.renderZidAdPanel(reply)
  hideOptions(reply.settings)
  const { isHasVirtualKeyboard, isHideVirtualKeyboardIcons } = zavInstance.data ?? {}
  if (!isHasVirtualKeyboard) return
  Object.assign(zavInstance, { isHideVirtualKeyboardIcons })
  zavInstance.prepareVirtualKeyboards()
}

async function saveAndReload(dialog: Dialog): Promise<void> {
  // Read before the request is sent, but written only when `doSave` calls back. A field that the
  // panel lacks gives undefined, and its cookie is then left as it was.
  const cookies = {
    zidAdStyle: find('[name="inputZodStyle"]:checked')?.value,
    zidAdStyleTouch: find('#chkStyleTouch')?.checked,
  }
  async function reload(): Promise<void> {
    for (const [name, value] of Object.entries(cookies)) {
      if (value !== undefined) settingsTools.createCookie(name, String(value))
    }
    dialog.close()
    // Awaited, so that the page isn't loaded again before the server has answered. If this fails,
    // there is no reload.
    await postAction({ componentName: 'vehicleRepair.graphicalPartSelectionPage', action: 'reloadAllData' })
    location.reload()
  }
  // Also the name of the extra field that is sent along with the value true.
  const action = 'saveGraphicalPartSelectionData'
  const button = dialog.frame.querySelector<HTMLElement>('#dlgBtnSave')
  await settingsTools.doSave(componentName, action, {
    button,
    chapterId: 'zidAdPanel',
    callback: reload,
    extraFields: { [action]: true },
  })
}

/** The page's work is saved first, or the reload would lose it. When that fails, nothing more happens. */
async function save(dialog: Dialog): Promise<void> {
  if (!(await zavInstance.isFormValid('settingsForm'))) return
  // `submit` can take a while, and the user may have closed the dialog by then; in that case
  // nothing is saved. The failure is caught here because `goOn` returns nothing that a caller
  // could wait for.
  const goOn = (): void => void (dialog.isOpen && saveAndReload(dialog).catch(reportFailure))
  // `submit` is optional on the page; without it the settings are saved directly.
  if (zavInstance.submit) await zavInstance.submit(goOn)
  else goOn()
}

export const zidAdSettings = {
  showZidAdSettingsDialog(parent?: HTMLElement | null, openCallback?: ((content: HTMLElement) => void) | null): void {
    // A second call while the dialog exists does nothing, and its `openCallback` isn't called
    // either.
    if (document.getElementById('zidAdSettingsDialog')) return
    // Starts out empty. `find`, `hideOptions` and `doSave` all depend on the id `zidAdPanel`, and
    // `renderZidAdPanel` fills the `chapterBody` in it.
    const form = markup`<form id="settingsForm" method="post"><div id="zidAdPanel"><div class="chapterBody"></div></div></form>`
    zavInstance.createDlg('zidAdSettingsDialog', form, () => ({
      title: `${message('vehicleRepair.lbl.settings')} - ${message('vehicleRepair.lbl.settingsZidAd')}`,
      appendTo: parent,
      buttons: {
        // The styles of the phones have no cross in the title bar.
        Cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
        Save: { id: 'dlgBtnSave', cssClass: 'btn32 btnSaveUpload', disabled: true, click: save },
      },
      // Submitting the form takes the same way through `save` as the button does. `openCallback`
      // doesn't wait for the chapter's data, so it can't count on the fields being there.
      open(content, dialog) {
        const rules = { fiWorkNumberSetting: { digits: true } }
        zavInstance.setValidateOptions(
          'settingsForm',
          rules,
          {},
          { submitHandler: () => void save(dialog).catch(reportFailure) },
        )
        loadInto(dialog, { componentName, action: 'getZidAdChapterData' }, show)
        openCallback?.(content)
      },
    }))
  },

  renderZidAdPanel({ chapters, settings }: ZidAdChapterData): void {
    // If the reply has no such chapter, the heading stands above an empty detail area.
    const column = chapters.find(({ id }) => id === 'user_zidAdPanel')?.body.chapterCol
    setMarkup(
      find('.chapterBody')!,
      markup`<h3 class="subChapterTitle">${message('vehicleRepair.lbl.settingsForUser')}</h3>
        <div id="zidAdUserDetail">${column && chapterCol(column)}</div>`,
    )
    // This and the steps below look for fields that exist only once the markup is set.
    zavInstance.setKeypressNumberOnly('#zidAdPanel [name="fiWorkNumberSetting"]')
    applyAndFollow('chkShowCalculators', settingsTools.checkShowCalculatorsSetting)
    if (settings.isSolvenra)
      applyAndFollow('chkCalculationOptimization', settingsTools.checkOptimizationCalculationSetting)
    if (settings.isZavInternal) presetStyle()
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.zidAdSettings': typeof zidAdSettings
  }
}

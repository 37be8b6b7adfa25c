/** The settings of the user and of the user's company. One request saves all tabs. */
import { defineActions } from '../../global/actions.ts'
import { chapters } from '../../global/chapters.ts'
import { markup } from '../../global/markup.ts'
import { markMenuBar } from '../../global/pageFrame.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { startTabs } from '../../global/tabs.ts'
import { mainTabs, showInArticle } from '../../global/templates.ts'
import { addValidationMethod, type FieldError } from '../../global/validation.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { renderChapter } from './page/chapters.ts'
import { applyEditRight, editRightControl, toggleEditRight } from './page/editRight.ts'
import { enteredSettings, keepSettings, noteSavedSettings } from './page/keptSettings.ts'
import { menuClick, trackChanges } from './page/leaving.ts'
import { renderZelkoraOffLinePanel } from './page/offlineClient.ts'
import { startEditors, takeEditorTexts } from './page/printTexts.ts'
import { checkMinMax, createValidatorMessages, createValidatorRules, limitFields } from './page/rules.ts'
import { componentName, data, isCustomerChapter, page, settings, type SettingsPage } from './page/state.ts'
import './settingsPage.css'
import { settingsTools } from './settingsTools.ts'

/**
 * The null chapter id makes this a save of the whole page. A failed request makes doSave reject,
 * and reportFailure takes that rejection; an invalid form only resolves to false and never gets
 * there.
 */
const saveAll = (): void =>
  void page().doSave(document.getElementById('saveButton'), null, null, null, componentName).catch(reportFailure)

defineActions({ 'settings.save': saveAll })

/** The first wrong field may stand in another tab. */
function showErrors(errorMap: Record<string, string>, errorList: FieldError[]): void {
  zavInstance.showValidationErrors(errorMap, errorList)
  const field = errorList[0]?.element
  if (!field) return
  // A validated field has to stand in a tab panel, and the tab's id is the panel's id plus Tab: a
  // field in panel x opens xTab. The click comes before the focus, since a field in a hidden panel
  // cannot take it.
  document.getElementById(`${field.closest('[role="tabpanel"]')!.id}Tab`)!.click()
  field.focus()
}

function ready(): void {
  const form = document.querySelector<HTMLFormElement>('#settingsForm')!
  addValidationMethod('checkMinMax', checkMinMax)
  zavInstance.setValidateOptions('settingsForm', createValidatorRules(), createValidatorMessages(), { showErrors })
  zavInstance.setKeypressNumberOnly(`${limitFields}, #inpFeeAE`)
  // Takes what the chapters have filled in as the starting point: a save lists these values as
  // untouched while they stay the same, and sends an empty text once one is cleared. Before the
  // chapters are rendered it would find none of their fields.
  settingsTools.noteStoredValues(form)
  trackChanges(form)
  const { isHasVirtualKeyboard, isHideVirtualKeyboardIcons } = settings()
  if (isHasVirtualKeyboard) {
    Object.assign(zavInstance, { isHideVirtualKeyboardIcons })
    zavInstance.prepareVirtualKeyboards()
  }
  keepSettings(form)
  startTabs(document.getElementById('tabs')!, 0, undefined, startEditors)
}

function render(): void {
  const { title, tabs, activeCountry } = data()
  page().activeCountry = activeCountry
  const withControls = tabs.map((tab) => ({
    ...tab,
    chapters: tab.chapters.map((one) => ({ ...one, buttons: isCustomerChapter(one.id) && editRightControl(one.id) })),
  }))
  showInArticle(
    markup`<form id="settingsForm" method="post" class="webFields">${mainTabs({ title, tabs: withControls })}</form>`,
  )
  markMenuBar()
  const all = tabs.flatMap((tab) => tab.chapters)
  all.forEach(renderChapter)
  renderZelkoraOffLinePanel()
  for (const { id } of all) if (isCustomerChapter(id)) applyEditRight(id)
  // Comes last, because it looks up the form and records the values of its fields, which needs the
  // markup and the chapters in place.
  ready()
}

const doSave: SettingsPage['doSave'] = async (button, chapterId, callback, parameters, component) => {
  await takeEditorTexts()
  const { formChanged } = page()
  let sent: ReturnType<typeof enteredSettings> = {}
  // Before the request, so that what is typed while it is under way still counts as a change.
  page().formChanged = false
  let isSaved = false
  try {
    isSaved = await settingsTools.doSave(component, 'saveSettingData', {
      button,
      chapterId,
      // Runs once the form is valid and before the request goes out, so sent holds the values of
      // that moment and not what is typed during the request.
      sending: () => void (sent = enteredSettings(document.querySelector<HTMLFormElement>('#settingsForm')!)),
      callback(given) {
        // A chapter's save sends that chapter alone, while sent was read from the whole form;
        // noting it then would count unsent fields as saved.
        if (!chapterId) noteSavedSettings(sent)
        return callback?.(given)
      },
      parameters,
      extraFields: { isCommunicationClientActive: data().isCommunicationClientActive },
    })
  } finally {
    // Reached for an invalid form and for a rejection alike. If there were changes before the
    // save, false turns back into true; a true set by typing during the request stays either way.
    if (!isSaved) page().formChanged ||= formChanged
  }
  return isSaved
}

function toggleChapter(button: Element, component?: string | null): void {
  chapters.toggleChapter(button, component)
  button.closest('.chapterHeader')?.nextElementSibling?.classList.toggle('chapterHidden')
}

export const SettingsPageClass = ZavClass.extend({
  formChanged: false,
  render,
  ready,
  doSave,
  menuClick,
  toggleChapter,
  toggleEditRight,
  checkSelection: settingsTools.checkSelection,
})

export const pageClass = SettingsPageClass

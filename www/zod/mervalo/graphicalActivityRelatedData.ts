/** The cost-rate page inside the web's part selection, which decides when it is saved and tells the user of it. */
import { eventManager } from './costrates/base/eventManager.ts'
import { pageClass as ownPageClass } from './mvlActivityRelatedData.ts'
import { page, type Reporting } from './mvlActivityRelatedData/types.ts'

const toExtendZOD: Reporting = {
  isValid: (validator, data) => validator.validate(data, false, false, false),
  doSaveDone: (_reply, onSaved) => void onSaved?.(),
  doSaveInvalid: (onInvalid) => onInvalid?.(),
  doWithSaveFalse(onNotSaved) {
    onNotSaved?.()
    return page().data
  },
  doGarageRuleChangeReady: () => eventManager.notifyChangeToPartsSelection(),
  getCallbackContentLoaded(validateByInit) {
    if (validateByInit) eventManager.notifyChangeToPartsSelection()
  },
}

export const pageClass = ownPageClass.extend(toExtendZOD)

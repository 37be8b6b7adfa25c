import { defineActions } from '../../global/actions.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { RequestFailure } from '../../global/requests.ts'
import { message } from '../../global/zavInstance.ts'
import { load } from '../../modules.ts'
import { postToPage } from '../costrates/base/page/setActions.ts'
import type { SavedRates } from '../costrates/base/records.ts'
import { keepInput } from '../keptInput.ts'
import { page, type Leaving, type Reporting, type Saving } from './types.ts'

/** The validator has marked the fields, or the user wants to go on with them. */
class NotYetSaved extends Error {}

function reportUnlessKnown(error: unknown): void {
  if (!(error instanceof NotYetSaved)) reportFailure(error)
}

let isAsking = false

async function isMethodMeant(): Promise<boolean> {
  const change = page().methodChange(page().savedFactors)
  if (!change) return true
  isAsking = true
  try {
    const { askForMethod } = await import('../methodQuestion.ts')
    return await askForMethod(change)
  } finally {
    isAsking = false
  }
}

/** The second half of a double tap finds the question on its way, and asks nothing again. */
function askAndSave(goOn: () => void, stay: (error: unknown) => void): void {
  if (isAsking) return
  const save = async (): Promise<void> => {
    if (!(await isMethodMeant())) throw new NotYetSaved()
    await page().doSave()
  }
  save().then(goOn, stay)
}

defineActions({ 'costRates.save': () => askAndSave(() => {}, reportUnlessKnown) })

export const formAsText = (): string => JSON.stringify(page().fulfillFactors(true))

/** No question in a dialog: inside the part selection its wait panel lies over this page. */
function warnOfOtherChanges(): never {
  const text = message('vehicleRepair.lbl.costrates.changedMeanwhile')
  page().showExceptions(text)
  throw Object.assign(new RequestFailure(200, 'OK', text), { isShown: true })
}

export const saving: Saving = {
  getDoSaveData() {
    const { contextLnr, costRateFactors, repDbDataJSON, ratesVersion } = page().data
    return { contextLnr, factors: JSON.stringify(costRateFactors), repDbData: repDbDataJSON, ratesVersion }
  },

  // The part selection calls it across the frame of this page, with these arguments.
  // oxlint-disable-next-line max-params
  async doSave(_button, _chapterId, onSaved, onInvalid, withoutSave, alreadyFilled, onNotSaved) {
    const { data } = page()
    // Nothing can have changed, and the server would refuse it.
    if (data.isReadOnly) return (withoutSave ? onNotSaved : onSaved)?.()
    const validator = await load('vehicleRepair.costRates.validator')
    if (!alreadyFilled) page().fulfillFactors()
    if (!page().isValid(validator, data)) {
      page().doSaveInvalid(onInvalid)
      throw new NotYetSaved()
    }
    if (withoutSave) return page().doWithSaveFalse(onNotSaved)
    const sent = page().getDoSaveData()
    const reply = await postToPage<SavedRates | null>('onSaveFactors', sent)
    // Who has only looked goes on, and is warned when he does change something.
    if (reply?.isOutdated && sent.factors === page().savedFactors) return page().doSaveDone(reply, onSaved)
    data.ratesVersion = reply?.ratesVersion
    if (reply?.isOutdated) warnOfOtherChanges()
    page().savedFactors = sent.factors
    keepInput()
    return page().doSaveDone(reply, onSaved)
  },

  async doValidate(onValid, onInvalid) {
    const validator = await load('vehicleRepair.costRates.validator')
    const factors = page().fulfillFactors()
    if (validator.validate(page().data)) onValid?.(factors)
    else onInvalid?.(factors)
  },
}

export const reporting: Reporting = {
  isValid: (validator, data) => validator.validate(data, false, false, true),
  doSaveDone(reply) {
    page().showSavePostInfo()
    return reply
  },
  doWithSaveFalse: () => page().data,
  doSaveInvalid() {},
  getCallbackContentLoaded() {},
  doGarageRuleChangeReady() {},
}

/** Every menu step that posts goes through here. */
export function submit(goOn: () => void): void {
  askAndSave(goOn, (error) => {
    page().menuCallback = null
    reportUnlessKnown(error)
  })
}

export const leaving: Leaving = {
  ardMenuClick: (parameters) => page().menuClick({ ...parameters, post: true }),

  lastExternalCall(target) {
    submit(() => {
      page().disableButtons()
      if (target) page().handleRealReadyHandler(target)
    })
  },

  disableButtons() {
    const buttons = document.querySelectorAll<HTMLButtonElement>('#actionBack, #btnBackGo, #saveButton, #btnGoEnd')
    for (const button of buttons) button.disabled = true
  },
}

/** The form goes to the server with the menu step that leaves the page. */
import { defineActions } from '../../global/actions.ts'
import { dispatcher } from '../../global/dispatcher.ts'
import { navigation, type MenuParameters } from '../../global/navigation.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestFailure } from '../../global/requests.ts'
import { validation, validatorOf } from '../../global/validation.ts'
import { failedMethod } from '../../global/validation/rules.ts'
import { load } from '../../modules.ts'
import { fieldsIn } from '../enteredFields.ts'
import { keepInput } from '../keptInput.ts'
import { addWayOut, offerWayOut } from '../leaveUnsaved.ts'
import { hasUnsavedInput, noteSaved, savedInput } from '../unsavedInput.ts'
import type { Relocation } from '../zavClassForExternal.ts'
import { all, byId, isHiddenByRule, markField } from './elements.ts'
import { contractData, formId, page } from './page.ts'

const formToJson = (selector: string): Record<string, string> =>
  fieldsIn(document.querySelector<HTMLFormElement>(selector)!)

export const formFields = (): Record<string, string> => formToJson(`#${formId}`)

const isLeaving = (): boolean => (page().menuParams?.target ?? 'current') !== 'current'

/** Nobody could correct what is out of sight: an entry there that can't be stored gives way to the one that is stored. */
async function takeBackHidden(): Promise<void> {
  const stored = JSON.parse(savedInput() || '{}') as Record<string, string | undefined>
  const fields = all(`#${formId} :is(input, textarea):enabled`).filter(({ type }) => type.startsWith('text'))
  for (const field of fields.filter(isHiddenByRule)) {
    const rules = { ...validatorOf(formId)?.rulesOf(field), required: false }
    if (await failedMethod(field.value, field, rules)) field.value = stored[field.name] ?? ''
  }
}

async function isDigitRight(): Promise<boolean> {
  // A check digit that is not shown could not be corrected.
  if (!page().isCountryDependantFieldEnabled('showCheckSum')) return true
  const fits = await page().isVinVerified()
  markField(byId('txtCheckSum')!, fits)
  return fits
}

function noteStored(sent?: string): void {
  noteSaved(sent)
  keepInput()
}

/** False for an invalid form; a refusal rejects. */
async function storeForm(caller: string): Promise<boolean> {
  page().menuParams = null
  if (!(await page().isFormValid())) return false
  const sent = page().formAsText()
  await postAction({ ...formFields(), componentName: page().pageComponentDef, action: 'savePostData', caller })
  noteStored(sent)
  return true
}

/** Stores what the user has changed, and stays. */
const saveAndStay = async (caller: string): Promise<boolean> => !hasUnsavedInput() || storeForm(caller)

async function print(withEval: boolean): Promise<void> {
  // The paper is to show what the page shows.
  if (!(await saveAndStay('contractChapterOpenPrint'))) return
  const { PrintDlgComponentMvlClass } = await load('vehicleRepair.printDlgComponentMvl')
  await new PrintDlgComponentMvlClass().printPrint({ withEval, printActName: 'CalculationUnifiedPrintAct' })
}

defineActions({
  'contractOpening.save': () => page().doSave(),
  'contractOpening.print': () => page().contractChapterOpenPrint(false),
  'contractOpening.printCompromise': () => page().compromiseDeclarationPrint(),
  'contractOpening.leaveUnsaved'() {
    noteStored()
    page().redirect({ ...page().menuParams, post: false })
  },
})

export const saving = {
  doSave: (): void => page().menuClick({ post: true, target: 'current' }),

  contractChapterOpenPrint: (withEval: boolean): void => void print(withEval).catch(reportFailure),

  compromiseDeclarationPrint(): void {
    storeForm('compromiseDeclarationPrint')
      .then((isSaved) => isSaved && page().print('CompromiseDeclarationPrintAct'))
      .catch(reportFailure)
  },

  formToJson,

  formAsText: (): string => (contractData().isReadOnly ? '' : JSON.stringify(formFields())),

  /** Who only passes through is not held up by what the contract has lacked all along. */
  menuClick(parameters: MenuParameters): void {
    const isPassing = parameters.target !== 'current' && !hasUnsavedInput()
    navigation.menuClick(isPassing ? { ...parameters, validate: false } : parameters)
  },

  onFormStored: (): void => noteStored(),

  async isFormValid(form?: HTMLFormElement | string): Promise<boolean> {
    if (form === undefined) await takeBackHidden()
    const isValid = (await validation.isFormValid(form)) && (form !== undefined || (await isDigitRight()))
    // Who lacks an entry that is required must still get away.
    if (!isValid && isLeaving()) addWayOut('contractOpening.leaveUnsaved')
    return isValid
  },

  ajaxErrorCallback(failure: RequestFailure): void {
    dispatcher.ajaxErrorCallback(failure)
    if (isLeaving()) offerWayOut(failure, 'contractOpening.leaveUnsaved')
  },

  lastExternalCall(target?: Relocation | null): void {
    saveAndStay('lastExternalCall')
      .then((isSaved) => isSaved && target && page().handleRealReadyHandler(target))
      .catch(reportFailure)
  },
}

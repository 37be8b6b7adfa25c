/** A page whose form is posted by the menu step that leaves it. The server stores only the fields that the user has changed. */
import { defineActions } from '../global/actions.ts'
import { dispatcher } from '../global/dispatcher.ts'
import { ignoreSecondTaps } from '../global/doubleTap.ts'
import { markup, type Markup } from '../global/markup.ts'
import { markMenuBar, pageData } from '../global/pageFrame.ts'
import { reportFailure } from '../global/reportFailure.ts'
import type { RequestFailure } from '../global/requests.ts'
import { showInArticle } from '../global/templates.ts'
import { zavEurocodeWidget } from '../global/zavEurocodeWidget.ts'
import type { ZavInstance } from '../global/zavInstance.ts'
import { addWayOut, offerWayOut } from '../mervalo/leaveUnsaved.ts'
import { hasUnsavedInput, noteSaved, watchForm } from '../mervalo/unsavedInput.ts'
import type { ExternalMembers, Relocation } from '../mervalo/zavClassForExternal.ts'
import './formPage.css'

interface FormPage extends ZavInstance, ExternalMembers {
  /** Whether the form may be sent. */
  onSubmit(): boolean | Promise<boolean>
  doSave(): void
}

const page = () => zavInstance as FormPage
const fields = () => Object.fromEntries(new FormData(document.forms[0])) as Record<string, string>

let stored: Record<string, string> = {}
/** What sends the form once `onSubmit` allows it. */
let send: (changed: string[]) => unknown = () => {}
/** How the step in progress leaves the page when the form can't be stored; none for a step that stays. */
let wayOut: (() => unknown) | undefined

/** What somebody else has stored in the other fields meanwhile is not to be overwritten. */
function changedNames(): string[] {
  const now = fields()
  return Object.keys({ ...stored, ...now }).filter((name) => stored[name] !== now[name])
}

/** For an `onSubmit` that has told what is wrong: who gives it up must still get away. */
export function holdUser(): false {
  if (wayOut) addWayOut('formPage.leaveUnsaved')
  return false
}

/** Also for a step that a question has held up. */
export async function sendForm(): Promise<void> {
  if (await page().onSubmit()) await send(changedNames())
}

/** Stores what was changed and stays. An invalid or refused form ends it there. */
export function saveThen(goOn: () => unknown, { isLeaving = false } = {}): void {
  page().menuParams = null
  wayOut = isLeaving ? goOn : undefined
  send = async (changed) => {
    const [sent, text] = [fields(), formPage.formAsText()]
    const step = { componentName: page().pageComponentName, action: 'submit', target: 'current', changed }
    await page().ajaxCall({ ...sent, ...step }, { url: `${page().serverBasePath}dispatcher--/menu`, type: 'POST' })
    stored = sent
    noteSaved(text)
    await goOn()
  }
  Promise.resolve(hasUnsavedInput() ? sendForm() : goOn()).catch(reportFailure)
}

export function drawForm(id: string, body: Markup): void {
  const { zavEurocodeValue, tooltips } = pageData()
  showInArticle(markup`<form id="${id}" name="${id}" class="formPage" method="post" autocomplete="off">${body}</form>`)
  // Enter in a field would load the page anew.
  document.forms[0]!.addEventListener('submit', (event) => event.preventDefault())
  markMenuBar()
  ignoreSecondTaps()
  const footer = document.getElementById('footerCenter')
  if (footer && zavEurocodeValue) zavEurocodeWidget.init(footer, zavEurocodeValue, tooltips)
}

/** Once the form shows what is stored. */
export function startForm(): void {
  if (pageData().isReadOnly)
    for (const control of document.querySelectorAll<HTMLInputElement>(
      '.formPage :is(input, select, textarea, button):not(.chapterToggle)',
    ))
      control.disabled = true
  stored = fields()
  watchForm()
}

function leaveUnsaved(): void {
  noteSaved()
  wayOut?.()
}

defineActions({ 'formPage.save': () => page().doSave(), 'formPage.leaveUnsaved': leaveUnsaved })

export const formPage = {
  formAsText: (): string => JSON.stringify(fields()),
  onFormStored: (): void => noteSaved(),
  onSubmit: (): boolean | Promise<boolean> => true,

  async submit(goOn: () => void): Promise<void> {
    const step = page().menuParams!
    wayOut = step.target === 'current' ? undefined : () => page().redirect({ ...step, post: false })
    // Who only passes through is not held up by what the contract has lacked all along.
    if (wayOut && !hasUnsavedInput()) return leaveUnsaved()
    send = (changed) => {
      page().menuParams = { ...step, changed, validate: false }
      goOn()
    }
    await sendForm()
  },

  ajaxErrorCallback(failure: RequestFailure): void {
    dispatcher.ajaxErrorCallback(failure)
    if (wayOut) offerWayOut(failure, 'formPage.leaveUnsaved')
  },

  lastExternalCall: (target?: Relocation | null): void =>
    saveThen(() => target && page().handleRealReadyHandler(target), { isLeaving: true }),
}

/**
 * What is entered stays in the tab until the server has it: neither a reload, nor the end of the session, nor a tablet that ends tabs
 * in the background costs it. Only the user's changes come back: others may have saved meanwhile.
 */
import { action, defineActions } from '../global/actions.ts'
import type { Dialog } from '../global/dialog.ts'
import { markup } from '../global/markup.ts'
import type { PageData } from '../global/pageRecord.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { message } from '../global/zavInstance.ts'

export type Entries = Record<string, unknown>
export interface KeptEntries {
  saved: Entries
  entered: Entries
}

export interface KeptForm {
  /** Nothing is kept without. */
  key: string | undefined
  /** What the server has, as far as the page knows. */
  saved(): Entries
  entered(): Entries
  /** Enters again what the user had changed. */
  restore(kept: KeptEntries): unknown
}

export interface KeptPage extends KeptForm {
  /** Takes the form as saved: the user gives it up. */
  giveUp(): void
}

/** Nothing without an open contract: nobody would find it again. */
export function keyInContract(name: string): string | undefined {
  const { openContract, infos } = (zavInstance.data ?? {}) as Partial<PageData>
  return openContract && [name, openContract.id, infos?.login].join('|')
}

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

export const changedNames = ({ saved, entered }: KeptEntries): string[] =>
  Object.keys({ ...saved, ...entered }).filter((name) => !isSame(saved[name], entered[name]))

function keep({ key, saved, entered }: KeptForm): void {
  if (!key) return
  const entries: KeptEntries = { saved: saved(), entered: entered() }
  if (changedNames(entries).length === 0) return sessionStorage.removeItem(key)
  try {
    sessionStorage.setItem(key, JSON.stringify(entries))
  } catch (error) {
    // Pictures in a text can take more room than a tab has.
    console.warn('What is entered could not be kept', error)
  }
}

/** Tells of what has come back. */
async function bringBack(form: KeptForm): Promise<boolean> {
  const text = form.key && sessionStorage.getItem(form.key)
  if (!text) return false
  const kept = JSON.parse(text) as KeptEntries
  const stored = form.saved()
  await form.restore(kept)
  if (changedNames({ saved: stored, entered: form.entered() }).length === 0) return false
  const isReplacing = (name: string): boolean =>
    !isSame(stored[name], kept.saved[name]) && !isSame(stored[name], kept.entered[name])
  zavInstance.showInfo('vehicleRepair.keptInput', true)
  if (changedNames(kept).some(isReplacing))
    zavInstance.formatErrorMessage(message('vehicleRepair.keptInput.changedMeanwhile'))
  return true
}

let ofPage: KeptPage | undefined

/** To be called when the page's form was saved. */
export const keepInput = (): void => void (ofPage && keep(ofPage))

export function giveUpInput(): void {
  ofPage?.giveUp()
  keepInput()
}

defineActions({
  'keptInput.discard'() {
    giveUpInput()
    location.reload()
  },
})

/** Once the page is drawn. */
export async function startKeeping(page: KeptPage): Promise<void> {
  ofPage = undefined
  if (!page.key) return
  if (await bringBack(page).catch(reportFailure)) {
    const discard = message('vehicleRepair.lbl.settings.discard')
    zavInstance.formatErrorMessage(
      markup`<button type="button" class="webButton"${action('keptInput.discard')}>${discard}</button>`,
    )
  }
  ofPage = page
  for (const type of ['input', 'change']) document.getElementById('main')?.addEventListener(type, keepInput)
  // The last that a tab is told before it is ended.
  document.addEventListener('visibilitychange', keepInput)
  addEventListener('pagehide', keepInput)
}

/** Until the dialog is closed. To be called once it shows what is stored. What this gives is to be called when it was saved but stays open. */
export function keepDialog(dialog: Dialog, form: KeptForm): () => void {
  const keepNow = (): void => keep(form)
  bringBack(form).catch(reportFailure)
  dialog.content.addEventListener('input', keepNow)
  dialog.frame.addEventListener('close', () => {
    if (!dialog.isOpen && form.key) sessionStorage.removeItem(form.key)
  })
  return keepNow
}

/** The texts of a dialog. */
export function keepTexts(dialog: Dialog, name: string): void {
  const areas = [...dialog.content.querySelectorAll('textarea')].filter((area) => !area.closest('[hidden]'))
  const entered = (): Entries => Object.fromEntries(areas.map(({ id, value }) => [id, value]))
  const saved = entered()
  keepDialog(dialog, {
    key: keyInContract(name),
    saved: () => saved,
    entered,
    restore(kept) {
      for (const area of areas.filter(({ id }) => changedNames(kept).includes(id))) {
        area.value = String(kept.entered[area.id] ?? '')
        area.dispatchEvent(new Event('input', { bubbles: true }))
      }
    },
  })
}

import { pageCalculator } from './calculator.ts'
import { cellFormatters } from './cellFormatters.ts'
import { chapters } from './chapters.ts'
import { dispatcher } from './dispatcher.ts'
import { environment } from './environment.ts'
import { inputChecks } from './inputChecks.ts'
import { escapeMarkup } from './markup.ts'
import { menuEntries } from './menuEntries.ts'
import { navigation } from './navigation.ts'
import { numbers } from './numbers.ts'
import { pageDialogs } from './pageDialogs.ts'
import { pageInputs } from './pageInputs.ts'
import { pageTools } from './pageTools.ts'
import { tidyPastedText } from './pastedText.ts'
import { printing } from './print.ts'
import { handleOf, RequestFailure } from './requests.ts'
import { resources } from './resources.ts'
import { session } from './session.ts'
import { statusPanel } from './statusPanel.ts'
import { validation } from './validation.ts'
import { message, type PageTexts, type ServerPageSettings, type ZavInstance } from './zavInstance.ts'

const texts: PageTexts = {
  getHtmlEncoded: (text) => escapeMarkup(text ?? ''),
  getHtmlEncodedMessage: (key) => escapeMarkup(message(key)),
}

/** Makes the page objects of one kind of page. */
export interface PageClass<Page extends ZavInstance = ZavInstance> {
  new (settings?: Partial<ServerPageSettings>): Page
  /** All members, for a member that builds on the one it replaces. */
  readonly members: Omit<Page, keyof ServerPageSettings>
  /** A page class with more members; one with the name of an existing member replaces it. */
  extend<Members extends object>(members: Members): PageClass<Page & Members>
}

function pageClass<Page extends ZavInstance>(members: object): PageClass<Page> {
  class ZavPage {
    static readonly members = members
    static readonly extend = (more: object) => pageClass({ ...members, ...more })
    constructor(settings: Partial<ServerPageSettings> = {}) {
      Object.assign(this, { serverBasePath: '/', cid: '', messages: {} }, members, settings)
    }
  }
  return ZavPage as unknown as PageClass<Page>
}

/** The base of all page classes. */
export const ZavClass: PageClass = pageClass({
  ...texts,
  ...numbers,
  ...pageCalculator,
  ...dispatcher,
  ...statusPanel,
  ...validation,
  ...pageDialogs,
  ...cellFormatters,
  ...inputChecks,
  ...pageInputs,
  ...pageTools,
  ...navigation,
  ...session,
  ...printing,
  ...menuEntries,
  ...chapters,
  ...environment,
  ...resources,
})

/** Makes the page object of this window. */
export function startPage<Page extends ZavInstance>(
  Class: PageClass<Page>,
  settings?: Partial<ServerPageSettings>,
): Page {
  const page = new Class(settings)
  globalThis.zavInstance = page
  page.setBrowser()
  page.initAjax()
  tidyPastedText()
  return page
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

function merge(target: Record<string, unknown>, source: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(source)) {
    const existing = Object.hasOwn(target, name) ? target[name] : undefined
    if (isRecord(value) && isRecord(existing)) merge(existing, value)
    else target[name] = value
  }
}

/** Adds features to the page object of this window; makes one where there is none yet. Records are merged. */
export function extendPage(members: object): void {
  if (globalThis.zavInstance) merge(globalThis.zavInstance as unknown as Record<string, unknown>, { ...members })
  else startPage(ZavClass.extend(members))
}

/**
 * The class of the part selection's page inside the app. No dispatcher can be reached from there, so a call only says that the
 * function needs the web, and fails.
 */
export const framePageClass = (say: (text: string) => void): PageClass =>
  ZavClass.extend({
    isAppFrame: true,
    ajaxCall: ((_data, { fail } = {}) => {
      say(message('common.message.needsWeb'))
      const failure = new RequestFailure(0, message('common.message.needsWeb'))
      failure.isShown = true
      return handleOf(Promise.reject(failure)).fail(fail ?? (() => {}))
    }) as ZavInstance['ajaxCall'],
  })

import type { PageCalculator } from './calculator.ts'
import type { CellFormatters } from './cellFormatters.ts'
import type { PageChapters } from './chapters.ts'
import type { DispatcherClient } from './dispatcher.ts'
import type { PageEnvironment } from './environment.ts'
import type { InputChecks } from './inputChecks.ts'
import type { MenuEntries } from './menuEntries.ts'
import type { PageNavigation } from './navigation.ts'
import type { NumberFormat, PageNumbers } from './numbers.ts'
import type { PageDialogs } from './pageDialogs.ts'
import type { PageInputs } from './pageInputs.ts'
import type { PageData, PageSettings } from './pageRecord.ts'
import type { PageTools } from './pageTools.ts'
import type { PagePrinting } from './print.ts'
import type { PageResources } from './resources.ts'
import type { PageSession } from './session.ts'
import type { StaticRoots } from './staticRoots.ts'
import type { StatusPanel } from './statusPanel.ts'
import type { PageValidation } from './validation.ts'

/** What the server page supplies before the page is drawn. */
export interface ServerPageSettings extends NumberFormat, Partial<PageSettings> {
  /** Base path of the application server, ending with "/". */
  serverBasePath: string
  /** Conversation id, sent with every dispatcher call; answers may replace it. */
  cid: string | number
  /** Encoded into the dispatcher's addresses where the server doesn't keep its session in a cookie. */
  sessionId?: string
  /** Message key to text in the user's language; placeholders are {0}, {1}. */
  messages: Record<string, string | undefined>
  /** Locale code to name, of the languages to choose from. */
  languageMenu?: Record<string, string>
  pageComponentName?: string
  callerViewId?: string
  /** Two letters. */
  langID?: string
  languageIso?: string
  localeLanguage?: string
  productVariant?: string
  /** Country code to title. */
  licensedCountries?: Record<string, string>
  /** "true" when the user wants virtual keyboards. */
  isHasVirtualKeyboard?: string
  /** That of the window holds over it. */
  remoteStaticServer?: StaticRoots
  /** The part selection inside the app, which reaches no dispatcher. */
  isAppFrame?: boolean
  /** The page's own data. */
  data?: Record<string, unknown>
}

export interface PageTexts {
  getHtmlEncoded(text: string | null | undefined): string
  /** The text of a message key with its markup characters escaped. */
  getHtmlEncodedMessage(key: string): string
}

/** What pages define and the base calls when it is there. */
interface PageHooks {
  /** Draws the page. A promise that it gives is awaited, and its failure shown. */
  render?(): unknown
  /** In place of `render`: draws the page's body, then calls back to have the chapters drawn. */
  renderDust?(data: PageData, callback: (data: PageData) => unknown): unknown
  renderDustSpecific?(data: PageData): unknown
  /** Saves the page, then calls back. */
  submit?(callback: unknown): unknown
  /** The server has taken the form of a menu step. */
  onFormStored?(): void
}

/**
 * The one page object of a page or frame. Its members find each other through the global `zavInstance`, so that they work when
 * they are passed on alone. A module that adds members declares them here:
 *
 *     declare module '../global/zavInstance.ts' { interface ZavInstance { onPrint(): void } }
 */
export interface ZavInstance
  extends
    ServerPageSettings,
    PageTexts,
    PageHooks,
    PageNumbers,
    PageCalculator,
    DispatcherClient,
    StatusPanel,
    PageValidation,
    PageDialogs,
    CellFormatters,
    InputChecks,
    PageInputs,
    PageTools,
    PageNavigation,
    PageSession,
    PagePrinting,
    MenuEntries,
    PageChapters,
    PageEnvironment,
    PageResources {}

declare global {
  var zavInstance: ZavInstance
}

/** The text of a message key; null when the table has none. */
export const findMessage = (key: string): string | null => globalThis.zavInstance?.messages[key] ?? null

/** The text of a message key; empty when the table has none. */
export const message = (key: string): string => findMessage(key) ?? ''

/** What stands between a label and its value: French puts a blank before it. */
export const colon = (): string => findMessage('common.lbl.colon') ?? ':'

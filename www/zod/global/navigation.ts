import { notePlace } from './placeOnPage.ts'
import { reportFailure } from './reportFailure.ts'
import { encodeForm, withQuery, type RequestData } from './requests.ts'

/** All members go to the server; these steer the step. */
export interface MenuParameters extends RequestData {
  /** True saves and validates the page first, and posts its form. */
  post?: boolean | string | null
  /** The name of a page, or "current", "globalBack", "globalNext", "logout". */
  target?: string
  link?: string
  validate?: boolean
  /** Switches the language; the page is not saved for that. */
  langID?: string
  /** Posts the form and stays. */
  useAjaxNoRefresh?: boolean | string | null
  source?: string
  componentName?: string
}

/** How a page is left. */
export interface PageNavigation {
  /** Of the step in progress, or of the last one. */
  menuParams: MenuParameters | null
  /** The rest of the step while the page is being saved. */
  menuCallback: PageNavigation['redirect'] | null
  menuClick(parameters: MenuParameters): void
  /** A save hook may hand in its own reply; anything but menu parameters stands for `menuParams`. */
  redirect(parameters?: unknown): void
  /** Asks the page flow for the next address, or goes on with the menu step that waits for the page to be saved. */
  navigateTo(target: string, componentName?: string): void
}

const posts = ({ post }: MenuParameters): boolean => post === true || post === 'true'

const isMenuStep = (value: unknown): value is MenuParameters =>
  typeof value === 'object' && value !== null && 'action' in value && value.action === 'submit'

/** The fields of the page's form; a parameter takes the place of a field of its name. */
function formWith(parameters: RequestData): string {
  const fields = [...new FormData(document.forms[0])].filter(
    (field): field is [string, string] => typeof field[1] === 'string' && !Object.hasOwn(parameters, field[0]),
  )
  return [new URLSearchParams(fields).toString(), encodeForm(parameters)].filter(Boolean).join('&')
}

const swallow = (event: Event): void => event.preventDefault()

async function leave(parameters: MenuParameters): Promise<void> {
  const page = zavInstance
  if (posts(parameters) && parameters.validate !== false && !(await page.isFormValid())) return
  const { link = '', useAjaxNoRefresh = null, target, langID } = parameters
  if (link.startsWith('http')) {
    if (/^https?:\/\//.test(link) && link.includes('dashboard')) page.logoutAndDashboard(link)
    return
  }
  const url = `${page.serverBasePath}dispatcher--/menu`
  if (!posts(parameters)) return location.assign(withQuery(page.encodeJSessionId(url), encodeForm(parameters)))

  // In the background, so that the form stays as it is when the server refuses it.
  const stays = useAjaxNoRefresh !== null
  const posting = page.ajaxCall<string>(formWith(stays ? {} : parameters), {
    url: stays ? withQuery(url, encodeForm(parameters)) : url,
    type: 'POST',
    dataType: 'text',
  })
  // What is typed meanwhile would go with the page.
  addEventListener('beforeinput', swallow)
  const address = await posting.finally(() => removeEventListener('beforeinput', swallow))
  page.onFormStored?.()
  if (stays) page.showSavePostInfo()
  else if (target === 'current' && !langID) {
    notePlace()
    // The page is loaded anew, so the notice is for the new one to show. "Back" is to lead to the page before, however often this is saved.
    location.replace(withQuery(address, 'saved=true'))
  } else location.assign(address)
}

export const navigation: PageNavigation = {
  menuParams: null,
  menuCallback: null,

  menuClick(given) {
    const page = zavInstance
    const post = document.querySelector<HTMLInputElement>('#formHttpPost')?.value || (given.post ?? false)
    const parameters: MenuParameters = {
      ...given,
      post: post === 'false' ? false : post,
      cid: page.cid,
      componentName: given.componentName || page.pageComponentName || 'global.Menu',
      action: 'submit',
    }
    page.menuCallback = null
    page.menuParams = null
    if (!posts(parameters) || !page.submit || parameters.langID !== undefined) return page.redirect(parameters)
    page.menuParams = parameters
    page.menuCallback = page.redirect
    Promise.resolve(page.submit(page.redirect)).catch((error: unknown) => {
      page.menuCallback = null
      reportFailure(error)
    })
  },

  redirect(given) {
    const parameters = isMenuStep(given) ? given : zavInstance.menuParams
    zavInstance.menuParams = parameters
    zavInstance.menuCallback = null
    if (parameters) leave(parameters).catch(reportFailure)
  },

  navigateTo(target, componentName) {
    const { menuCallback, pageComponentName, callerViewId } = zavInstance
    if (menuCallback) return menuCallback()
    zavInstance.ajaxCall<string>(
      {
        componentName: componentName || pageComponentName || 'global.PageflowNavigation',
        action: pageComponentName ? 'navigate' : 'navigatePageflow',
        caller: callerViewId,
        target,
      },
      { dataType: 'text', done: (address) => void (address && setTimeout(() => location.assign(address))) },
    )
  },
}

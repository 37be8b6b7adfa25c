/** What is shown in place of a page: the sign-in, or why the page can't be had. */
import { markup, setMarkup, type Markup } from '../global/markup.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { RequestFailure } from '../global/requests.ts'
import { loadMessageTable } from '../global/resources.ts'
import { select, showInArticle } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { languageMenu, languageOf } from '../lang/tables.ts'
import type { SignInAnswer } from './records.ts'
import './standIn.css'

/** Their two letters, and the names of their tables. */
const locales = new Map(Object.keys(languageMenu).map((locale) => [languageOf(locale), locale]))
/**
 * The key in localStorage under which signIn() leaves the chosen language for usualLanguage().
 */
const languageKey = 'webLanguage'

/** That of the last sign-in, else the browser's. In the frame of another site the storage may be out of reach. */
function usualLanguage(): string {
  let language = navigator.language
  try {
    // getItem gives null when nothing is stored, and then the browser's language stays. Where
    // access is denied it throws instead, and the catch leaves that language in place as well.
    language = localStorage.getItem(languageKey) ?? language
  } catch (error) {
    console.warn(error)
  }
  // The result is always a key of the locales or 'en', so that the callers can look up a table
  // with it. A browser set to a language without a table gets English.
  return locales.has(languageOf(language)) ? languageOf(language) : 'en'
}

/**
 * Status 0 means that no answer came. Below 500 the server's own text is shown, so a 403 with "No
 * access" reads "No access."; from 500 on, and for errors that aren't from a request, the user
 * gets the general message.
 */
const reasonOf = (error: unknown): string => {
  if (!(error instanceof RequestFailure)) return message('common.message.failed')
  if (error.status === 0) return message('common.message.noConnection')
  return error.status < 500 ? `${error.responseText}.` : message('common.message.failed')
}

function showCard(title: string, content: Markup): void {
  document.title = `${title} · ${message('mervalo.lbl.product')}`
  document.body.className = 'entrance'
  showInArticle(markup`
    <img src="/img/app-logo.svg" alt="${message('mervalo.lbl.product')}" width="208" height="32">
    <section class="webCard"><h1>${title}</h1>${content}</section>`)
}

export async function showStartFailure(error: unknown): Promise<void> {
  console.error(error)
  // The messages come first, as the card and the reason are made of them. A language that the
  // instance already has goes before the usual one.
  await loadMessageTable(zavInstance.languageIso ?? locales.get(usualLanguage())!)
  showCard(
    message('mervalo.lbl.pageFailed'),
    markup`<p role="alert">${reasonOf(error)}</p>
      <button type="button" id="btnRetry" class="webButton webButtonMain">${message('mervalo.btn.retry')}</button>
      <a class="webButton" href="${zavInstance.serverBasePath}">${message('mervalo.btn.toContracts')}</a>`,
  )
  // The button exists only after showCard() has drawn it.
  document.getElementById('btnRetry')!.addEventListener('click', () => location.reload())
}

const labelled = (key: string, field: Markup): Markup => markup`<label><span>${message(key)}</span>${field}</label>`

/**
 * The place for the company stays empty until signIn() finds that there are several to choose
 * from. It lies inside the form, so a select put there is sent with the next attempt.
 */
function signInForm(language: string): Markup {
  const options = [...locales].map(([key, locale]) => ({
    key,
    value: languageMenu[locale]!,
    selected: key === language,
  }))
  return markup`<form id="signInForm" class="webFields" method="post">
    ${labelled('mervalo.lbl.signIn.email', markup`<input name="email" type="email" autocomplete="username" required>`)}
    ${labelled('mervalo.lbl.signIn.password', markup`<input name="password" type="password" autocomplete="current-password" required>`)}
    <div id="signInCompany"></div>
    ${labelled('mervalo.lbl.signIn.language', select({ name: 'langID', options }))}
    <p id="signInFailure" role="alert"></p>
    <button class="webButton webButtonMain">${message('mervalo.btn.signIn')}</button>
  </form>`
}

/**
 * Takes in only fields with a name. Should a name occur twice, the last value counts.
 */
const fieldsOf = (form: HTMLFormElement) => Object.fromEntries(new FormData(form)) as Record<string, string>

/** Afterwards the page that was asked for is loaded. */
async function signIn(form: HTMLFormElement): Promise<void> {
  const failure = form.querySelector('#signInFailure')!
  failure.textContent = ''
  try {
    const url = `${zavInstance.serverBasePath}signIn`
    // The empty fail leaves the failure to the catch below, which shows it in the form.
    const { companies } = await zavInstance.ajaxCall<SignInAnswer>(fieldsOf(form), { url, type: 'POST', fail() {} })
    localStorage.setItem(languageKey, fieldsOf(form).langID!)
    // No list of companies means that the sign-in is complete. With a list the form stays as it
    // is, gains the choice, and waits to be sent again.
    if (!companies) return location.reload()
    const options = companies.map(({ id, name }) => ({ key: id, value: name }))
    const place = form.querySelector('#signInCompany')!
    setMarkup(place, labelled('mervalo.lbl.signIn.company', select({ name: 'company', options })))
    place.querySelector('select')!.focus()
  } catch (error) {
    failure.textContent = reasonOf(error)
  }
}

/**
 * Runs at the start and again at each change of language, as the whole card has to be drawn in the
 * new one.
 */
export async function showSignIn(language = usualLanguage()): Promise<void> {
  await loadMessageTable(locales.get(language)!)
  // Read before showCard() replaces the form. The first time there is no form, and typed is
  // undefined.
  const typed = document.forms[0] && fieldsOf(document.forms[0])
  showCard(message('mervalo.btn.signIn'), signInForm(language))
  const form = document.forms[0]!
  // Carries over what was typed, by the name of the input, so that a change of language doesn't
  // cost the e-mail address or the password.
  for (const input of form.querySelectorAll('input')) input.value = typed?.[input.name] ?? ''
  // After a change of language the focus returns to the select that caused it; at first it goes to
  // the e-mail field.
  form.querySelector<HTMLElement>(typed ? 'select' : 'input')!.focus()
  // The place for the company is still empty here, so the first select is that of the language. A
  // company select added later gets no listener and draws nothing anew.
  form.querySelector('select')!.addEventListener('change', () => {
    showSignIn(fieldsOf(form).langID).catch(reportFailure)
  })
  form.addEventListener('submit', (event) => {
    event.preventDefault()
    // signIn() catches its own failures, so nothing has to wait for it here.
    void signIn(form)
  })
}

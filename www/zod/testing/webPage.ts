import { listenForActions } from '../global/actions.ts'
import { markup, setMarkup } from '../global/markup.ts'
import { startPage, type PageClass } from '../global/zavClass.ts'
import type { ZavInstance } from '../global/zavInstance.ts'
import { answeringPage, type Fields } from './answeringPage.ts'

/** Starts a page of the class in an empty frame, with the data on top of what every page has. Gives the list of its requests. */
export async function showWebPage<Page extends ZavInstance>(
  Class: PageClass<Page>,
  own: { chapters: { id: string }[] } & Record<string, unknown>,
  answer: (fields: Fields) => unknown = () => ({}),
): Promise<Fields[]> {
  const requests = answeringPage(answer)
  const data = { title: 'Title', isReadOnly: false, ...own }
  const format = { decimalSeparator: ',', thousandsSeparator: '.', dateFormat: 'dd.MM.yyyy' }
  const page = startPage(Class, { messages: zavInstance.messages, cid: 'c1', ...format, data })
  setMarkup(document.body, markup`<div id="main"><article></article></div><div id="footerCenter"></div>`)
  listenForActions()
  if (page.render) await page.render()
  else await page.renderDust?.(page.data as never, (given) => page.renderDustSpecific?.(given))
  return requests
}

/*
 * Drives navigation, menu, chapters and panels through the global `zavInstance` in a browser,
 * without a server and without leaving the test page. A stubbed `fetch` records each request in
 * `requests` and replies with what `answer` makes, while a listener cancels moves to other
 * documents and keeps their addresses in `moves`. The setup runs anew before each test. Since most
 * steps finish later, tests poll for a move, a request or a text before they compare the rest.
 */
import Sortable from 'sortablejs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { drawFrame } from './pageFrame.ts'
import type { PageData } from './pageRecord.ts'
import { chapterBody, main, showInArticle } from './templates.ts'
import { startPage, ZavClass } from './zavClass.ts'

/**
 * `fields` holds the posted body, or the query when there is no body; `query` is the address's
 * part in both cases.
 */
let requests: { path: string; fields: URLSearchParams; query: URLSearchParams }[]
/**
 * A function, because the body of a `Response` can be read only once and each request needs its
 * own.
 */
let answer: () => Response
/** Where the page wanted to go. */
let moves: string[]
let listening: AbortController

beforeEach(() => {
  requests = []
  moves = []
  answer = () => new Response('/next?cid=7')
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    // The page may ask for a path alone, which `URL` can parse only with a base.
    const { pathname, searchParams } = new URL(address, location.href)
    requests.push({
      path: pathname,
      fields: body ? new URLSearchParams(body as string) : searchParams,
      query: searchParams,
    })
    // Looked up at the time of the request, so a test can change the reply between two steps.
    return answer()
  })
  listening = new AbortController()
  const stay = (event: NavigateEvent): void => {
    // Changes of the hash go through; the chapter test reads `location.hash` afterwards.
    if (event.destination.sameDocument) return
    // Without this the browser would really leave and the running test would be lost.
    event.preventDefault()
    moves.push(event.destination.url.slice(location.origin.length))
  }
  navigation.addEventListener('navigate', stay, { signal: listening.signal })
  // The plate contains characters that need encoding, and `target` is a field that a step's own
  // parameter has to replace.
  document.body.innerHTML = `<header id="header"></header><main id="main"><article>
    <form><input name="plate" value="A&amp;'1"><input name="target" value="own"></form>
  </article></main><div id="footer"></div>`
  // Taken from the present instance before `startPage` is given a new record, which needs the
  // messages too.
  const { messages } = zavInstance
  startPage(ZavClass, { messages, serverBasePath: '/web/', cid: 7, pageComponentName: 'a.page', callerViewId: 'view' })
})
afterEach(() => {
  listening.abort()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Of a repeated name only the last value remains, so tests that care about repetition use
 * `getAll`.
 */
const sent = () => requests.map(({ fields }) => Object.fromEntries(fields))
const panelText = () => document.getElementById('summaryValidation')?.textContent
const byId = (id: string) => document.getElementById(id)!

test('a posting step saves, validates, posts the form with its parameters, and follows the answer', async () => {
  const order: string[] = []
  zavInstance.submit = (goOn: (reply: unknown) => void) => {
    order.push('save')
    goOn({ positionsSaved: true })
  }
  // `push` gives the new length, so this notes the call and reports a valid form in one
  // expression.
  zavInstance.isFormValid = async () => order.push('validate') > 0
  zavInstance.menuClick({ post: true, target: '<"next">' })
  await expect.poll(() => moves).toEqual(['/next?cid=7'])
  expect(order).toEqual(['save', 'validate'])
  expect(requests[0]!.path).toBe('/web/dispatcher--/menu')
  // A single value proves that the parameter took the place of the form's "own" and wasn't added
  // beside it.
  expect(requests[0]!.fields.getAll('target')).toEqual(['<"next">'])
  expect(sent()).toMatchObject([{ plate: "A&'1", cid: '7', componentName: 'a.page', action: 'submit' }])
})

test('while the page is saved, neither a second press of the key nor typing gets through', async () => {
  drawFrame({ isBare: true, title: '' } as PageData)
  const form = document.querySelector('form')!
  form.insertAdjacentHTML('beforeend', '<button type="button" data-action="page.leave" data-args="[&quot;next&quot;]">')
  form.querySelector('button')!.focus()
  let arrive = (): void => {}
  // This is the recording stub of the setup, so delayed requests are still counted.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    // Holds the request open until the test calls `arrive`, which makes the time of saving as long
    // as the test needs.
    await new Promise<void>((resolve) => (arrive = resolve))
    return fetch(...request)
  })
  // The second press comes while the first request is still held.
  await userEvent.keyboard('{Enter}{Enter}')
  const plate = form.querySelector('input')!
  plate.focus()
  await userEvent.keyboard('x')
  arrive()
  await expect.poll(() => moves).toEqual(['/next?cid=7'])
  expect([requests.length, plate.value]).toEqual([1, "A&'1"])
  // After the answer the input accepts typing again, so the block was only temporary.
  await userEvent.keyboard('x')
  expect(plate.value).toContain('x')
})

test('an invalid form stops a step, also a change of language, unless the step says otherwise', async () => {
  zavInstance.submit = vi.fn()
  // A plain boolean here, a promise in the first test: the page accepts both.
  zavInstance.isFormValid = () => false
  zavInstance.menuClick({ post: true, langID: 'de', target: 'stopped' })
  // `post` also counts as set when it is the text "true".
  zavInstance.menuClick({ post: 'true', langID: 'de', target: 'let through', validate: false })
  await expect.poll(() => moves).toHaveLength(1)
  // The array must match in length as well, so this also proves that the stopped step sent
  // nothing.
  expect(sent()).toMatchObject([{ target: 'let through' }])
  expect(zavInstance.submit).not.toHaveBeenCalled()
})

test('a page can forbid posting, and is then left without saving', async () => {
  document.body.insertAdjacentHTML('beforeend', '<input type="hidden" id="formHttpPost" value="false">')
  zavInstance.submit = vi.fn()
  zavInstance.menuClick({ post: true, target: 'current' })
  // The parameters travel in the address, and the form's own fields such as the plate are not
  // among them.
  await expect
    .poll(() => moves)
    .toEqual(['/web/dispatcher--/menu?post=false&target=current&cid=7&componentName=a.page&action=submit'])
  expect(zavInstance.submit).not.toHaveBeenCalled()
})

test('the page stays when its form is refused, or is posted in the background', async () => {
  answer = () => new Response('Locked', { status: 423 })
  zavInstance.menuClick({ post: true, target: 'next' })
  // Waiting for the refusal keeps the first request from getting the second reply, and fixes the
  // order in `requests`.
  await expect.poll(panelText).toContain('Locked. (423)')
  answer = () => new Response('/next')
  zavInstance.menuClick({ post: true, target: 'current', useAjaxNoRefresh: true })
  await expect.poll(panelText).toContain('Saved')
  // In the background the target goes into the address and the form into the body. The reply names
  // an address, yet nobody goes there.
  expect([requests[1]!.query.get('target'), requests[1]!.fields.get('plate'), moves]).toEqual(['current', "A&'1", []])
})

test('only a link to a dashboard leaves for another site', () => {
  zavInstance.logoutAndDashboard = vi.fn()
  // The first link lacks the word, the second has it but no web address, and only the third has
  // both.
  for (const link of ['https://a.example/', 'httpx:dashboard', 'https://a.example/dashboard'])
    zavInstance.menuClick({ link })
  expect(zavInstance.logoutAndDashboard).toHaveBeenCalledExactlyOnceWith('https://a.example/dashboard')
  expect(moves).toEqual([])
})

test('the page flow takes up a step that waits for the save, but not after that has failed', async () => {
  // It never calls back, so the step stays waiting for the save.
  zavInstance.submit = () => {}
  zavInstance.menuClick({ post: true, target: 'waiting' })
  zavInstance.navigateTo('other')
  // The one move belongs to the waiting step: "other" doesn't appear among the requests until the
  // second half.
  await expect.poll(() => moves).toHaveLength(1)

  zavInstance.menuClick({ post: true, target: 'unsaved' })
  // A reported failure drops the waiting step, so the next `navigateTo` goes to its own target.
  zavInstance.showExceptions('Not saved')
  // Without a component name of the page, the one given to `navigateTo` is sent.
  zavInstance.pageComponentName = undefined
  zavInstance.navigateTo('other', 'b.flow')
  await expect.poll(() => moves).toHaveLength(2)
  expect(sent()).toMatchObject([
    { action: 'submit', target: 'waiting' },
    { action: 'navigatePageflow', componentName: 'b.flow', caller: 'view', target: 'other' },
  ])
})

function drawPage(): void {
  const submenu = { id: 'sub', entries: [{ id: 'inner', label: 'Inner' }] }
  const entries = [
    { id: 'first', label: 'First', click: ['page.leave', 'one'] },
    { id: 'second', label: 'Second', submenu },
  ]
  // Chapter "a" leaves `open` out and starts open; "b" starts closed.
  const chapters = [
    { id: 'a', title: 'A' },
    { id: 'b', title: 'B', open: false },
  ]
  const data = { title: 'Page', chapters, mainMenu: { id: 'ulMainMenu', entries } } as unknown as PageData
  drawFrame(data)
  showInArticle(main(data))
}

test('a menu entry can be hidden and disabled, each without the other', async () => {
  drawPage()
  const entry = byId('first')
  zavInstance.toggleMenuEntryVisibility([entry], true, false)
  // Without the third argument the entry stays disabled from the call before.
  zavInstance.toggleMenuEntryVisibility([entry], false)
  entry.click()
  expect([entry.checkVisibility(), entry.getAttribute('disabled'), entry.firstElementChild!.className]).toEqual([
    false,
    'disabled',
    'menuBarItemLabelItemLabel-dis',
  ])
  zavInstance.toggleMenuEntryVisibility([entry], true, true)
  entry.click()
  await expect.poll(() => moves).toHaveLength(1)
  // Exactly one request, so the click on the disabled entry sent none.
  expect(sent()).toMatchObject([{ target: 'one' }])
})

test('in the drop-down menu the submenu follows the pointer', async () => {
  drawPage()
  zavInstance.expandAimMenu()
  expect(document.getElementById('rightMenu')).toBeNull()
  await userEvent.hover(byId('second'))
  await expect.poll(() => byId('sub').style.display).toBe('block')
  await userEvent.hover(byId('first'))
  // Changing rows takes the crossing time, so the submenu closes with a delay.
  await expect.poll(() => byId('sub').style.display).toBe('none')
  expect([...document.querySelectorAll('.maintainHover')]).toEqual([byId('first')])
})

test('chapters open, close and move, and the server is told', async () => {
  drawPage()
  for (const id of ['a', 'b']) byId(id).querySelector('button')!.click()
  expect([chapterBody('a')!.hidden, chapterBody('b')!.hidden, location.hash]).toEqual([true, false, '#anchor_b'])

  zavInstance.chapterSort()
  expect(byId('chapters').className).toContain('ui-sortable')
  const handle = byId('b').querySelector<HTMLElement>('.chapterDD')!
  // Text gives the handle an area that the pointer can hit.
  handle.textContent = 'move'
  await userEvent.hover(handle)
  // Dragging works only once the list has its `Sortable` instance, which may come later than the
  // call.
  await expect.poll(() => Sortable.get(byId('chapters'))).toBeTruthy()
  // One pixel below the upper edge of "a" is in its top half, so "b" lands before it.
  await userEvent.dragAndDrop(handle, byId('a'), { targetPosition: { x: 20, y: 1 }, steps: 5 })
  await expect.poll(() => requests[2]?.fields.getAll('chapters[]')).toEqual(['b', 'a'])
  // A chapter sends the state it had before the click: "a" was open and sends "true". Panels,
  // tested below, send the new state.
  expect(sent()).toMatchObject([
    { action: 'toggleChapter', page: 'view', chapterId: 'a', open: 'true' },
    { action: 'toggleChapter', chapterId: 'b', open: 'false' },
    { action: 'setChapterOrder', page: 'view' },
  ])
})

test('a panel fetches its content once, and reports its state from then on', async () => {
  // The content holds only a blank, which still counts as not fetched.
  document.body.innerHTML = `<div><div class="icePnlClpsblColpsdHdr"><div><button></button></div></div>
    <div class="icePnlClpsblCnt" hidden> </div></div>`
  const button = document.querySelector('button')!
  const content = document.querySelector<HTMLElement>('.icePnlClpsblCnt')!
  answer = () => new Response('<input name="a" onfocus="run()">')
  await new Promise<void>((resolve) => zavInstance.togglePanel(button, 'p', null, resolve))
  // The handler in the fetched markup is gone, so it can't run.
  expect([content.hidden, content.innerHTML]).toEqual([false, '<input name="a">'])
  // The panel is already open, so this changes nothing and sends nothing; the list of requests
  // below has no entry for it.
  zavInstance.showPanel(button, 'p')
  zavInstance.togglePanel(button, 'p')
  expect(content.hidden).toBe(true)
  zavInstance.showPanel(button, 'p')
  expect(content.hidden).toBe(false)
  expect(sent().map(({ action, open }) => [action, open])).toEqual([
    ['getChapterHTML', undefined],
    ['toggleChapter', 'false'],
    ['toggleChapter', 'true'],
  ])
})

/*
 * Checks how outside markup reaches the page: plain lines at once, other markup through a
 * placeholder until the cleaner has loaded, and links with a window of their own where they lead
 * to another site.
 */
import { expect, test } from 'vitest'
import { cleanMarkup } from './cleanMarkup.ts'
import { cleanOnDemand } from './cleanOnDemand.ts'
import { markup, setMarkup } from './markup.ts'

test('lines of text are there at once; other markup follows, cleaned', async () => {
  const texts = ['A &lt;b&gt;<br>Kiel', '<b title="x">Bold</b><br onclick="alert(1)">']
  setMarkup(document.body, markup`${texts.map((text) => markup`<p>${cleanOnDemand(text)}</p>`)}`)
  const shown = () => [...document.querySelectorAll('p')].map(({ innerHTML }) => innerHTML)
  // Until the cleaner arrives, the second text is only the value of a data-unclean attribute, so
  // no element has its onclick.
  expect([shown()[0], document.querySelector('[onclick]')]).toEqual([texts[0], null])
  await expect.poll(shown, { timeout: 15_000 }).toEqual([texts[0], '<b title="x">Bold</b><br>'])
  // The cleaner is loaded by now, so the same function returns cleaned markup directly.
  expect(String(cleanOnDemand('<i onclick="alert(1)">Now</i>'))).toBe('<i>Now</i>')
})

// "#place" resolves to the page's own address and protocol; only the text of its href keeps it
// from opening a window.
test.each([
  ['https://example.org/sign-in', '_blank'],
  ['//example.org', '_blank'],
  ['#place', ''],
  ['mailto:a@example.org', ''],
])('a link to %s in outside markup leaves the page where it is', (address, target) => {
  const markupOf = (options?: object) => String(cleanMarkup(`<a href="${address}">Open</a>`, options))
  document.body.innerHTML = markupOf()
  const link = document.querySelector('a')!
  expect([link.getAttribute('href'), link.target]).toEqual([address, target])
  // What a user has typed is stored as it was.
  expect(markupOf({ isShown: false })).toBe(`<a href="${address}">Open</a>`)
})

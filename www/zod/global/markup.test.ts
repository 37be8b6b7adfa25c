/*
 * Checks what `markup`, `attribute` and `action` write for values that contain markup characters.
 */
import { expect, test } from 'vitest'
import { action } from './actions.ts'
import { attribute, markup } from './markup.ts'

test('values are escaped, markup and lists of it are not', () => {
  const rows = ['a & b', '<i>'].map((name) => markup`<li>${name}</li>`)
  // Zero is a value and gets written, while null and false vanish. The title is escaped once only,
  // because `attribute` already gives markup.
  expect(String(markup`<ul${attribute('title', 'say "hi"')}>${rows}${null}${false}${0}</ul>`)).toBe(
    '<ul title="say &quot;hi&quot;"><li>a &amp; b</li><li>&lt;i&gt;</li>0</ul>',
  )
})

test('the arguments of an action survive the attribute', () => {
  expect(String(action('tab.open', 'a"b', 3))).toBe(' data-action="tab.open" data-args="[&quot;a\\&quot;b&quot;,3]"')
})

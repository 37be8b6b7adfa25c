import { expect, test } from 'vitest'
import { writePdf } from './document.ts'
import { markupContent } from './markup.ts'
import { readPdf } from './testing/readPdf.ts'

test.each([
  ['<p>A &amp; B &#60;i&#x3e; <strong>bold</strong> 1 < 2</p>', 'A & B <i> bold 1 < 2'],
  ['<ol><li>one</li><li>two<ul><li>inner</li></ul></li></ol>', /one.*two.*inner/],
  ['<table><tr><td colspan="2">a</td><td rowspan="9">b</td></tr><tr><td>c</td></tr><tr></tr></table>', 'a b c'],
  ['<table></table><ul></ul></b><p title="a > b">open <em>end', 'open end'],
  ['<script>run()</script><!-- note -->seen<style>p {}</style>', 'seen'],
  ['<img src="http://localhost:1/a.png" alt="Door"><img src="/etc/hosts">', 'Door'],
  [`${'<div>'.repeat(5000)}deep`, 'deep'],
])('letter %# gets on paper with all its words, and nothing else', async (markup, words) => {
  const sections = [{ title: 'Title', content: [markupContent(markup)] }]
  const [sheet] = await readPdf(await writePdf({ language: 'en', sender: 'Sender', reference: '', sections }))
  const text = /^Title (.*) Sender/.exec(sheet!)![1]
  expect(text).toEqual(typeof words === 'string' ? words : expect.stringMatching(words))
})

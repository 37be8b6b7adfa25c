/*
 * Checks documents and the records around them: typing by envelope, placeholders, document lists,
 * e-mail labels and file entries. A recurring point is ownership, since a document writes into the
 * record it was given while a file entry works on a copy until `replaceJSON` hands it the record
 * itself.
 */
import { expect, it } from 'vitest'
import { Document, DocumentsList } from './document.ts'
import { EmailContainer } from './emailContainer.ts'
import { FileEntry, FilesList } from './fileEntry.ts'

it('types a document by its envelope and shares its record', () => {
  const record = { id: 'd', key: 'k' }
  // Without an envelope the type stays undefined, which differs from the null that an empty
  // envelope gives.
  const untyped = new Document(record)
  expect([untyped.isGenerated, untyped.getType(), untyped.isType('PHOTO')]).toEqual([undefined, undefined, false])
  // The second document wraps the same record, so the state it sets shows up in `record`.
  const typed = new Document(record, { type: 'PHOTO' }).setState('READY')
  expect([typed.isGenerated, typed.isType('PHOTO'), record]).toEqual([
    false,
    true,
    { id: 'd', key: 'k', state: 'READY' },
  ])
  expect(new Document({}, {}).getType()).toBeNull()
})

it.each([
  ['', undefined, false],
  ['PHOTO', undefined, true],
  ['PHOTO', 'PHOTO', true],
  ['PHOTO', 'OTHER', false],
])('with the code "%s" stands for documents of %s: %s', (code, category, expected) => {
  // Without a category any non-empty code counts; with one, the code must equal it.
  expect(new Document({ placeholder_category_code: code }).isPlaceholder(category)).toBe(expected)
})

it('reads the properties of a placeholder link', () => {
  // A path that leads nowhere gives null, as do absent properties, but a stored 0 comes through
  // because the fallback is `??`.
  const read = (properties: string | undefined, path: string): unknown =>
    new Document().getPlaceholderLinkReadonlyPropertiesProperty({ link: '', name: '', properties }, path)
  const properties = '{"print":{"copies":0}}'
  expect([read(undefined, 'a'), read(properties, 'a.b'), read(properties, 'print.copies')]).toEqual([null, null, 0])
  // Broken JSON is not turned into null; the parse error reaches the caller.
  expect(() => read('{', 'a')).toThrow(SyntaxError)
})

it('keeps documents in a list', () => {
  const list = new DocumentsList()
  expect(list.hasDocumentByKey('k')).toBe(false)
  list.addDocument(new Document({ key: 'k' }))
  expect([list.hasDocumentByKey('k'), list.removeDocument(0).getDocuments()]).toEqual([true, []])
})

it('writes e-mail addresses behind their label', () => {
  const record = { label: 'Ann', email_addresses: ['a@x.example', 'b@x.example'] }
  // Without addresses the label stands alone, with no empty brackets.
  expect(new EmailContainer(record).getAsString()).toBe('Ann (a@x.example; b@x.example)')
  expect(new EmailContainer({ label: 'Ann' }).getAsString()).toBe('Ann')
})

it('keeps a copy of a file record until it is given the record itself', () => {
  const record = { id: 'f', meta: { title: 'a' } }
  // The merge changes the entry's title to "b" while the caller's record keeps "a".
  const entry = new FileEntry(record, { type: 'PHOTO' }).mergeJSON({ meta: { title: 'b' } })
  expect([record.meta.title, entry.getProperty('meta'), entry.isType('PHOTO')]).toEqual(['a', { title: 'b' }, true])
  expect(entry.replaceJSON(record).getJSON()).toBe(record)
  // Without a key path the entry is listed under its id, "f".
  expect(new FilesList().appendItem(entry).getListAsObject()).toEqual({ f: record })
})

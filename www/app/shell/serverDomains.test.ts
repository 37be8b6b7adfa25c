/*
 * Runs isServerDomain over a table; port 99999 fits its pattern and fails only in URL.canParse,
 * being above 65535.
 */
import { expect, test } from 'vitest'
import { isServerDomain } from './serverDomains.ts'

test.each([
  ['claims.example', true],
  ['localhost:8080', true],
  ['claims.example:99999', false],
  ['claims.example/path', false],
  ['user@claims.example', false],
  ['claims.example?x', false],
  ['', false],
])('server domain %s', (domain, valid) => expect(isServerDomain(domain)).toBe(valid))

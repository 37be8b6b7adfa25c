/*
 * Checks that `areaServices` builds an area's services once for each app, even when one area asks
 * for another's.
 */
import { expect, test } from 'vitest'
import { createServices } from '../services.ts'
import { testPlatform } from '../testing/platform.ts'
import { areaServices } from './areaServices.ts'

test('an app has the services of an area once, whoever asks for them; another app has its own', () => {
  const withPhotos = areaServices(() => ({ album: {} }))
  const withDamage = areaServices((common) => ({ report: { album: withPhotos(common).album } }))
  const [app, other] = [createServices(testPlatform([])), createServices(testPlatform([]))]
  // `withPhotos` receives a widened copy here, not `app` itself; the album is still found because
  // both hold the same state.
  const { report, album, server } = withPhotos(withDamage(app))
  expect(report.album).toBe(album)
  expect(withPhotos(app).album).toBe(album)
  expect(server).toBe(app.server)
  expect(withPhotos(other).album).not.toBe(album)
})

import { execFileSync } from 'node:child_process'
import { globSync, mkdirSync, mkdtempSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { beforeAll, expect, test } from 'vitest'
import { oldestBrowsers } from '../oldestBrowsers.ts'
import { completeAndroid } from './android.ts'
import { completeIos } from './ios.ts'
import { drawPictures } from './pictures.ts'
import { releaseOf } from './release.ts'

const templates = fileURLToPath(new URL('../../node_modules/@capacitor/cli/assets/', import.meta.url))
const folder = mkdtempSync(join(tmpdir(), 'shells-'))
const read = (path: string): string => readFileSync(join(folder, path), 'utf8')
const allTexts = (): string[] =>
  globSync('**/*.{plist,strings,swift,pbxproj,xml,gradle}', { cwd: folder })
    .toSorted()
    .map((name) => name + read(name))

async function complete(version: string): Promise<void> {
  const release = releaseOf(version)
  await completeIos(join(folder, 'ios'), release)
  await completeAndroid(join(folder, 'android'), release, '#123456')
}

beforeAll(async () => {
  for (const [platform, template] of [
    ['ios', 'ios-spm-template'],
    ['android', 'android-template'],
  ] as const) {
    mkdirSync(join(folder, platform))
    execFileSync('tar', ['xzf', `${templates}${template}.tar.gz`, '-C', join(folder, platform)])
  }
  await complete('1.2.3')
})

test('iOS has a reason for all that the app asks for, in the six languages of the app', () => {
  const asked = ['Camera', 'Microphone', 'PhotoLibrary', 'PhotoLibraryAdd', 'LocationWhenInUse']
  const reasons = asked.map((name) => `NS${name}UsageDescription`)
  const info = read('ios/App/App/Info.plist')
  expect(reasons.filter((key) => !new RegExp(`<key>${key}</key>\\s*<string>\\w`).test(info))).toEqual([])
  const project = read('ios/App/App.xcodeproj/project.pbxproj')
  for (const language of ['en', 'de', 'fr', 'hu', 'ru', 'uk']) {
    const path = `${language}.lproj/InfoPlist.strings`
    expect(project).toContain(`path = ${path};`)
    expect(reasons.filter((key) => !read(`ios/App/App/${path}`).includes(`${key} = "`))).toEqual([])
  }
})

test('no shell installs where the app can not run, and each has the version of the app', () => {
  const project = read('ios/App/App.xcodeproj/project.pbxproj')
  const valuesOf = (name: string) =>
    new Set([...project.matchAll(new RegExp(`${name} = (.*);`, 'g'))].map(([, value]) => value))
  expect(valuesOf('IPHONEOS_DEPLOYMENT_TARGET')).toEqual(new Set([oldestBrowsers.safari]))
  expect(valuesOf('MARKETING_VERSION')).toEqual(new Set(['1.2.3']))
  expect(read('android/app/build.gradle')).toMatch(/versionCode 1002003\s+versionName "1\.2\.3"/)
})

test('stored work stays out of the backups, and Android lets the app ask for the location', () => {
  expect(read('ios/App/App/AppDelegate.swift')).toContain('values.isExcludedFromBackup = true')
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  expect(manifest).toContain('android:allowBackup="false"')
  expect(manifest).toContain('android:dataExtractionRules="@xml/backup_rules"')
  expect(manifest).toContain('ACCESS_FINE_LOCATION')
})

test('a second run changes only the version', async () => {
  const before = allTexts()
  await complete('1.2.3')
  expect(allTexts()).toEqual(before)
  await complete('1.3.0')
  expect(allTexts()).not.toEqual(before)
})

test("the app's icon takes the place of every picture, in its size", async () => {
  const paths = globSync('{ios,android}/**/*.png', { cwd: folder })
  const look = (path: string) => sharp(join(folder, path)).metadata()
  const sizeOf = async (path: string) => [(await look(path)).width, (await look(path)).height]
  const [pictures, sizes] = [paths.map((path) => read(path)), await Promise.all(paths.map(sizeOf))]
  await drawPictures(folder)
  expect(paths.filter((path, index) => read(path) === pictures[index])).toEqual([])
  expect(await Promise.all(paths.map(sizeOf))).toEqual(sizes)
  const [icon] = paths.filter((path) => path.includes('AppIcon'))
  expect((await look(icon!)).hasAlpha).toBe(false)
})

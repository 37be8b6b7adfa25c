/*
 * Unpacks the project templates that come with Capacitor into a temporary folder, completes them
 * as for a release, and checks the files that result. Neither Xcode nor Android Studio takes part:
 * texts are compared as texts, and pictures by their data. All tests share the one folder and
 * build on each other in the order written. The first ones read what `beforeAll` made for version
 * 1.2.3; the later ones raise the version, rename the app, and at last replace the pictures.
 */
import { execFileSync } from 'node:child_process'
import { globSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { oldestBrowsers } from '../oldestBrowsers.ts'
import { completeAndroid } from './android.ts'
import { completeIos } from './ios.ts'
import { drawPictures } from './pictures.ts'
import { buildOf } from './release.ts'

const templates = fileURLToPath(new URL('../../node_modules/@capacitor/cli/assets/', import.meta.url))
const folder = mkdtempSync(join(tmpdir(), 'shells-'))
const read = (path: string): string => readFileSync(join(folder, path), 'utf8')
/**
 * The name stands before the content, so a file that is added, lost or renamed shows up as a
 * difference too. Sorting makes two of these lists comparable.
 */
const allTexts = (): string[] =>
  globSync('**/*.{plist,strings,swift,pbxproj,xml,gradle}', { cwd: folder })
    .toSorted()
    .map((name) => name + read(name))

/**
 * The colour is fixed, since the pictures, from which it is otherwise read, are drawn only in the
 * last test.
 */
async function complete(version: string, id = 'org.example.claims', name = 'Claims'): Promise<void> {
  const release = { id, name, version, build: buildOf(version) }
  await completeIos(join(folder, 'ios'), release)
  await completeAndroid(join(folder, 'android'), release, '#123456')
}

beforeAll(async () => {
  for (const [platform, template] of [
    ['ios', 'ios-spm-template'],
    ['android', 'android-template'],
  ] as const) {
    // `tar -C` changes into this folder and doesn't make it.
    mkdirSync(join(folder, platform))
    execFileSync('tar', ['xzf', `${templates}${template}.tar.gz`, '-C', join(folder, platform)])
  }
  await complete('1.2.3')
})
afterAll(() => rmSync(folder, { recursive: true }))

test('iOS has a reason for all that the app asks for, in the six languages of the app', () => {
  const asked = ['Camera', 'Microphone', 'PhotoLibrary', 'PhotoLibraryAdd', 'LocationWhenInUse']
  const reasons = asked.map((name) => `NS${name}UsageDescription`)
  const info = read('ios/App/App/Info.plist')
  // Collects the keys that fail, so that the message names them. The `\w` refuses an empty text.
  expect(reasons.filter((key) => !new RegExp(`<key>${key}</key>\\s*<string>\\w`).test(info))).toEqual([])
  const project = read('ios/App/App.xcodeproj/project.pbxproj')
  for (const language of ['en', 'de', 'fr', 'hu', 'ru', 'uk']) {
    const path = `${language}.lproj/InfoPlist.strings`
    expect(project).toContain(`path = ${path};`)
    // Here only the beginning of the line is looked for: `\w` wouldn't match a Cyrillic letter.
    expect(reasons.filter((key) => !read(`ios/App/App/${path}`).includes(`${key} = "`))).toEqual([])
  }
})

test('no shell installs where the app can not run, and each has the version of the app', () => {
  const project = read('ios/App/App.xcodeproj/project.pbxproj')
  // The project file repeats a setting for each of its configurations. A set with a single value
  // shows that they all agree.
  const valuesOf = (name: string) =>
    new Set([...project.matchAll(new RegExp(`${name} = (.*);`, 'g'))].map(([, value]) => value))
  expect(valuesOf('IPHONEOS_DEPLOYMENT_TARGET')).toEqual(new Set([oldestBrowsers.safari]))
  expect(valuesOf('MARKETING_VERSION')).toEqual(new Set(['1.2.3']))
  // 1 × 1,000,000 + 2 × 1000 + 3 is 1002003.
  expect(read('android/app/build.gradle')).toMatch(/versionCode 1002003\s+versionName "1\.2\.3"/)
})

test('stored work stays out of the backups, and Android lets the app ask for the location', () => {
  expect(read('ios/App/App/AppDelegate.swift')).toContain('values.isExcludedFromBackup = true')
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  expect(manifest).toContain('android:allowBackup="false"')
  expect(manifest).toContain('android:dataExtractionRules="@xml/backup_rules"')
  expect(manifest).toContain('ACCESS_FINE_LOCATION')
})

test("Apple's shop finds the reasons for what the plug-ins use", () => {
  // With the comma it is the line in the list of resources; the definition of the entry has ` = {`
  // there.
  expect(read('ios/App/App.xcodeproj/project.pbxproj')).toContain('/* PrivacyInfo.xcprivacy in Resources */,')
  const manifest = read('ios/App/App/PrivacyInfo.xcprivacy')
  for (const plugin of ['filesystem', 'preferences']) {
    const guide = readFileSync(new URL(`../../node_modules/@capacitor/${plugin}/README.md`, import.meta.url), 'utf8')
    // The guide of each plug-in shows the entry that it needs. `[^]` matches line breaks too, and
    // the match ends at the first `</dict>`.
    const [wanted] = /<dict>\s*<key>NSPrivacyAccessedAPIType<[^]*?<\/dict>/.exec(guide)!
    // Comments and white space go, since the guide may indent differently from our file.
    const plain = (xml: string) => xml.replaceAll(/<!--.*?-->|\s/g, '')
    expect(plain(manifest)).toContain(plain(wanted))
  }
})

test('a second run changes only the version', async () => {
  const before = allTexts()
  await complete('1.2.3')
  // Holds only if each step sees what it did before, instead of adding it again.
  expect(allTexts()).toEqual(before)
  await complete('1.3.0')
  // Shows that the comparison does notice a change.
  expect(allTexts()).not.toEqual(before)
})

test('the projects follow a new id and name, and keep what was set in them by hand', async () => {
  // Replaces the first match only. So one configuration gets the id with `.trial`, and the other
  // keeps the old one.
  const change = (path: string, from: string | RegExp, to: string) =>
    writeFileSync(join(folder, path), read(path).replace(from, to))
  const [project, gradle] = ['ios/App/App.xcodeproj/project.pbxproj', 'android/app/build.gradle']
  const [info, german] = ['ios/App/App/Info.plist', 'ios/App/App/de.lproj/InfoPlist.strings']
  await complete('2.0.0')
  // Above the 2000000 that version 2.0.0 gives, as if the same version were uploaded again.
  change(project, /CURRENT_PROJECT_VERSION = \d+/, 'CURRENT_PROJECT_VERSION = 2000007')
  change(project, /PRODUCT_BUNDLE_IDENTIFIER = [^;]+/, 'PRODUCT_BUNDLE_IDENTIFIER = com.north.claims.trial')
  change(gradle, /versionCode \d+/, 'versionCode 2000007')
  change(info, 'You take photos', 'We take photos')
  change(german, 'Sie fotografieren', 'Wir fotografieren')

  await complete('2.0.0', 'com.north.claims', "North's claims & more")
  // `com.north.claims.trial` goes on behind the new id and stays, while `org.example.claims`
  // doesn't and is replaced.
  expect(read(project).match(/(?<=PRODUCT_BUNDLE_IDENTIFIER = )[^;]+/g)).toEqual([
    'com.north.claims.trial',
    'com.north.claims',
  ])
  expect(read(project)).toContain('CURRENT_PROJECT_VERSION = 2000007;')
  expect(read(gradle)).toMatch(/applicationId "com\.north\.claims"[^]*versionCode 2000007/)
  // Android needs a backslash before the apostrophe, besides the `&amp;` of XML; the property list
  // below needs only the latter.
  expect(read('android/app/src/main/res/values/strings.xml')).toContain(">North\\'s claims &amp; more<")
  expect(read(info)).toMatch(/>North's claims &amp; more<[^]*We take photos/)
  expect(read(german)).toContain('Wir fotografieren')

  await complete('2.1.0', 'com.north.claims')
  // Version 2.1.0 gives 2001000, more than the 2000007 set by hand, so the number follows the
  // version again.
  expect(read(gradle)).toContain('versionCode 2001000')
})

test("the app's icon takes the place of every picture, in its size", async () => {
  const paths = globSync('{ios,android}/**/*.png', { cwd: folder })
  const look = (path: string) => sharp(join(folder, path)).metadata()
  const sizeOf = async (path: string) => [(await look(path)).width, (await look(path)).height]
  // Both are taken before drawing, as `drawPictures` overwrites the files.
  const [pictures, sizes] = [paths.map((path) => read(path)), await Promise.all(paths.map(sizeOf))]
  await drawPictures(folder)
  // A picture whose path fits none of the kinds would stay untouched and be named here.
  expect(paths.filter((path, index) => read(path) === pictures[index])).toEqual([])
  expect(await Promise.all(paths.map(sizeOf))).toEqual(sizes)
  const [icon] = paths.filter((path) => path.includes('AppIcon'))
  // Asks for the channel itself, which a PNG can have even when every pixel is opaque.
  expect((await look(icon!)).hasAlpha).toBe(false)
})

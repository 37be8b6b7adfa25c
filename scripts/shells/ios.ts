/** What the app needs in the project that Capacitor makes for Xcode. Each step can be repeated. */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { oldestBrowsers } from '../oldestBrowsers.ts'
import type { Release } from './release.ts'
import { insertBefore, rewrite } from './textFiles.ts'
import { languages, usageTexts } from './usageTexts.ts'

const stringsName = 'InfoPlist.strings'
/** Ids of the entries in the project file, unique there. */
const idOf = (index: number): string => `C1A1350000000000000000${index.toString(16).toUpperCase().padStart(2, '0')}`
const [group, resource] = [idOf(0), idOf(1)]

/** iOS takes the texts from here when the device's language has no file. */
export function withUsageTexts(info: string): string {
  let completed = info
  for (const [key, { en }] of Object.entries(usageTexts)) {
    const entry = `<key>${key}</key>\n\t<string>${en}</string>`
    const known = new RegExp(`<key>${key}</key>\\s*<string>[^<]*</string>`)
    completed = known.test(completed)
      ? completed.replace(known, entry)
      : insertBefore(completed, '</dict>\n</plist>', `\t${entry}\n`)
  }
  return completed
}

export const stringsOf = (language: (typeof languages)[number]): string =>
  Object.entries(usageTexts)
    .map(([key, texts]) => `${key} = ${JSON.stringify(texts[language])};\n`)
    .join('')

/** The files of the languages belong to the project only when it lists them. */
function withLanguages(project: string): string {
  if (project.includes(`/* ${stringsName} */`)) return project
  const fileOf = (language: string): string => idOf(2 + languages.indexOf(language as 'en'))
  const references = languages.map(
    (name) =>
      `\t\t${fileOf(name)} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.plist.strings; name = ${name}; path = ${name}.lproj/${stringsName}; sourceTree = "<group>"; };\n`,
  )
  const children = languages.map((name) => `\t\t\t\t${fileOf(name)} /* ${name} */,\n`)
  const additions: [before: string | RegExp, text: string][] = [
    [
      '/* End PBXBuildFile section */',
      `\t\t${resource} /* ${stringsName} in Resources */ = {isa = PBXBuildFile; fileRef = ${group} /* ${stringsName} */; };\n`,
    ],
    ['/* End PBXFileReference section */', references.join('')],
    [
      '/* End PBXVariantGroup section */',
      `\t\t${group} /* ${stringsName} */ = {\n\t\t\tisa = PBXVariantGroup;\n\t\t\tchildren = (\n${children.join('')}\t\t\t);\n\t\t\tname = ${stringsName};\n\t\t\tsourceTree = "<group>";\n\t\t};\n`,
    ],
    [/\t+\w+ \/\* Info\.plist \*\/,\n/, `\t\t\t\t${group} /* ${stringsName} */,\n`],
    [/\t+\w+ \/\* Assets\.xcassets in Resources \*\/,\n/, `\t\t\t\t${resource} /* ${stringsName} in Resources */,\n`],
    [
      /\t+Base,\n/,
      languages
        .filter((name) => name !== 'en')
        .map((name) => `\t\t\t\t${name},\n`)
        .join(''),
    ],
  ]
  return additions.reduce((text, [before, added]) => insertBefore(text, before, added), project)
}

export const completedProject = (project: string, { version, build }: Release): string =>
  withLanguages(project)
    .replaceAll(/(IPHONEOS_DEPLOYMENT_TARGET = )[^;]+/g, `$1${oldestBrowsers.safari}`)
    .replaceAll(/(MARKETING_VERSION = )[^;]+/g, `$1${version}`)
    .replaceAll(/(CURRENT_PROJECT_VERSION = )[^;]+/g, `$1${build}`)

/** The web view's database holds the files that are not sent yet. */
const withoutBackup = (delegate: string): string =>
  delegate.includes('isExcludedFromBackup')
    ? delegate
    : insertBefore(
        delegate,
        /\n *return true\n/,
        `
        let library = FileManager.default.urls(for: .libraryDirectory, in: .userDomainMask)[0]
        var webData = library.appendingPathComponent("WebKit", isDirectory: true)
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        try? FileManager.default.createDirectory(at: webData, withIntermediateDirectories: true)
        try? webData.setResourceValues(values)`,
      )

export async function completeIos(folder: string, release: Release): Promise<void> {
  await rewrite(join(folder, 'App/App/Info.plist'), withUsageTexts)
  await rewrite(join(folder, 'App/App.xcodeproj/project.pbxproj'), (project) => completedProject(project, release))
  await rewrite(join(folder, 'App/App/AppDelegate.swift'), withoutBackup)
  for (const language of languages) {
    const own = join(folder, `App/App/${language}.lproj`)
    await mkdir(own, { recursive: true })
    await writeFile(join(own, stringsName), stringsOf(language))
  }
}

/** What the app needs in the project that Capacitor makes for Xcode. Each step can be repeated. */
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { oldestBrowsers } from '../oldestBrowsers.ts'
import { later, type Release } from './release.ts'
import { escaped, insertBefore, rewrite, writeNew } from './textFiles.ts'
import { languages, usageTexts } from './usageTexts.ts'

const stringsName = 'InfoPlist.strings'
const privacyName = 'PrivacyInfo.xcprivacy'
/** Ids of the entries in the project file, unique there. */
const idOf = (index: number): string => `C1A1350000000000000000${index.toString(16).toUpperCase().padStart(2, '0')}`
/**
 * The last two digits tell our ids apart. 0 and 1 are the group of the texts and its entry among
 * the resources; the languages follow from 2.
 */
const [group, resource] = [idOf(0), idOf(1)]
/**
 * 32 and 33 end in `20` and `21`. That leaves 2 to 31 for the languages, so a thirty-first one
 * would take the id of the privacy file.
 */
const [privacy, privacyResource] = [idOf(32), idOf(33)]

/** iOS takes the texts from here when the device's language has no file. */
const withUsageTexts = (info: string): string =>
  Object.entries(usageTexts)
    .filter(([key]) => !info.includes(`<key>${key}</key>`))
    .reduce(
      (text, [key, { en }]) =>
        insertBefore(text, '</dict>\n</plist>', `\t<key>${key}</key>\n\t<string>${en}</string>\n`),
      info,
    )

/**
 * The replacement is a function, since a `$` in the app's name would have a meaning of its own in
 * a replacement string.
 */
const withName = (info: string, name: string): string =>
  info.replace(/(<key>CFBundleDisplayName<\/key>\s*<string>)[^<]*/, (_, before: string) => before + escaped(name))

/** What Apple's shop wants a reason for: the dates of our own files, and the settings. */
const reasons = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }
/**
 * Each reason becomes one `<dict>`; `FileTimestamp`, for example, is written as
 * `NSPrivacyAccessedAPICategoryFileTimestamp`.
 */
const privacyManifest = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>NSPrivacyAccessedAPITypes</key>
	<array>
${Object.entries(reasons)
  .map(
    ([kind, reason]) => `\t\t<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${kind}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>
				<string>${reason}</string>
			</array>
		</dict>
`,
  )
  .join('')}\t</array>
</dict>
</plist>
`

/**
 * One line for each text, as in `NSCameraUsageDescription = "...";`. `JSON.stringify` adds the
 * quotation marks and escapes those within the text.
 */
const stringsOf = (language: (typeof languages)[number]): string =>
  Object.entries(usageTexts)
    .map(([key, texts]) => `${key} = ${JSON.stringify(texts[language])};\n`)
    .join('')

/**
 * Pairs of a place in the project file and the text that goes in front of it.
 */
type Additions = [before: string | RegExp, text: string][]
/**
 * The comma right after the comment picks the line in the list of a group. The definition of the
 * same file goes on with ` = {` there and doesn't match.
 */
const besideInfo = /\t+\w+ \/\* Info\.plist \*\/,\n/
/**
 * Likewise the line in the list of resources, not the definition of its entry.
 */
const besideAssets = /\t+\w+ \/\* Assets\.xcassets in Resources \*\/,\n/

/**
 * Each addition works on the result of the one before, so several may go in front of the same
 * line.
 */
const withAll = (project: string, additions: Additions): string =>
  additions.reduce((text, [before, added]) => insertBefore(text, before, added), project)

/** A file belongs to the app only when the project lists it. */
function withPrivacy(project: string): string {
  // The name in a comment is the sign of an earlier run. Without this check a second run would
  // list the file twice under the same ids.
  if (project.includes(`/* ${privacyName} */`)) return project
  // The four places depend on each other by id: the entry for the build points to the file, the
  // group shows the file, and the list of resources names the entry.
  return withAll(project, [
    [
      '/* End PBXBuildFile section */',
      `\t\t${privacyResource} /* ${privacyName} in Resources */ = {isa = PBXBuildFile; fileRef = ${privacy} /* ${privacyName} */; };\n`,
    ],
    [
      '/* End PBXFileReference section */',
      `\t\t${privacy} /* ${privacyName} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${privacyName}; sourceTree = "<group>"; };\n`,
    ],
    [besideInfo, `\t\t\t\t${privacy} /* ${privacyName} */,\n`],
    [besideAssets, `\t\t\t\t${privacyResource} /* ${privacyName} in Resources */,\n`],
  ])
}

function withLanguages(project: string): string {
  // As with the privacy file, a project that has the texts is left as it is.
  if (project.includes(`/* ${stringsName} */`)) return project
  // The id follows from the place in `languages`: the first has 2, the third has 4.
  const fileOf = (language: (typeof languages)[number]): string => idOf(2 + languages.indexOf(language))
  const references = languages.map(
    (name) =>
      `\t\t${fileOf(name)} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.plist.strings; name = ${name}; path = ${name}.lproj/${stringsName}; sourceTree = "<group>"; };\n`,
  )
  // The same ids as in `references`, or the group would point to files that the project doesn't
  // define.
  const children = languages.map((name) => `\t\t\t\t${fileOf(name)} /* ${name} */,\n`)
  // Xcode treats the translations as one resource: a variant group has a file for each language as
  // its children, and the build names only the group. The last addition puts the languages in
  // front of `Base` in the list of regions, without `en`.
  return withAll(project, [
    [
      '/* End PBXBuildFile section */',
      `\t\t${resource} /* ${stringsName} in Resources */ = {isa = PBXBuildFile; fileRef = ${group} /* ${stringsName} */; };\n`,
    ],
    ['/* End PBXFileReference section */', references.join('')],
    [
      '/* End PBXVariantGroup section */',
      `\t\t${group} /* ${stringsName} */ = {\n\t\t\tisa = PBXVariantGroup;\n\t\t\tchildren = (\n${children.join('')}\t\t\t);\n\t\t\tname = ${stringsName};\n\t\t\tsourceTree = "<group>";\n\t\t};\n`,
    ],
    [besideInfo, `\t\t\t\t${group} /* ${stringsName} */,\n`],
    [besideAssets, `\t\t\t\t${resource} /* ${stringsName} in Resources */,\n`],
    [
      /\t+Base,\n/,
      languages
        .filter((name) => name !== 'en')
        .map((name) => `\t\t\t\t${name},\n`)
        .join(''),
    ],
  ])
}

/** An id that goes on behind ours belongs to a variant or an extension of the app. */
const completedProject = (project: string, { id, version, build }: Release): string =>
  withPrivacy(withLanguages(project))
    .replaceAll(/(IPHONEOS_DEPLOYMENT_TARGET = )[^;]+/g, `$1${oldestBrowsers.safari}`)
    .replaceAll(/(MARKETING_VERSION = )[^;]+/g, `$1${version}`)
    .replaceAll(/(CURRENT_PROJECT_VERSION = )([^;]+)/g, (_, name: string, old: string) => name + later(old, build))
    .replaceAll(
      /(PRODUCT_BUNDLE_IDENTIFIER = )([^;]+)/g,
      (_, name: string, old: string) => name + (old.replaceAll('"', '').startsWith(`${id}.`) ? old : id),
    )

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

/**
 * Expects the project to be there already. Files that came with it are changed in place, and those
 * that are ours alone are added beside them.
 */
export async function completeIos(folder: string, release: Release): Promise<void> {
  const app = join(folder, 'App/App')
  // Usage texts are added only where their key is missing, so changed ones stay; the name is set
  // anew on each run.
  await rewrite(join(app, 'Info.plist'), (info) => withName(withUsageTexts(info), release.name))
  // Has to list the same names and paths under which the files below are written.
  await rewrite(join(folder, 'App/App.xcodeproj/project.pbxproj'), (project) => completedProject(project, release))
  await rewrite(join(app, 'AppDelegate.swift'), withoutBackup)
  await writeNew(join(app, privacyName), privacyManifest)
  for (const language of languages) {
    const own = join(app, `${language}.lproj`)
    // With `recursive`, a folder left by an earlier run is no error.
    await mkdir(own, { recursive: true })
    // A translation changed by hand in this file outlasts later runs.
    await writeNew(join(own, stringsName), stringsOf(language))
  }
}

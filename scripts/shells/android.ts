/** What the app needs in the project that Capacitor makes for Android Studio. Each step can be repeated. */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { later, type Release } from './release.ts'
import { escaped, insertBefore, rewrite } from './textFiles.ts'

const additions = [
  '<uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />',
  '<uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />',
  // Otherwise the shops would keep the app from tablets without it.
  '<uses-feature android:name="android.hardware.location.gps" android:required="false" />',
]

const domains = ['root', 'file', 'database', 'sharedpref', 'external']
const nothing = domains.map((domain) => `        <exclude domain="${domain}" path="." />\n`).join('')
/** Since Android 12 `allowBackup` alone doesn't keep a new device from taking over the files of the old one. */
const backupRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>
${nothing}    </cloud-backup>
    <device-transfer>
${nothing}    </device-transfer>
</data-extraction-rules>
`

/** Stored cases and the session stay on the device. Photos need no permission: the camera's own app takes them. */
function completedManifest(manifest: string): string {
  let completed = manifest.replace('android:allowBackup="true"', 'android:allowBackup="false"')
  if (!completed.includes('android:dataExtractionRules='))
    completed = insertBefore(
      completed,
      /android:allowBackup=/,
      'android:dataExtractionRules="@xml/backup_rules"\n        ',
    )
  for (const line of additions)
    if (!completed.includes(line)) completed = insertBefore(completed, '</manifest>', `    ${line}\n`)
  return completed
}

/** The namespace stays: it is the folder in which the project's own code lies. */
const withRelease = (gradle: string, { id, version, build }: Release): string =>
  gradle
    .replace(/applicationId ".*"/, `applicationId "${id}"`)
    .replace(/versionCode (\d+)/, (_, old: string) => `versionCode ${later(old, build)}`)
    .replace(/versionName ".*"/, `versionName "${version}"`)

/** An apostrophe would end the text there. */
const withNames = (strings: string, { id, name }: Release): string =>
  strings.replaceAll(/(<string name="(\w+)">)[^<]*/g, (entry, start: string, key: string) => {
    if (key === 'app_name' || key === 'title_activity_main') return start + escaped(name).replaceAll("'", "\\'")
    return key === 'package_name' || key === 'custom_url_scheme' ? start + id : entry
  })

/** Android shows the app's icon on this ground while the app starts. */
const withStartColour = (styles: string): string =>
  styles.includes('windowSplashScreenBackground')
    ? styles
    : insertBefore(
        styles,
        /\s*<item name="android:background">@drawable\/splash/,
        '\n        <item name="windowSplashScreenBackground">@color/ic_launcher_background</item>',
      )

export async function completeAndroid(folder: string, release: Release, colour: string): Promise<void> {
  const main = join(folder, 'app/src/main')
  await rewrite(join(main, 'AndroidManifest.xml'), completedManifest)
  await writeFile(join(main, 'res/xml/backup_rules.xml'), backupRules)
  await rewrite(join(folder, 'app/build.gradle'), (gradle) => withRelease(gradle, release))
  await rewrite(join(main, 'res/values/strings.xml'), (strings) => withNames(strings, release))
  await rewrite(join(main, 'res/values/styles.xml'), withStartColour)
  await rewrite(join(main, 'res/values/ic_launcher_background.xml'), (xml) => xml.replace(/#\w+/, colour))
}

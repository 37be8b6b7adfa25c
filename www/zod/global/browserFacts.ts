/**
 * Lowercases a user-agent text once, then derives flags from the words in it and versions from the
 * digits behind certain words.
 */
export type BrowserFacts = ReturnType<typeof browserFacts>

/** What a user-agent text says. A missing version is 0, as a number or a text, as the pages compare it. */
export function browserFacts(userAgent: string) {
  const agent = userAgent.toLowerCase()
  const has = (word: string): boolean => agent.includes(word)
  const after = (words: string, digits: string): string | undefined =>
    new RegExp(`.+(?:${words})[/: ]([${digits}]+)`).exec(agent)?.[1]
  const appleVersion = (words: string): string => after(words, '\\d_')?.replaceAll('_', '.') ?? '0'
  // These four values alone decide `mobile`; the words "windows phone" don't make it true.
  const devices = {
    iphone: has('iphone') || has('ipod'),
    ipad: has('ipad'),
    android: has('android'),
    blackberry: has('blackberry'),
  }
  return {
    version: after('rv|it|ra|ie|me|ve', '\\d.'),
    chrome: has('chrome'),
    safari: has('webkit') && !has('chrome'),
    opera: has('opera'),
    firefox: has('firefox'),
    msie: /msie|trident.*rv/.test(agent) && !has('opera'),
    mozilla: has('mozilla') && !has('compatible') && !has('webkit'),
    gecko: /[^like]{4} gecko/.test(agent),
    presto: has('presto'),
    xoom: has('xoom'),
    ...devices,
    androidVersion: after('android', '\\d.') ?? 0,
    iphoneVersion: appleVersion('iphone os'),
    ipadVersion: appleVersion('cpu os'),
    winMobile: has('windows phone'),
    winMobileVersion: after('windows phone os', '\\d_') ?? 0,
    mobile: Object.values(devices).includes(true),
  }
}

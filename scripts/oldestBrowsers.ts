/**
 * The oldest browsers that have all that the app uses. The build writes for them, and the shell for iOS asks for this version.
 * What they lack is refused: scripts by the "lib" in tsconfig.json, the rest by oxlint.config.ts. `www/public/ahead.js` tells older ones.
 */
export const oldestBrowsers = { safari: '17.4', chrome: '119', firefox: '125' }

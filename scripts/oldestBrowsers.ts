/**
 * The oldest browsers that have all that the app uses. The build writes for them, and the shell for iOS asks for this version. What
 * they lack is refused: of the language by "lib" in tsconfig.json, of the page by oxlint.config.ts. `www/public/beforeApp.js` knows
 * older ones by what came last to each of the three.
 */
export const oldestBrowsers = { safari: '17.4', chrome: '120', firefox: '125' }

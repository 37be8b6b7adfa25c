/** Version of the app, set by the build. */
declare const __APP_VERSION__: string

/** The app's texts in one language, by message key; made by the build. */
declare module 'virtual:texts/*' {
  const texts: Record<string, string>
  export default texts
}

// Asks for the texts of the browser's language while the app is still on its way, which saves a round trip on a slow line.
{
  const { de, en } = document.currentScript.dataset
  const href = navigator.language.startsWith('de') ? de : en
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
}

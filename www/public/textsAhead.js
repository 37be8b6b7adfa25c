// Asks for the texts of the browser's language while the app is still on its way, which saves a round trip on a slow line.
{
  const addresses = document.currentScript.dataset
  const href = addresses[navigator.language.slice(0, 2)] ?? addresses.en
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
}

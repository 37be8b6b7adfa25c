// Asks for the texts of the browser's language while the app is still on its way, which saves a round trip on a slow line.
{
  const { versions, ...addresses } = document.currentScript.dataset
  const href = addresses[navigator.language.slice(0, 2)] ?? addresses.en
  // Without these the app would start and then fail at this or that.
  if (Promise.withResolvers && URL.canParse && HTMLElement.prototype.showPopover)
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
  else {
    const place = document.querySelector('#app')
    // The app then finds no place to start in.
    place.removeAttribute('id')
    import(href).then(({ default: texts }) => {
      const notice = document.createElement('p')
      notice.textContent = texts['errors.oldBrowser'].replace('{versions}', versions)
      notice.style.cssText =
        'position: fixed; inset: 0; margin: 0; padding: 24px; display: grid; place-content: center; ' +
        'background: #0f3d4c; color: #fff; font: 18px/1.5 system-ui, sans-serif; text-align: center'
      place.replaceWith(notice)
    })
  }
}

// Runs while the app is still on its way, which takes a while on a slow line.
{
  const { versions, form, ...addresses } = document.currentScript.dataset
  const language = navigator.language.slice(0, 2)
  const href = addresses[language] ?? addresses.en
  const start = document.querySelector('#start')
  const card = start.querySelector('main')
  const texts = JSON.parse(form)
  const [failure, retry, wait, ...labels] = texts[language] ?? texts.en

  /** What is typed here goes on in the app's own form. */
  function showForm() {
    const [...places] = card.querySelectorAll('label span, button')
    for (const [index, place] of places.entries()) place.textContent = labels[index]
    card.querySelector('form').onsubmit = (event) => {
      event.preventDefault()
      Object.assign(places.at(-1), { disabled: true, textContent: wait })
    }
    card.hidden = false
  }

  // The browser never asks again for a script that it didn't get. The app calls this, too, when it can't start.
  document.querySelector('script[type=module]').onerror = () => {
    card.innerHTML = '<div class="auth-form" role="alert"><p></p><button class="button button--main"></button></div>'
    card.querySelector('p').textContent = failure
    Object.assign(card.querySelector('button'), { textContent: retry, onclick: () => location.reload() })
    card.hidden = false
  }

  // Without these the app would start and then fail at this or that.
  if (Promise.withResolvers && URL.canParse && HTMLElement.prototype.showPopover) {
    // The texts of the browser's language needn't wait until the app asks for them.
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
    // On a first visit nothing is stored, so the app will ask for the sign-in. An installed one keeps its things elsewhere.
    if (localStorage.length === 0 && location.pathname === '/' && !globalThis.Capacitor) showForm()
  } else {
    // The app then finds no place to start in.
    document.querySelector('#app').remove()
    import(href).then(({ default: all }) => {
      const notice = document.createElement('p')
      notice.textContent = all['errors.oldBrowser'].replace('{versions}', versions)
      notice.style.cssText =
        'position: fixed; inset: 0; margin: 0; padding: 24px; display: grid; place-content: center; ' +
        'background: #0f3d4c; color: #fff; font: 18px/1.5 system-ui, sans-serif; text-align: center'
      start.replaceWith(notice)
    })
  }
}

/** How markup from outside is cleaned before it is shown or edited: it must not restyle the page, and not ask for input. */
export const outsideMarkup = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
}

import { configurationData } from '../model/configurationData.ts'

/** The element of the claims-management product in which the part selection runs. */
interface HostElement extends HTMLElement {
  /** The product's widget. */
  graphicalPartSelection?: { saveResult(): void }
}

const find = (page: Document): HostElement | null => page.getElementById('graphicalPartSelection')

export function findHostElement(): HostElement | null {
  try {
    return find(document) ?? find(window.parent.document)
  } catch {
    // A parent page of another origin can't be read; it only hears the page's window messages.
    return null
  }
}

/** Asks the hosting product to take over the saved result. */
export function saveInHost(): void {
  if (configurationData.zelkora) findHostElement()?.graphicalPartSelection?.saveResult()
}

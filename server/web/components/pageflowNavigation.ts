import { Redirect } from '../../handler.ts'
import type { Action, Component } from '../call.ts'
import { Flow } from '../flow.ts'

const navigate: Action = (call) => {
  const flow = new Flow(call)
  return flow.addressOf(flow.destination)
}

export const pageflowNavigation: Component = { navigate, navigatePageflow: navigate }

/** What the component of every page answers, unless it has an action of that name itself. */
export const everyPage: Component = {
  ...pageflowNavigation,
  /** The other parameters go with the page's address, and come back with the request for its data. */
  getHtml(call) {
    const flow = new Flow(call)
    const { componentName = null, action: _action, ...query } = Object.fromEntries(call.parameters)
    return new Redirect(flow.addressOf(flow.enter(flow.ofComponent(componentName)), query))
  },
}

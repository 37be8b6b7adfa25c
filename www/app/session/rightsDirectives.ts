import type { Directive } from 'vue'
import type { UserPermissions } from './userPermissions.ts'
import type { UserService } from './userService.ts'

const words = (text: string): string[] => text.split(' ').filter(Boolean)

/** "name" asks for the option to be set, "name:not" for it to be unset. */
const optionMatches = (permissions: UserPermissions, entry: string): boolean =>
  permissions.hasOption(entry.replace(':not', '')) === !entry.includes(':not')

export function setVisible(element: HTMLElement, visible: boolean): void {
  element.style.display = visible ? '' : 'none'
}

/** Shows the element or, where its attribute `operation` asks for it, enables it; and the other way round. */
function allow(element: HTMLElement, operation: string, granted: boolean): void {
  if (element.getAttribute(operation) === 'DISABLE') (element as HTMLButtonElement).disabled = !granted
  else setVisible(element, granted)
}

/** Checks when the element is set up and whenever the value changes; a change of the rights alone is no reason. */
export const onChange = (check: (element: HTMLElement, value: string) => void): Directive<HTMLElement, string> => ({
  beforeMount: (element, { value }) => check(element, value),
  updated: (element, { value, oldValue }) => {
    if (value !== oldValue) check(element, value)
  },
})

/** Attributes that hide or disable page elements by the user's rights, by the name under which templates write them after "v-". */
export function rightsDirectives(
  userService: Pick<UserService, 'getUser'>,
  permissions: UserPermissions,
): Record<string, Directive<HTMLElement, string>> {
  return {
    'user-allowed-page': onChange((element, page) =>
      setVisible(element, userService.getUser()?.pages?.includes(page) ?? false),
    ),
    'user-has-module': onChange((element, id) => setVisible(element, permissions.hasModule(id))),
    'user-has-permission': onChange((element, codes) => {
      const isOr = element.getAttribute('user-has-permission-or') === 'true'
      allow(element, 'user-no-permission-operation', permissions.hasPermissions(words(codes), isOr))
    }),
    'user-has-option': onChange((element, entries) => {
      const matches = words(entries).map((entry) => optionMatches(permissions, entry))
      const isOr = element.getAttribute('user-has-option-or') === 'true'
      allow(element, 'user-no-option-operation', isOr ? matches.includes(true) : !matches.includes(false))
    }),
  }
}

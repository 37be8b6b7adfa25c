/*
 * Answers whether the signed-in user has a permission, module, service, feature or option. Each
 * question reads the user service afresh, so a sign-in or sign-out counts at once.
 */
import type { UserService } from './userService.ts'

const modules = [
  'module_on_demand',
  'module_velmora_plus',
  'module_signing',
  'module_import',
  'module_workflow',
  'module_invoice',
  'module_payment',
  'module_org',
  'module_reports',
  'module_anywhere',
  'module_state_assessment',
  'module_zav_fasttrack',
  'module_tuev_th_kis',
] as const
type Module = (typeof modules)[number]

type StoredRights = Pick<UserService, 'getUser' | 'getUserServices' | 'getUserFeatures' | 'getOptions'>

/** What the signed-in user may do. Without a user the answer is no. */
export class UserPermissions {
  /**
   * Maps each id to itself; the cast gives back the exact keys that `Object.fromEntries` loses.
   */
  readonly MODULES = Object.fromEntries(modules.map((id) => [id, id])) as { [Id in Module]: Id }
  readonly #userService: StoredRights

  constructor(userService: StoredRights) {
    this.#userService = userService
  }

  getPermissions(): string[] {
    return this.#userService.getUser()?.permissions ?? []
  }

  getModules(): string[] {
    return this.#userService.getUser()?.modules ?? []
  }

  /** Holds when the user has all of them. */
  hasPermission(permissions: string | string[]): boolean {
    const held = this.getPermissions()
    // Accepts a single code or a list. An empty list is held by everyone, even without a user.
    return [permissions].flat().every((code) => held.includes(code))
  }

  hasPermissions(permissions: string[], isOR = false): boolean {
    // With `isOR` one held code is enough, so an empty list gives false here and true without it.
    return isOR ? permissions.some((code) => this.hasPermission(code)) : this.hasPermission(permissions)
  }

  hasModule(id: string): boolean {
    return this.getModules().includes(id)
  }

  /** `name` is a section, or a section and a code joined by ".". */
  hasService(name: string): boolean {
    return hasEntry(this.#userService.getUserServices(), name)
  }

  hasFeature(name: string): boolean {
    return hasEntry(this.#userService.getUserFeatures(), name)
  }

  getOptions(): Record<string, unknown> {
    return this.#userService.getOptions()
  }

  hasOption(name: string): boolean {
    // Texts and numbers do not count as set, even `'true'` or 1.
    return this.getOptions()[name] === true
  }
}

function hasEntry(sections: Record<string, string[]>, name: string): boolean {
  // Parts after the second are ignored: `MEDIA_SERVICE.X.Y` asks for code `X` in section
  // `MEDIA_SERVICE`.
  const [section = '', code] = name.split('.')
  // Looks at own keys only, so that a name such as `constructor` finds no section.
  const codes = Object.hasOwn(sections, section) ? sections[section] : undefined
  // Without a code the section itself is enough, even an empty one.
  return codes !== undefined && (code === undefined || codes.includes(code))
}

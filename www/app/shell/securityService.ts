import type { UserPermissions } from '../session/userPermissions.ts'
import type { UserService } from '../session/userService.ts'

/** Which pages the signed-in user may open, and what the user's company has booked. */
export class SecurityService {
  readonly #userService: Pick<UserService, 'getUser'>
  readonly #permissions: Pick<UserPermissions, 'hasService' | 'hasFeature'>

  constructor(
    userService: Pick<UserService, 'getUser'>,
    permissions: Pick<UserPermissions, 'hasService' | 'hasFeature'>,
  ) {
    this.#userService = userService
    this.#permissions = permissions
  }

  isUserAllowedToOpenPage(page: string): boolean {
    return this.#userService.getUser()?.pages?.includes(page) ?? false
  }

  /** A section, or one of its codes: "CALCULATION_METHOD", "CALCULATION_METHOD.ZAV_FASTTRACK". */
  userHasService(name: string): boolean {
    return this.#permissions.hasService(name)
  }

  userHasFeature(name: string): boolean {
    return this.#permissions.hasFeature(name)
  }
}

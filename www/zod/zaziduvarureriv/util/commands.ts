/** Commands that toolbars and menus name by module and operation. */
import { isModuleId, loadByName, loaded, type ModuleId } from '../../modules.ts'

type Operations = Record<string, (() => void) | undefined>

/** Whether the module has the operation. One that isn't loaded yet is taken to have it. */
export function hasCommand(component: ModuleId, method: string): boolean {
  const module: unknown = loaded(component)
  return module ? typeof (module as Operations)[method] === 'function' : isModuleId(component)
}

export async function runCommand(component: ModuleId, method: string): Promise<void> {
  const module = (await loadByName(component)) as Operations
  module[method]!()
}

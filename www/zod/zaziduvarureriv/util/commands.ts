/** Commands that toolbars and menus name by module and operation. */
import { loadByName, type ModuleId } from '../../modules.ts'

type Operations = Record<string, (() => void) | undefined>

export async function runCommand(component: ModuleId, method: string): Promise<void> {
  const module = (await loadByName(component)) as Operations
  module[method]!()
}

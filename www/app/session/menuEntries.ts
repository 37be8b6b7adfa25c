/*
 * Lists the menu's entries, each with its text key, target state and icon, under keys by which
 * other code can pick them.
 */
import { headset, informationCircle, list, lockClosed, people, settings } from 'ionicons/icons'

export interface MenuEntry {
  /** Message key. */
  title: string
  /** Name of the state it leads to. */
  href: string
  /**
   * The drawing itself as `ionicons/icons` exports it, not its name.
   */
  icon: string
}

/**
 * `satisfies` checks each entry but keeps the exact keys, so a misspelled one fails the type
 * check.
 */
export const menuEntries = {
  dashboard: { title: 'dashboard.menu.Dashboard', href: 'inner.dashboard', icon: list },
  settings: { title: 'dashboard.menu.Settings', href: 'inner.dashboard-settings', icon: settings },
  information: { title: 'dashboard.menu.Information', href: 'inner.dashboard-information', icon: informationCircle },
  support: { title: 'dashboard.menu.Support', href: 'inner.dashboard-support', icon: headset },
  switchClient: { title: 'dashboard.menu.SwitchClient', href: 'auth.switch-client', icon: people },
  logout: { title: 'dashboard.menu.Logout', href: 'auth.logout', icon: lockClosed },
} satisfies Record<string, MenuEntry>

import type { MenuRole } from "../interface/Menu.ts"
import { ignore } from "../pages/PageTargets.ts"
import type { ShellView } from "../views/ShellView.ts"
import type { ShellWindow } from "../windows/ShellWindow.ts"

/** What is not the affair of one window. */
export interface AppRoles {
  readonly quit: () => void
  readonly showAbout: (window: ShellWindow) => void
}

/** The browser has a command of the same name. */
const editing = new Set<MenuRole>([
  "undo",
  "redo",
  "cut",
  "copy",
  "paste",
  "pasteAndMatchStyle",
  "delete",
  "selectAll"
])

/** Texts are edited in the view that has the focus; null when the window's page has it. */
export function runRole(
  role: MenuRole,
  window: ShellWindow,
  view: ShellView | null,
  app: AppRoles
): void {
  const { page } = window
  if (editing.has(role)) {
    // The browser takes commands along with a key, and this one is none. They go where the focus is.
    const event = { type: "rawKeyDown" as const, commands: [role] }
    const edited = view?.edit(role) ?? page.target?.session.send("Input.dispatchKeyEvent", event)
    edited?.catch(ignore)
    return
  }
  const actions: Partial<Record<MenuRole, () => void>> = {
    reload: () => void page.reload().catch(ignore),
    forceReload: () => void page.reload({ ignoreCache: true }).catch(ignore),
    toggleDevTools: () => page.toggleDevTools(),
    togglefullscreen: () => window.setFullScreen(!window.isFullScreen()),
    minimize: () => window.minimize(),
    close: () => window.close(),
    quit: app.quit,
    about: () => app.showAbout(window)
  }
  actions[role]?.()
}

import type { MenuRole } from "../interface/Menu.ts"
import { ignore } from "../pages/PageTargets.ts"
import type { ShellView } from "../views/ShellView.ts"
import type { ShellWindow } from "../windows/ShellWindow.ts"
import { roleKeys } from "./drawMenu.ts"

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

/** Where texts are edited. */
export interface MenuFocus {
  /** Null when the window's page has the focus. */
  readonly view: ShellView | null
  /** Whether keys mean something else there. */
  readonly isUnpressed: boolean
}

export function runRole(
  role: MenuRole,
  window: ShellWindow,
  { view, isUnpressed }: MenuFocus,
  app: AppRoles
): void {
  const { page } = window
  if (editing.has(role)) {
    void (view ? view.edit(role) : edit(page, role, isUnpressed)).catch(ignore)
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

async function edit(
  { target }: ShellWindow["page"],
  role: MenuRole,
  isUnpressed: boolean
): Promise<void> {
  // Editors that keep their own steps and selections hear of their keys only.
  const key = isUnpressed ? {} : keyOf(role)
  // The browser takes commands along with a key, which may be none. They go where the focus is.
  const press = { type: "rawKeyDown" as const, commands: [role], ...key }
  await target?.session.send("Input.dispatchKeyEvent", press)
  await target?.session.send("Input.dispatchKeyEvent", { type: "keyUp", ...key })
}

function keyOf(role: MenuRole) {
  const names = roleKeys[role]?.split("+") ?? []
  const letter = names.at(-1)
  if (!letter) return {}
  const hasShift = names.includes("Shift")
  return {
    key: hasShift ? letter : letter.toLowerCase(),
    code: `Key${letter}`,
    windowsVirtualKeyCode: letter.charCodeAt(0),
    modifiers: (process.platform === "darwin" ? 4 : 2) + (hasShift ? 8 : 0)
  }
}

import type { AppWindow, KeyboardLayout, KeyInput } from "#desktop-shell"
import {
  appCommands,
  matchSivoKeystroke,
  type SivoKeyCombo,
  type SivoKeymap
} from "#shared/desktop/keybindings/index.ts"
import type { WindowCommand, WindowCommands } from "./windowCommands.ts"

export interface MenuKey {
  readonly bindings: readonly SivoKeyCombo[]
  readonly run: (window: AppWindow) => void
}

/** The keys that work also in a page that has no use for them, such as one that did not load. */
export function menuKeys(
  { bindings }: Pick<SivoKeymap, "bindings">,
  commands: WindowCommands,
  canToggleDevTools: boolean
): readonly MenuKey[] {
  const names = Object.keys(commands) as WindowCommand[]
  const own = names.map((name) => ({
    bindings: bindings[appCommands[name].id] ?? [],
    run: commands[name]
  }))
  const minimize: MenuKey = {
    bindings: [{ type: "chord", key: "m", modifiers: ["mod"] }],
    run: (window) => window.minimize()
  }
  const developerTools: MenuKey = {
    bindings: [{ type: "chord", key: "i", modifiers: ["mod", "shift"] }],
    run: ({ page }) => page.toggleDevTools()
  }
  return [...own, minimize, ...(canToggleDevTools ? [developerTools] : [])]
}

export function findMenuKey(
  keys: readonly MenuKey[],
  input: KeyInput,
  { platform }: Pick<SivoKeymap, "platform">,
  layout: KeyboardLayout
): MenuKey | undefined {
  if (input.type !== "keydown") return undefined
  return keys.find(({ bindings }) =>
    bindings.some((binding) => matchSivoKeystroke(binding, input, platform, layout))
  )
}

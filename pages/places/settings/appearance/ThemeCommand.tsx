import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoTheme } from "../../../base/design-system/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"

/** Goes back to the system's theme on command. Stands once in the app. */
export function ThemeCommand() {
  const { theme, setTheme } = useSivoTheme()
  useSivoHandleKeybinding({
    keybinding: appCommands.followSystemTheme,
    enabled: theme !== "system",
    handler: () => setTheme("system")
  })
  return null
}

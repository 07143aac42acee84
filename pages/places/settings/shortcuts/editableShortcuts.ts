import {
  appCommands,
  globalCommands,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"

/**
 * The commands whose keys people can change, in the order of the settings. A command joins them with
 * the feature that it belongs to.
 */
export const editableShortcuts: readonly SivoKeybinding[] = [
  appCommands.newChat,
  appCommands.commandPalette,
  globalCommands.showApp,
  appCommands.toggleSidebar,
  appCommands.historyBack,
  appCommands.historyForward,
  appCommands.increaseFontSize,
  appCommands.decreaseFontSize,
  appCommands.resetFontSize,
  appCommands.reload,
  appCommands.forceReload,
  appCommands.closeWindow,
  appCommands.openSettings,
  appCommands.keyboardShortcuts
]

export function shortcutSearchId({ id }: SivoKeybinding): string {
  return `shortcuts.${id}`
}

import type { KeyboardLayout, KeyInput } from "#desktop-shell"
import {
  appCommands,
  matchSivoKeystroke,
  type SivoKeybinding,
  type SivoKeymap
} from "#shared/desktop/keybindings/index.ts"

const { newChat, commandPalette, openSettings, keyboardShortcuts, toggleSidebar } = appCommands
const { goToWork, goToCode, findInPage, closeWindow } = appCommands
const { increaseFontSize, decreaseFontSize, resetFontSize } = appCommands
const { closeTab, nextTab, previousTab, reopenClosedTab, newTab } = appCommands

/** A page in a view does not know the app's keys: these lead out of it, whatever it does with them. */
const ALWAYS_ON_NATIVE_VIEW_COMMANDS: readonly SivoKeybinding[] = [
  commandPalette,
  newChat,
  goToWork,
  goToCode,
  toggleSidebar,
  openSettings,
  keyboardShortcuts,
  findInPage,
  increaseFontSize,
  decreaseFontSize,
  resetFontSize,
  closeWindow
]
const PANEL_TAB_NATIVE_VIEW_COMMANDS: readonly SivoKeybinding[] = [
  closeTab,
  nextTab,
  previousTab,
  reopenClosedTab
]
const OPEN_PANEL_NATIVE_VIEW_COMMANDS: readonly SivoKeybinding[] = [newTab]

export interface NativeViewKeys {
  /** False for a view outside the panels. */
  readonly includePanelTabCommands?: boolean
  readonly includeOpenPanelCommands?: boolean
}

/** The command of the app that a key pressed in a view means, or null when the key is the view's own. */
export function findNativeViewCommand(
  input: KeyInput,
  { bindings, platform }: Pick<SivoKeymap, "bindings" | "platform">,
  layout: KeyboardLayout,
  { includePanelTabCommands = true, includeOpenPanelCommands = true }: NativeViewKeys = {}
): string | null {
  if (input.type !== "keydown") return null
  const candidates = [
    ...ALWAYS_ON_NATIVE_VIEW_COMMANDS,
    ...(includePanelTabCommands ? PANEL_TAB_NATIVE_VIEW_COMMANDS : []),
    ...(includeOpenPanelCommands ? OPEN_PANEL_NATIVE_VIEW_COMMANDS : [])
  ]
  const command = candidates.find(({ id }) =>
    bindings[id]?.some((binding) => matchSivoKeystroke(binding, input, platform, layout))
  )
  return command?.id ?? null
}

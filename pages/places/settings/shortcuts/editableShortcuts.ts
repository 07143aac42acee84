import {
  appCommands,
  focusedSessionCommands,
  globalCommands,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import { useAppSetting, useAuthenticatedSession } from "../../../service/account/index.ts"

/**
 * The commands whose keys people can change, in the order of the settings. A command joins them with
 * the feature that it belongs to.
 */
export const editableShortcuts: readonly SivoKeybinding[] = [
  appCommands.newChat,
  appCommands.commandPalette,
  globalCommands.showApp,
  globalCommands.recording,
  appCommands.goToWork,
  appCommands.goToCode,
  appCommands.toggleSidebar,
  appCommands.historyBack,
  appCommands.historyForward,
  appCommands.findInPage,
  appCommands.increaseFontSize,
  appCommands.decreaseFontSize,
  appCommands.resetFontSize,
  appCommands.reload,
  appCommands.forceReload,
  appCommands.closeWindow,
  appCommands.terminal,
  appCommands.openTerminal,
  appCommands.openFiles,
  appCommands.openGitChanges,
  appCommands.openBrowser,
  appCommands.newTab,
  appCommands.nextTab,
  appCommands.previousTab,
  appCommands.closeTab,
  appCommands.reopenClosedTab,
  appCommands.newSessionInProject,
  appCommands.nextRecentSession,
  appCommands.previousRecentSession,
  appCommands.steer,
  ...Object.values(focusedSessionCommands),
  appCommands.saveAgent,
  appCommands.followSystemTheme,
  appCommands.openSettings,
  appCommands.keyboardShortcuts,
  appCommands.reportProblem
]

/**
 * Those that do something for the person: only the makers' own people report problems to them, and not
 * every organization wants recordings.
 */
export function useEditableShortcuts(): readonly SivoKeybinding[] {
  const { session } = useAuthenticatedSession()
  const isRecordingEnabled = useAppSetting("desktopRecordingEnabled").value
  const isOffered = new Map([
    [appCommands.reportProblem, session.user.isQuorvelTeam],
    [globalCommands.recording, isRecordingEnabled]
  ])
  return editableShortcuts.filter((command) => isOffered.get(command) ?? true)
}

export function shortcutSearchId({ id }: SivoKeybinding): string {
  return `shortcuts.${id}`
}

import {
  appCommands,
  focusedSessionCommands,
  globalCommands,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import { useAppSettings, useAuthenticatedSession } from "../../../service/account/index.ts"

/**
 * The commands whose keys people can change, in the order of the settings. A command joins them with
 * the feature that it belongs to.
 */
export const editableShortcuts: readonly SivoKeybinding[] = [
  appCommands.newChat,
  appCommands.commandPalette,
  globalCommands.showApp,
  globalCommands.whisper,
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
  appCommands.copyLastDictation,
  appCommands.copyDictationFromHistory,
  appCommands.saveAgent,
  appCommands.followSystemTheme,
  appCommands.openSettings,
  appCommands.keyboardShortcuts,
  appCommands.reportProblem
]

/** They lead to coding sessions, and do something in them. */
const codeCommands = [
  appCommands.goToCode,
  appCommands.openTerminal,
  appCommands.openFiles,
  appCommands.openGitChanges,
  appCommands.newSessionInProject,
  appCommands.nextRecentSession,
  appCommands.previousRecentSession,
  appCommands.steer,
  ...Object.values(focusedSessionCommands)
]

/**
 * Those that do something for the person: only the makers' own people report problems to them, and not
 * every organization wants code, dictation and recordings.
 */
export function useEditableShortcuts(): readonly SivoKeybinding[] {
  const { session } = useAuthenticatedSession()
  const { codeTabEnabled, desktopWhisperEnabled, desktopRecordingEnabled } = useAppSettings()
  const isOffered = new Map([
    ...codeCommands.map((command) => [command, codeTabEnabled.value] as const),
    [appCommands.reportProblem, session.user.isQuorvelTeam],
    [globalCommands.whisper, desktopWhisperEnabled.value],
    [appCommands.copyLastDictation, desktopWhisperEnabled.value],
    [appCommands.copyDictationFromHistory, desktopWhisperEnabled.value],
    [globalCommands.recording, desktopRecordingEnabled.value]
  ])
  return editableShortcuts.filter((command) => isOffered.get(command) ?? true)
}

export function shortcutSearchId({ id }: SivoKeybinding): string {
  return `shortcuts.${id}`
}

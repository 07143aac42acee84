/*
 * Builds the commands that have no boundary, so that they belong to the page as a whole. Each
 * entry passes through `defineAppCommand` or one of the go-to helpers, which add the application
 * scope and, where an entry names no availability, desktop and web. `composeKeybindings.ts` reads
 * the groups one by one to build the list, while `boundaries.ts` picks from the joined
 * `appCommands` what a region lets through. All of this runs as the modules load, so importing
 * `boundaries.ts` here would close an import cycle. The property name of an entry must equal its
 * `id`, as `catalogue.test.ts` compares the two.
 */
import { DESKTOP_ONLY } from "../keybinding.ts"
import { chord } from "../keyCombo.ts"
import { defineAppCommand, defineGoToSession, defineGoToSurface } from "./defineAppCommand.ts"

// The commands that work all over the app, in the groups between which settings and palette list others.
// A new one needs an entry here and the text of its label in `en.json`. On the web it must stay clear of
// the browser's own keys.

export const pageCommands = {
  newChat: defineAppCommand({
    id: "newChat",
    label: "new_chat",
    category: "chats",
    defaults: {
      bindings: [chord("n", "mod")],
      environments: { web: { bindings: [chord("o", "mod", "shift")] } }
    }
  }),
  /** Shows the panels beside the page, or puts them away. */
  terminal: defineAppCommand({
    id: "terminal",
    label: "terminal_panel",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("j", "mod", "shift")] }
  }),
  openTerminal: defineAppCommand({
    id: "openTerminal",
    label: "open_terminal",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("`", "ctrl")] }
  }),
  historyBack: defineAppCommand({
    id: "historyBack",
    label: "history_back",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: {
      bindings: [chord("arrowleft", "alt")],
      platforms: { macos: [chord("[", "mod")] }
    }
  }),
  historyForward: defineAppCommand({
    id: "historyForward",
    label: "history_forward",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: {
      bindings: [chord("arrowright", "alt")],
      platforms: { macos: [chord("]", "mod")] }
    }
  })
}

/**
 * These commands contend with every other command that has no boundary, so each needs a
 * combination of its own: `closeTab` has W with mod and `closeWindow` adds Shift. `goToSession1`
 * likewise has mod with 1, and `goToWork` has the same digit with Shift. The font size keys are
 * used again by the terminal's own commands, which is no conflict because those sit in a boundary.
 * Where a list holds two chords the order counts: `formatSivoKeybinding` shows the first as the
 * primary keys and the rest as aliases, so "+" comes before "=".
 */
export const placeCommands = {
  toggleSidebar: defineAppCommand({
    id: "toggleSidebar",
    label: "toggle_sidebar",
    category: "view",
    keepsDialogs: true,
    defaults: { bindings: [chord(".", "mod")] }
  }),
  goToWork: defineGoToSurface("goToWork", "go_to_work", "1"),
  goToCode: defineGoToSurface("goToCode", "go_to_code", "2"),
  goToSession1: defineGoToSession(1),
  goToSession2: defineGoToSession(2),
  goToSession3: defineGoToSession(3),
  goToSession4: defineGoToSession(4),
  goToSession5: defineGoToSession(5),
  goToSession6: defineGoToSession(6),
  goToSession7: defineGoToSession(7),
  goToSession8: defineGoToSession(8),
  goToSession9: defineGoToSession(9),
  nextRecentSession: defineAppCommand({
    id: "nextRecentSession",
    label: "next_recent_session",
    category: "session",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("tab", "ctrl")] },
    hiddenFromPalette: true
  }),
  previousRecentSession: defineAppCommand({
    id: "previousRecentSession",
    label: "previous_recent_session",
    category: "session",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("tab", "ctrl", "shift")] },
    hiddenFromPalette: true
  }),
  /** Only the makers' own people can. */
  reportProblem: defineAppCommand({
    id: "reportProblem",
    label: "report_problem",
    category: "view",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("d", "mod", "shift")] }
  }),
  openSettings: defineAppCommand({
    id: "openSettings",
    label: "open_settings",
    category: "settings",
    keepsDialogs: true,
    defaults: { bindings: [chord(",", "mod")] }
  }),
  findInPage: defineAppCommand({
    id: "findInPage",
    label: "find_in_page",
    category: "view",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("f", "mod")] }
  }),
  increaseFontSize: defineAppCommand({
    id: "increaseFontSize",
    label: "increase_font_size",
    category: "view",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("+", "mod"), chord("=", "mod")] }
  }),
  decreaseFontSize: defineAppCommand({
    id: "decreaseFontSize",
    label: "decrease_font_size",
    category: "view",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("-", "mod")] }
  }),
  resetFontSize: defineAppCommand({
    id: "resetFontSize",
    label: "reset_font_size",
    category: "view",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("0", "mod")] }
  }),
  closeTab: defineAppCommand({
    id: "closeTab",
    label: "close_tab",
    category: "view",
    defaults: {
      bindings: [chord("w", "mod")],
      environments: { web: { bindings: [chord("w", "mod", "alt")] } }
    }
  }),
  closeWindow: defineAppCommand({
    id: "closeWindow",
    label: "close_window",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("w", "mod", "shift")] }
  }),
  reload: defineAppCommand({
    id: "reload",
    label: "reload",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("r", "mod")] }
  }),
  forceReload: defineAppCommand({
    id: "forceReload",
    label: "force_reload",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("r", "mod", "shift")] }
  }),
  steer: defineAppCommand({
    id: "steer",
    label: "steer",
    category: "session",
    keepsDialogs: true,
    defaults: { bindings: [chord("enter", "mod")] },
    hiddenFromPalette: true
  }),
  commandPalette: defineAppCommand({
    id: "commandPalette",
    label: "command_palette",
    category: "view",
    defaults: { bindings: [chord("k", "mod")] },
    hiddenFromPalette: true
  }),
  keyboardShortcuts: defineAppCommand({
    id: "keyboardShortcuts",
    label: "keyboard_shortcuts",
    category: "settings",
    keepsDialogs: true,
    defaults: { bindings: [chord("/", "mod")] }
  })
}

/**
 * An empty `bindings` list gives a command no keys at first, and `formatSivoKeybinding` then
 * reports it as "unbound" on the desktop. Such a command cannot clash with another until someone
 * chooses keys for it, and it can still be listed by its label.
 */
export const dictationCommands = {
  copyLastDictation: defineAppCommand({
    id: "copyLastDictation",
    label: "copy_last_dictation",
    category: "actions",
    keepsDialogs: true,
    availability: DESKTOP_ONLY,
    defaults: { bindings: [] }
  }),
  copyDictationFromHistory: defineAppCommand({
    id: "copyDictationFromHistory",
    label: "copy_dictation_from_history",
    category: "actions",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [] }
  })
}

/**
 * `newChatConversation` starts without keys, while `newChat` already holds mod with N, or mod with
 * Shift and O on the web. Giving both the same keys would be a command conflict, since neither has
 * a boundary. `saveAgent` is absent from `FULL_EDITOR_ALLOWED_COMMANDS`, so the spreadsheet and
 * the terminal do not let its keys through. The plain S of the session menu is no rival to it, for
 * that one lies inside a boundary.
 */
export const creationCommands = {
  /** Where `newChat` begins something else, such as a coding session. */
  newChatConversation: defineAppCommand({
    id: "newChatConversation",
    label: "new_chat_conversation",
    category: "chats",
    defaults: { bindings: [] }
  }),
  saveAgent: defineAppCommand({
    id: "saveAgent",
    label: "save_agent",
    category: "actions",
    keepsDialogs: true,
    defaults: { bindings: [chord("s", "mod")] }
  })
}

/**
 * A group of one, kept apart because `SHARED_COMMANDS` places it between the commands of the
 * spreadsheet and those of the palette. Moving the entry into another group would change where it
 * is listed.
 */
export const themeCommands = {
  followSystemTheme: defineAppCommand({
    id: "followSystemTheme",
    label: "follow_system_theme",
    category: "settings",
    keepsDialogs: true,
    defaults: { bindings: [] }
  })
}

/**
 * Each of these is for the desktop only, which leaves them free to use keys that browsers keep,
 * such as mod with T. On a Mac `nextTab` has Command with Shift and "]", where Shift sets it apart
 * from `historyForward` on Command with "]"; the macOS list names Ctrl with PageDown again beside
 * it. `previousTab` and `historyBack` differ in the same way on "[". A new command that opens a
 * panel also belongs in `OPEN_PANEL_COMMANDS`, or the spreadsheet and the terminal will not let it
 * through.
 */
export const panelCommands = {
  newTab: defineAppCommand({
    id: "newTab",
    label: "new_tab",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("t", "mod")] }
  }),
  nextTab: defineAppCommand({
    id: "nextTab",
    label: "next_tab",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: {
      bindings: [chord("pagedown", "ctrl")],
      platforms: { macos: [chord("]", "mod", "shift"), chord("pagedown", "ctrl")] }
    }
  }),
  previousTab: defineAppCommand({
    id: "previousTab",
    label: "previous_tab",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: {
      bindings: [chord("pageup", "ctrl")],
      platforms: { macos: [chord("[", "mod", "shift"), chord("pageup", "ctrl")] }
    }
  }),
  reopenClosedTab: defineAppCommand({
    id: "reopenClosedTab",
    label: "reopen_closed_tab",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("t", "mod", "shift")] }
  }),
  newSessionInProject: defineAppCommand({
    id: "newSessionInProject",
    label: "new_session_in_project",
    category: "session",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("n", "mod", "shift")] }
  }),
  openBrowser: defineAppCommand({
    id: "openBrowser",
    label: "open_browser",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("b", "mod", "shift")] }
  }),
  openFiles: defineAppCommand({
    id: "openFiles",
    label: "open_files",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("e", "mod", "shift")] }
  }),
  openGitChanges: defineAppCommand({
    id: "openGitChanges",
    label: "open_git_changes",
    category: "view",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("g", "mod", "shift")] }
  })
}

/**
 * Spreading keeps only the later entry when two groups use the same property name, and nothing
 * fails at this point. The clash shows up elsewhere: `SHARED_COMMANDS` reads the groups
 * themselves, so the repeated id ends up in `duplicateIds`, which the catalogue test expects to be
 * empty. Whatever is added here is also let through by `confirmationBoundary`, which takes all the
 * values of this record. The boundaries for full editors name their commands singly and do not
 * grow by themselves.
 */
export const appCommands = {
  ...pageCommands,
  ...placeCommands,
  ...dictationCommands,
  ...creationCommands,
  ...themeCommands,
  ...panelCommands
}

/** The commands that open a panel beside the page. */
export const OPEN_PANEL_COMMANDS = [
  appCommands.openBrowser,
  appCommands.openFiles,
  appCommands.openGitChanges
]

/** The command that shows each surface; a surface may have none. */
export const GO_TO_SURFACE_COMMANDS = {
  work: appCommands.goToWork,
  code: appCommands.goToCode
}

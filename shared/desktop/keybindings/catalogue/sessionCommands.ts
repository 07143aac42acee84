import type { SivoKeybinding } from "../keybinding.ts"
import { defineAppCommand } from "./defineAppCommand.ts"

/** What can be done to the coding session whose page is open. People give them keys if they want. */
export const focusedSessionCommands = {
  pinSession: defineFocusedSessionCommand("pinSession", "pin_session"),
  markSessionUnread: defineFocusedSessionCommand("markSessionUnread", "mark_session_unread"),
  stopSession: defineFocusedSessionCommand("stopSession", "stop_session"),
  archiveSession: defineFocusedSessionCommand("archiveSession", "archive_session"),
  deleteSession: defineFocusedSessionCommand("deleteSession", "delete_session")
}

function defineFocusedSessionCommand(id: string, label: string): SivoKeybinding {
  return defineAppCommand({ id, label, category: "session", defaults: { bindings: [] } })
}

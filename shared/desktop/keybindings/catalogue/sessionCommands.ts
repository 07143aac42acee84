import type { SivoKeybinding } from "../keybinding.ts"
import { defineAppCommand } from "./defineAppCommand.ts"
import { defineSessionMenuCommand } from "./defineBoundedCommand.ts"

/** What the menu of a session's row offers, each by one key while the menu is open. */
export const sessionMenuCommands = {
  pin: defineSessionMenuCommand({ id: "sessionMenu.pin", label: "pin_session", key: "p" }),
  rename: defineSessionMenuCommand({ id: "sessionMenu.rename", label: "rename_session", key: "r" }),
  markUnread: defineSessionMenuCommand({
    id: "sessionMenu.markUnread",
    label: "mark_session_unread",
    key: "u"
  }),
  stop: defineSessionMenuCommand({ id: "sessionMenu.stop", label: "stop_session", key: "s" }),
  archive: defineSessionMenuCommand({
    id: "sessionMenu.archive",
    label: "archive_session",
    key: "a"
  }),
  delete: defineSessionMenuCommand({ id: "sessionMenu.delete", label: "delete_session", key: "d" })
}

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

/** The tools that every bot has, as its threads name them. */
export const botTools = {
  /** `title`, `handle`, `brief`. Gives the `thread` with its `id`. */
  startThread: "start_thread",
  /** `session` or `thread`, and `text`. */
  sendMessage: "send_message",
  readSession: "read_session",
  stopSession: "stop_session",
  /** `action` and `threads`. Gives `done` and `failed`. */
  archiveSessions: "archive_sessions",
  /** `name`, `role`. Gives the `botId` and `name`. */
  hireKivet: "hire_kivet",
  /** `question` or what is to be allowed. Gives the `inboxItemId`. */
  askUser: "ask_user",
  /** `path`, `text`. Gives the `path`. */
  saveDocument: "save_document",
  readDocument: "read_document",
  /** `url`, `action`. */
  useBrowser: "use_browser"
} as const

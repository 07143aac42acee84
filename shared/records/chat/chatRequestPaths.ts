/** Where the chat takes its requests, on the service and on the app's own origin. */
export const chatRequestPaths = {
  /** Both answer with a reply stream. */
  send: "/api/chat/send",
  resume: "/api/chat/resume",
  /** Answers with nothing. The running answer becomes "canceled". */
  stop: "/api/chat/stop"
} as const

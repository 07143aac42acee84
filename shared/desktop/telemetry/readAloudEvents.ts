/** Each with the message, `chat_id`, `message_id`, `message_version`, and the `seconds` played so far. */
export const readAloudEvents = {
  READ_ALOUD_ENDED: "message.read_aloud.ended",
  READ_ALOUD_FAILED: "message.read_aloud.failed",
  READ_ALOUD_PAUSED: "message.read_aloud.paused",
  READ_ALOUD_RESUMED: "message.read_aloud.resumed",
  READ_ALOUD_STARTED: "message.read_aloud.started",
  READ_ALOUD_STOPPED: "message.read_aloud.stopped"
} as const

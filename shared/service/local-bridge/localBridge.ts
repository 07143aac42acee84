/** A computer waits for its workspace at this address of the service, with the id of a request behind it. */
export const LOCAL_BRIDGE_PATH = "/api/local-bridge"

/** How often a workspace says that it lives, and what has arrived. */
export const LOCAL_BRIDGE_HEARTBEAT_INTERVAL_MS = 5000
/** Of the frame's text. What is larger is never sent. */
export const LOCAL_BRIDGE_MAX_FRAME_BYTES = 8 * 1024 * 1024

export const LOCAL_BRIDGE_CLOSE_CODES = {
  POLICY_VIOLATION: 1008,
  MESSAGE_TOO_BIG: 1009,
  /** All computers come back at once, unless each waits a little. */
  SERVICE_RESTART: 1012
} as const

/** What the service tells of a tool's call, in its `_meta`. */
export const LOCAL_BRIDGE_CALL_META_KEYS = {
  toolCallId: "oska/toolCallId",
  insideProgram: "oska/insideProgram",
  /** True for a tool of a program on the computer; all others are for shared folders. */
  appTool: "oska/appTool"
} as const

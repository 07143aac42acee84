/** The tool won't do it. The message is for the assistant, who reads it word for word. */
export class ToolRefusalError extends Error {
  override readonly name = "ToolRefusalError"
}

/** The client has taken the call back: nobody waits for a result. */
export class ToolCallCancelledError extends Error {
  override readonly name = "ToolCallCancelledError"

  constructor() {
    super("The call was cancelled.")
  }
}

/** The step of a chat request at which it failed in the page. */
export const ChatCompletionFrontendErrorStage = {
  SendChatRequest: "send_chat_request",
  SendResumeRequest: "send_resume_request",
  ApplyChatStreamMessagePatch: "apply_chat_stream_message_patch"
} as const
/**
 * The union of the three strings above, under the same name, so one import serves as value and as
 * type.
 */
export type ChatCompletionFrontendErrorStage =
  (typeof ChatCompletionFrontendErrorStage)[keyof typeof ChatCompletionFrontendErrorStage]

export class ChatCompletionFrontendError extends Error {
  override readonly name = "ChatCompletionFrontendError"
  readonly stage: ChatCompletionFrontendErrorStage

  /**
   * The message tells only the stage. What went wrong stays in `cause`, where `canBeRepeated`
   * looks for an HTTP status.
   */
  constructor(stage: ChatCompletionFrontendErrorStage, cause: unknown) {
    super(`A chat request failed: ${stage}`, { cause })
    this.stage = stage
  }
}

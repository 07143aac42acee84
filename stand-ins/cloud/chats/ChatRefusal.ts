/*
 * Lets a refused chat request travel as an exception that carries the status and the error body
 * for the reply.
 */
import { ChatErrorCodes, type ChatError } from "#shared/records/chat/index.ts"

/** The service does not take a chat request. */
export class ChatRefusal extends Error {
  override readonly name = "ChatRefusal"
  readonly status: number
  readonly body: ChatError

  /**
   * The body's detail also serves as the error's message.
   */
  constructor(status: number, body: ChatError) {
    super(body.detail)
    this.status = status
    this.body = body
  }
}

export const chatHasChanged = (): ChatRefusal =>
  new ChatRefusal(409, {
    code: ChatErrorCodes.CHAT_CHANGED,
    type: "chat_changed",
    detail: "The chat has gone on since this page last read it."
  })

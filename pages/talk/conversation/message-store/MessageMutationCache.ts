import { type ChatMessage, nameMessage } from "#shared/records/chat/index.ts"

/** The messages that a reply changes, exactly as the service has them. */
export class MessageMutationCache {
  readonly #messages = new Map<string, ChatMessage>()

  get(id: string, version: number): ChatMessage | undefined {
    return this.#messages.get(this.getMessageKey(id, version))
  }

  set(id: string, version: number, message: ChatMessage): ChatMessage {
    this.#messages.set(this.getMessageKey(id, version), message)
    return message
  }

  getMessageKey(id: string, version: number): string {
    return nameMessage({ id, version })
  }
}

import type { Carried } from "../../host/index.ts"
import type { ChatRequestError, ChatRequestErrorFields } from "../errors/ChatRequestError.ts"
import { isAlreadyHandledChatRequestError } from "../errors/errorKinds.ts"
import { forgetRequest, keepRequest, type KeptPlace, type RequestStore } from "./keptRequests.ts"
import type { SentRequest } from "./showUnsent.ts"
import { rememberUnsentChatRequest, unsentChatRequests } from "./unsentChatRequests.ts"

/** Nobody waits longer for the disk before a question leaves. */
const storageLimitMs = 1000
/** After so long the app comes back to the chat itself. */
const placeMemoryMs = 1500

/**
 * What one chat has asked for and the service has not taken, as far as the page knows. It lies on the disk
 * before it leaves, so that a page that ends in between asks again, under the same id, and never twice.
 */
export class Outbox {
  /** Sends again what the user has answered to a question of the chat. */
  answers: (() => Promise<boolean>) | null = null
  #sent: SentRequest | null = null
  /** What the message takes along of apps and interfaces in answers. */
  #carried: readonly Carried[] = []
  #refusal: ChatRequestErrorFields | undefined
  #store: RequestStore | null = null
  #place: KeptPlace = "unsent"
  /** The chat that it waits in; of a new one the request itself. */
  #key = ""

  get sent(): SentRequest | null {
    return this.#sent
  }

  /** Whether it goes again by itself as soon as the service is there again. What was refused waits for its user. */
  get goesAlone(): boolean {
    return !this.#refusal && unsentChatRequests.has(this.#key)
  }

  /** What waits outlives the page from now on. */
  open(store: RequestStore): void {
    if (this.#store === store) return
    this.#store = store
    void this.#keep()
  }

  /** Another new chat takes the place of this one, or gives it back. */
  setAside(isAside: boolean): void {
    this.#place = isAside ? "aside" : "unsent"
    void this.#keep()
  }

  /** Settles when it may leave. */
  async put(sent: SentRequest, carried = this.#carried): Promise<void> {
    const { chatId, requestId } = sent.request
    if (this.#sent?.request.requestId !== requestId) this.#forget()
    this.#sent = sent
    this.#carried = carried
    this.#refusal = undefined
    this.#key = chatId ?? requestId
    this.answers = null
    const tooLong = new Promise<void>((resolve) => setTimeout(resolve, storageLimitMs))
    await Promise.race([this.#keep(), tooLong])
  }

  /** It was refused, and waits until somebody sends it again. */
  async hold(sent: SentRequest, error: ChatRequestError | null): Promise<void> {
    const isKept = this.put(sent)
    this.#refusal = error ? toRefusal(error) : undefined
    void this.#keep()
    await isKept
  }

  /** The service has it. */
  accept(): void {
    for (const one of this.#carried) one.accept()
    const sent = this.#sent
    const store = this.#store
    this.drop()
    if (!store || sent?.request.mode !== "append" || sent.request.chatId !== null) return
    void keepRequest(store, sent, "made")
    setTimeout(() => forgetRequest(store, sent), placeMemoryMs)
  }

  /** Nobody wants it any more. */
  drop(): void {
    this.#forget()
    this.#sent = null
    this.#carried = []
  }

  /** It did not get through, and waits for another try. */
  fail(error: ChatRequestError): void {
    if (!this.#sent) return
    for (const one of this.#carried) one.restore()
    this.#refusal = toRefusal(error)
    void this.#keep()
    rememberUnsentChatRequest(this.#key, this.#sent, error)
  }

  async #keep(): Promise<void> {
    // Whoever wanted another answer has lost no words.
    if (!this.#store || !this.#sent || this.#sent.request.mode === "retry") return
    await keepRequest(this.#store, { ...this.#sent, refusal: this.#refusal }, this.#place)
  }

  #forget(): void {
    unsentChatRequests.delete(this.#key)
    if (this.#sent && this.#store) forgetRequest(this.#store, this.#sent)
  }
}

/** Undefined when nobody has said no to the question: it was lost on its way, or its sender was unknown. */
function toRefusal(error: ChatRequestError): ChatRequestErrorFields | undefined {
  const { category, httpCode, internalCode, message } = error
  const isUnheard = httpCode === null || category === "authentication"
  if (isUnheard || isAlreadyHandledChatRequestError(error)) return undefined
  return { category, httpCode, internalCode, body: { detail: message } }
}

import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import {
  getMessagesActiveBranch,
  type ChatMessage,
  type ChatMessagesList,
  type ChatRecord,
  type MessageKey,
  type ProductType,
  type SendRequest,
  type StopRequest,
  type TaskCallbackAnswer
} from "#shared/records/chat/index.ts"
import { captureException } from "../../base/telemetry/index.ts"
import type { waitForChatStreamResume } from "../../base/wake/index.ts"
import { addCreatedChatToLists } from "../../parts/chat-lists/index.ts"
import { updateStoreMessage } from "../chat-data/index.ts"
import { appContextSource, type TakenAppContext, enteredValuesSource } from "../host/index.ts"
import { setChatActivityInCache } from "./chat-lists/setChatActivityInCache.ts"
import { showGeneratedTitle } from "./chat-lists/showGeneratedTitle.ts"
import { ChatRequestError } from "./errors/ChatRequestError.ts"
import { isExpectedChatRequestError, isRetryAvailable } from "./errors/errorKinds.ts"
import { selectChatRequestErrorActions } from "./errors/selectChatRequestError.ts"
import { toChatRequestError } from "./errors/toChatRequestError.ts"
import type { ChatStores } from "./message-store/consumeChatStreamResponse.ts"
import { findChatStreamResumeTarget } from "./reply-stream/findChatStreamResumeTarget.ts"
import { requestStop, type ReplyRequest } from "./reply-stream/openReply.ts"
import type { ChatBootstrap } from "./reply-stream/parseComplexResponse.ts"
import { getDisabledFeatures, type ChatInitMetadata } from "./sending/getDisabledFeatures.ts"
import { mergeServerMessages } from "./sending/mergeServerMessages.ts"
import { toOptimisticMessageFiles } from "./sending/messageFiles.ts"
import {
  getSentQuestionKey,
  hideSentAnswer,
  hideSentRequest,
  showSentRequest,
  type SentRequest
} from "./sending/showSentRequest.ts"
import type { AnswerSettings, SubmitPayload } from "./sending/SubmitPayload.ts"
import { toSentMessage } from "./sending/toSentMessage.ts"
import { rememberUnsentChatRequest, unsentChatRequests } from "./sending/unsentChatRequests.ts"

export interface ConversationServices extends ChatStores {
  readonly fetch: typeof fetch
  /** Pages read stored files through the app's own origin. */
  readonly isFileProxyOn: boolean
  /** What somebody tries out: it goes along with every question. */
  readonly readCompletionOverrides?: () => Pick<SendRequest, "completionOverrides">
  /** Passes the time between two attempts. */
  readonly wait: typeof waitForChatStreamResume
}

/** What a new chat will be. */
export interface NewChat {
  readonly productType: ProductType
  readonly projectId?: string | null
  readonly isTemporary?: boolean
}

/** Never fails, and takes no longer than a question can wait. */
export type ListAppTools = () => Promise<Pick<SendRequest, "appProvidedTools">>

/** Never fails: a question goes even when there is nothing to be done for it. */
export type PrepareQuestion = () => Promise<unknown>

export interface ConversationState {
  /** Null until the service has made the chat. */
  readonly chatId: string | null
  /** What is shown of a chat that the service has not made yet. */
  readonly newMessages: readonly ChatMessage[]
  /** Changes with whatever the user asks here. */
  readonly requestId: string | null
  /** An answer is on its way. */
  readonly isGenerating: boolean
  /** The service has been asked to end it. */
  readonly isStopping: boolean
  /** Its connection broke and could not be replaced at once. */
  readonly isReconnecting: boolean
  readonly error: ChatRequestError | null
  /** A notice of the service to the latest answer. */
  readonly disclaimer: string | null
}

const idle = { isGenerating: false, isStopping: false, isReconnecting: false }
const stopAttempts = 3

/**
 * A chat as it is being written: asks the service, reads its answers into the page's copies, and keeps
 * what has not got through. It outlives the components that show it.
 */
export class ChatConversation {
  /** Tells it from all others, also before it has an id. */
  readonly name = crypto.randomUUID()
  #state: ConversationState = {
    ...idle,
    chatId: null,
    newMessages: [],
    requestId: null,
    error: null,
    disclaimer: null
  }
  readonly #services: ConversationServices
  readonly #newChat: NewChat
  readonly #listeners = new Set<() => void>()
  #reading: AbortController | null = null
  readonly #life = new AbortController()
  /** Not taken by the service, as far as the page knows. */
  #unsent: SentRequest | null = null
  /** What apps have told the unsent message to carry. */
  #appContext: TakenAppContext | null = null
  /** Sends again what the user has answered to a question of the chat. */
  #unsentAnswers: (() => Promise<boolean>) | null = null
  /** The answer that was being written when a reply failed last. */
  #endedByStreamError: MessageKey | null = null
  #listAppTools: ListAppTools | null = null
  #prepareQuestion: PrepareQuestion | null = null
  /** Null for a chat that was there before. */
  #initMetadata: ChatInitMetadata | null = null

  constructor(services: ConversationServices, chat: NewChat & { readonly chatId?: string }) {
    const { chatId = null, ...newChat } = chat
    this.#services = services
    this.#newChat = newChat
    this.#state = { ...this.#state, chatId }
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  readonly getState = (): ConversationState => this.#state

  /** Questions tell what apps lend to their answers, until the function is called that this gives. */
  lendAppTools(list: ListAppTools): () => void {
    this.#listAppTools = list
    return () => {
      if (this.#listAppTools === list) this.#listAppTools = null
    }
  }

  /** Questions are shown at once and sent after this, until the function is called that this gives. */
  prepareQuestions(prepare: PrepareQuestion): () => void {
    this.#prepareQuestion = prepare
    return () => {
      if (this.#prepareQuestion === prepare) this.#prepareQuestion = null
    }
  }

  get isTemporary(): boolean {
    return this.#newChat.isTemporary === true
  }

  get hasUnsent(): boolean {
    return this.#unsent !== null
  }

  get hasUnsentRewrite(): boolean {
    return this.#unsent?.request.mode === "retry"
  }

  get hasUnsentAnswers(): boolean {
    return this.#unsentAnswers !== null
  }

  // Each operation tells whether it was taken up. It is not while an answer is on its way.

  /** Asks at the end of the chat. A question that did not get through before goes first. */
  async append({ value, ...settings }: SubmitPayload, hasPastedText = false): Promise<boolean> {
    const message = toSentMessage(value)
    if (this.#state.isGenerating || !(await this.#settleUnsent())) return false
    const { chatId } = this.#state
    if (chatId === null) this.#initMetadata = { chatId, metadata: { hasPastedText } }
    const chatInitMetadata = this.#initMetadata
    this.#appContext = chatId === null ? null : (appContextSource.take?.(chatId) ?? null)
    const mcpAppInteractions = this.#appContext?.features ?? []
    const enteredValues = chatId === null ? [] : (enteredValuesSource.take?.(chatId) ?? [])
    void this.#send({
      files: toOptimisticMessageFiles(value.files, this.#services.isFileProxyOn),
      request: {
        ...settings,
        ...this.#newChat,
        mode: "append",
        requestId: crypto.randomUUID(),
        disabledFeatures: getDisabledFeatures({ chatInitMetadata, chatId }),
        chatId,
        after: this.#lastKey,
        message,
        ...(mcpAppInteractions.length > 0 && { mcpAppInteractions }),
        ...(enteredValues.length > 0 && { enteredValues })
      }
    })
    return true
  }

  /** Asks a question again in other words. */
  async edit(edited: MessageKey, { value, ...settings }: SubmitPayload): Promise<boolean> {
    const { chatId, isGenerating } = this.#state
    if (isGenerating) return false
    const requestId = crypto.randomUUID()
    const content = { ...settings, requestId, message: toSentMessage(value) }
    const files = toOptimisticMessageFiles(value.files, this.#services.isFileProxyOn)
    const unsent = this.#unsent?.request
    if (unsent && unsent.mode !== "retry" && isSame(getSentQuestionKey(unsent), edited)) {
      // The service does not know of it: the other words simply go instead.
      void this.#sendAgain({ files, request: { ...unsent, ...content } })
      return true
    }
    if (chatId === null || !(await this.#settleUnsent())) return false
    void this.#send({ files, request: { ...content, mode: "edit", chatId, edited: toKey(edited) } })
    return true
  }

  /** Asks for another answer in the place of one. */
  async rewrite(answer: MessageKey, settings: AnswerSettings): Promise<boolean> {
    const { chatId, isGenerating } = this.#state
    if (chatId === null || isGenerating || !(await this.#settleUnsent())) return false
    const request = { mode: "retry", requestId: crypto.randomUUID(), chatId } as const
    void this.#send({ files: [], request: { ...settings, ...request, retried: toKey(answer) } })
    return true
  }

  /** Goes on with an answer that somebody is still writing. */
  async resume(): Promise<boolean> {
    const request = this.#findRest()
    return request !== null && !this.#state.isGenerating && this.#follow(request)
  }

  /** An answer seems to be on its way, but nobody reads it any more. */
  async takeOver(): Promise<void> {
    if (this.#unsent || this.#findRest()) await this.tryAgain()
    else await this.refreshMessages()
  }

  /** Goes on with an answer that has waited for these results. */
  async onTaskCallbackResume(
    answer: MessageKey,
    callbackResults: TaskCallbackAnswer[]
  ): Promise<boolean> {
    // Few answers ask anything.
    const { answerTaskCallbacks } = await import("./task-callbacks/answerTaskCallbacks.ts")
    const { chatId, isGenerating } = this.#state
    if (chatId === null || isGenerating) return false
    const key = { chatId, messageId: answer.id, messageVersion: answer.version }
    this.#unsentAnswers = null
    return answerTaskCallbacks({
      callbackResults,
      change: updateStoreMessage(this.#services.messagesCache, key),
      send: () => this.#follow({ type: "resume", body: { ...key, callbackResults } }),
      onLost: () => {
        const { error } = this.#state
        this.#endedByStreamError = null
        if (!error || !isRetryAvailable(error) || error.httpCode === 409) return
        this.#unsentAnswers = () => this.onTaskCallbackResume(answer, callbackResults)
      }
    })
  }

  /** The user wants to answer something else than what did not get through. */
  forgetUnsentAnswers(): void {
    if (!this.#unsentAnswers) return
    this.#unsentAnswers = null
    this.#set({ error: null })
  }

  /** Whether the reply has told how a turn's answer ended. After a broken one nobody knows for sure. */
  isTurnSettledByStream(answer: MessageKey): boolean {
    if (this.#endedByStreamError && isSame(this.#endedByStreamError, answer)) return false
    const known = this.messages.find((message) => isSame(message, answer))
    return known !== undefined && known.generationStatus !== "in-progress"
  }

  /** After an error: sends what has not got through, or reads on where the reply broke off. */
  async tryAgain(): Promise<boolean> {
    if (this.#state.isGenerating) return false
    if (this.#unsent) return this.#sendAgain(this.#unsent)
    return this.#unsentAnswers ? this.#unsentAnswers() : this.resume()
  }

  /** Ends the answer in the service. What it has said until then stays. */
  async stop(): Promise<void> {
    const isRunning = this.#unsent ? this.#state.isGenerating : this.#findRest()
    if (!isRunning || this.#state.isStopping) return
    // Another window may be the one that reads the answer.
    const reading = this.#reading ?? new AbortController()
    this.#set({ isStopping: true })
    const { signal } = reading
    let isTold = false
    for (let attempt = 1; !isTold && !signal.aborted; attempt++) {
      try {
        await requestStop(this.#toStopRequest(), signal, this.#services.fetch)
        isTold = true
      } catch (error) {
        // Without the service nobody can tell what became of the answer.
        if (attempt === stopAttempts) reading.abort(toChatRequestError(error, "request"))
        else await this.#services.wait(signal, computeBackoffDelay(attempt)).catch(() => {})
      }
    }
    if (!this.#reading) this.#set(idle)
  }

  /** The service may be there again: goes on with what it had come to a halt with. */
  async reconnect(): Promise<void> {
    const { error, isGenerating } = this.#state
    if (isGenerating) return
    const canGoAlone = this.#unsent
      ? unsentChatRequests.has(this.#unsentKey)
      : error?.category === "network" || error?.category === "offline"
    await (canGoAlone ? this.tryAgain() : this.refreshMessages())
  }

  /** Stops reading. The answer goes on in the service. */
  leave(): void {
    this.#reading?.abort()
  }

  /** Does nothing more for its account. */
  end(): void {
    this.leave()
    this.#life.abort()
  }

  /** Reads the newest messages again. What the service has not taken yet stays. */
  async refreshMessages(): Promise<void> {
    const { chatId, isGenerating } = this.#state
    const { messagesCache } = this.#services
    // The reply tells all that is new.
    if (chatId === null || isGenerating) return
    if (!this.#unsent) {
      await messagesCache.refresh({ chatId })
      return
    }
    const newest = await messagesCache.fetchNewest({ chatId })
    const unsent = this.#unsent
    if (!newest || !unsent || this.#state.isGenerating) return
    this.#change((list) => {
      const merged = mergeServerMessages(hideSentRequest(list, unsent.request), newest)
      return hideSentAnswer(showSentRequest(merged, unsent))
    })
  }

  get messages(): readonly ChatMessage[] {
    const { chatId, newMessages } = this.#state
    if (chatId === null) return newMessages
    return this.#services.messagesCache.getData({ chatId })?.items ?? []
  }

  get #lastKey(): MessageKey | null {
    const last = getMessagesActiveBranch(this.messages).at(-1)
    return last ? toKey(last) : null
  }

  async #settleUnsent(): Promise<boolean> {
    const unsent = this.#unsent
    const { error } = this.#state
    if (!unsent) return true
    if (unsent.request.mode !== "retry" && (!error || isRetryAvailable(error))) {
      const isTaken = await this.#sendAgain(unsent)
      // The next question ends the answer to this one, and nothing is idle in between.
      if (isTaken) {
        this.#reading?.abort()
        this.#reading = null
      }
      return isTaken
    }
    this.#change((list) => hideSentRequest(list, unsent.request))
    this.#unsent = null
    return true
  }

  /** The same request, so that the service answers once even if it had taken it. */
  #sendAgain({ request, files }: SentRequest): Promise<boolean> {
    this.#change((list) => hideSentRequest(list, request))
    const isAppend = request.mode === "append"
    return this.#send({ files, request: isAppend ? { ...request, after: this.#lastKey } : request })
  }

  async #send(sent: SentRequest): Promise<boolean> {
    const { chatId } = this.#state
    this.#unsent = sent
    this.#unsentAnswers = null
    this.#set({ requestId: sent.request.requestId, isGenerating: true, error: null })
    if (chatId !== null) await this.#services.messagesCache.cancel({ chatId })
    this.#change((list) => showSentRequest(list, sent))
    await this.#prepareQuestion?.()
    const body = {
      ...sent.request,
      ...this.#services.readCompletionOverrides?.(),
      ...(await this.#listAppTools?.())
    }
    return this.#follow({ type: "send", body })
  }

  /** Settles as soon as the service has taken the request, or when that has failed. */
  #follow(request: ReplyRequest): Promise<boolean> {
    const { promise, resolve } = Promise.withResolvers<boolean>()
    void this.#read(request, () => resolve(true)).then(() => resolve(false))
    return promise
  }

  async #read(request: ReplyRequest, onTaken: () => void): Promise<void> {
    this.#reading?.abort()
    const reading = new AbortController()
    this.#reading = reading
    this.#set({ ...idle, isGenerating: true, error: null, disclaimer: null })
    const { chatId } = this.#state
    // A read that began before would bring back half of the answer.
    if (chatId !== null) void this.#services.messagesCache.cancel({ chatId })
    let failures = 0
    try {
      // Whoever only opens the app needs none of what reads answers.
      const { followAnswer } = await import("./reply-stream/followAnswer.ts")
      await followAnswer({
        ...this.#services,
        request,
        signal: reading.signal,
        findRest: () => this.#findRest(),
        wait: (signal, delayMs) => {
          // The first attempt mostly helps, before anybody has noticed.
          if (++failures > 1) this.#set({ isReconnecting: true })
          return this.#services.wait(signal, delayMs)
        },
        onBootstrap: (bootstrap) => {
          failures = 0
          this.#begin(bootstrap)
          onTaken()
        },
        onMissingGeneratedTitle: (chat) => this.#bringTitle(chat),
        onDisclaimer: (disclaimer) => this.#set({ disclaimer }),
        onDone: () => this.#set(idle)
      })
    } catch (error) {
      // Whoever has left wants to hear of nothing.
      const isLeft = reading.signal.aborted && !(reading.signal.reason instanceof ChatRequestError)
      if (!isLeft) this.#fail(toChatRequestError(error, "stream"))
    }
    if (this.#reading !== reading) return
    this.#reading = null
    this.#set(idle)
    const { chatId: writtenId } = this.#state
    if (writtenId !== null) this.#services.messagesCache.persist({ chatId: writtenId })
  }

  /** Also after the user has left the chat: lists show the title, too. */
  #bringTitle(chat: ChatRecord): void {
    const { signal } = this.#life
    showGeneratedTitle(chat, { ...this.#services, signal }).catch(() => {})
  }

  get #unsentKey(): string {
    return this.#state.chatId ?? this.#unsent?.request.requestId ?? ""
  }

  #begin({ chat }: ChatBootstrap): void {
    const { queryClient } = this.#services
    unsentChatRequests.delete(this.#unsentKey)
    this.#unsent = null
    this.#appContext?.accept()
    this.#appContext = null
    if (this.#state.chatId === null) addCreatedChatToLists(queryClient, chat)
    if (this.#initMetadata) this.#initMetadata = { ...this.#initMetadata, chatId: chat.id }
    setChatActivityInCache({ ...chat, chatId: chat.id, queryClient })
    this.#set({ chatId: chat.id, newMessages: [], isReconnecting: false })
  }

  #markTurnEndedByStreamError(): void {
    const answer = this.messages.findLast(({ role }) => role === "assistant")
    this.#endedByStreamError = answer?.generationStatus === "in-progress" ? toKey(answer) : null
  }

  #fail(error: ChatRequestError): void {
    this.#markTurnEndedByStreamError()
    const unsent = this.#unsent
    if (unsent) {
      this.#appContext?.restore()
      rememberUnsentChatRequest(this.#unsentKey, unsent, error)
      this.#change((list) =>
        this.hasUnsentRewrite ? hideSentRequest(list, unsent.request) : hideSentAnswer(list)
      )
    }
    this.#set({ ...idle, error })
    if (!isExpectedChatRequestError(error)) captureException(error)
    const actions = selectChatRequestErrorActions(error, "chat_http_request")
    if (actions.includes("refresh_messages")) void this.refreshMessages()
  }

  #findRest(): Extract<ReplyRequest, { type: "resume" }> | null {
    const { chatId } = this.#state
    const target = findChatStreamResumeTarget(this.messages)
    return chatId !== null && target ? { type: "resume", body: { chatId, ...target } } : null
  }

  #toStopRequest(): StopRequest {
    const { requestId } = this.#unsent?.request ?? {}
    if (requestId !== undefined) return { requestId }
    const rest = this.#findRest()
    if (!rest) throw new Error("There is no answer to stop")
    return rest.body
  }

  #change(change: (list: ChatMessagesList) => ChatMessagesList): void {
    const { chatId, newMessages } = this.#state
    if (chatId === null) {
      this.#set({ newMessages: change({ items: [...newMessages] }).items })
    } else {
      this.#services.messagesCache.setData({ chatId }, (list) => list && change(list))
    }
  }

  #set(change: Partial<ConversationState>): void {
    this.#state = { ...this.#state, ...change }
    for (const listener of this.#listeners) listener()
  }
}

const isSame = (a: MessageKey, b: MessageKey): boolean => a.id === b.id && a.version === b.version

const toKey = ({ id, version }: MessageKey): MessageKey => ({ id, version })

import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import {
  getMessagesActiveBranch,
  type ChatMessage,
  type ChatMessagesList,
  type ChatRecord,
  type MessageKey,
  type ProductType,
  type SendRequest,
  type StopRequest,
  type TaskCallbackAnswer,
  isSameMessage,
  toMessageKey
} from "#shared/records/chat/index.ts"
import { captureException } from "../../base/telemetry/index.ts"
import type { waitForChatStreamResume } from "../../base/wake/index.ts"
import { addCreatedChatToLists } from "../../parts/chat-lists/index.ts"
import { updateStoreMessage } from "../chat-data/index.ts"
import { appContextSource, enteredValuesSource, type Carried } from "../host/index.ts"
import { setChatActivityInCache } from "./chat-lists/setChatActivityInCache.ts"
import { showGeneratedTitle } from "./chat-lists/showGeneratedTitle.ts"
import { getNewChatDraftName } from "./container/draftNames.ts"
import { ChatRequestError } from "./errors/ChatRequestError.ts"
import { isExpectedChatRequestError } from "./errors/errorKinds.ts"
import { selectChatRequestErrorActions } from "./errors/selectChatRequestError.ts"
import type { ChatStores } from "./message-store/consumeChatStreamResponse.ts"
import type { AskedChat, LeftRequest, RequestStore } from "./outbox/keptRequests.ts"
import { Outbox } from "./outbox/Outbox.ts"
import {
  getUnsentQuestionKey,
  hasTaken,
  showUnsent,
  type SentRequest,
  type Unsent
} from "./outbox/showUnsent.ts"
import { AnswerReader } from "./reply-stream/AnswerReader.ts"
import { findChatStreamResumeTarget } from "./reply-stream/findChatStreamResumeTarget.ts"
import { requestStop, type ReplyRequest } from "./reply-stream/openReply.ts"
import type { ChatBootstrap } from "./reply-stream/parseComplexResponse.ts"
import { getDisabledFeatures, type ChatInitMetadata } from "./sending/getDisabledFeatures.ts"
import { mergeServerMessages } from "./sending/mergeServerMessages.ts"
import { toOptimisticMessageFiles } from "./sending/messageFiles.ts"
import {
  RequestSurroundings,
  type ComputerAccess,
  type PlaceOfConversation
} from "./sending/RequestSurroundings.ts"
import type { AnswerSettings, SubmitPayload } from "./sending/SubmitPayload.ts"
import { toSentMessage, withSentAlong } from "./sending/toSentMessage.ts"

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
  /** About which it is. */
  readonly meetingId?: string
}

export interface ConversationState extends Unsent {
  /** Null until the service has made the chat. */
  readonly chatId: string | null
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

const idle = { isGenerating: false, isSending: false, isStopping: false, isReconnecting: false }
const stopAttempts = 3

/**
 * A chat as it is being written: asks the service, and reads its answers into the page's copies. What has
 * not got through waits in its `Outbox`. It outlives the components that show it.
 */
export class ChatConversation {
  /** Tells it from all others, also before it has an id. */
  readonly name = crypto.randomUUID()
  /** What an earlier page has left brings its own. */
  #draftKey: string = this.name
  #state: ConversationState = {
    ...idle,
    chatId: null,
    unsent: null,
    requestId: null,
    error: null,
    disclaimer: null
  }
  readonly #services: ConversationServices
  readonly #newChat: NewChat
  readonly #listeners = new Listeners()
  readonly #reader: AnswerReader
  readonly #life = new AbortController()
  readonly #outbox = new Outbox()
  /** The answer that was being written when a reply failed last. */
  #endedByStreamError: MessageKey | null = null
  readonly #surroundings = new RequestSurroundings()
  /** Null for a chat that was there before. */
  #initMetadata: ChatInitMetadata | null = null

  constructor(services: ConversationServices, chat: NewChat & { readonly chatId?: string }) {
    const { chatId = null, ...newChat } = chat
    this.#services = services
    this.#newChat = newChat
    this.#state = { ...this.#state, chatId }
    this.#reader = new AnswerReader({
      ...services,
      findRest: () => this.#findRest(),
      onStart: ({ type }) => this.#prepareReading(type === "send"),
      onReconnecting: () => this.#set({ isReconnecting: true }),
      onBootstrap: (bootstrap) => this.#begin(bootstrap),
      onMissingGeneratedTitle: (created) => this.#bringTitle(created),
      onDisclaimer: (disclaimer) => this.#set({ disclaimer }),
      onDone: () => this.#set(idle),
      onFailure: (error) => this.#fail(error),
      onEnd: () => this.#endReading()
    })
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): ConversationState => this.#state

  readonly lendAppTools = this.#surroundings.lendAppTools
  readonly prepareQuestions = this.#surroundings.prepareQuestions
  readonly shareComputer = this.#surroundings.shareComputer
  readonly listenToMeeting = this.#surroundings.listenToMeeting

  get place(): PlaceOfConversation {
    const { projectId } = this.#newChat
    const place = { chatId: this.#state.chatId, draftKey: this.#draftKey }
    return projectId ? { ...place, projectId } : place
  }

  get isTemporary(): boolean {
    return this.#newChat.isTemporary === true
  }

  get asked(): AskedChat {
    return { ...this.#newChat, chatId: this.#state.chatId }
  }

  /** Under which is kept what is written in it. */
  get draftName(): string {
    return this.#state.chatId ?? getNewChatDraftName(this.#newChat)
  }

  get hasUnsentAnswers(): boolean {
    return this.#outbox.answers !== null
  }

  /** What does not get through outlives the page from now on. */
  keepUnsentIn(store: RequestStore): void {
    this.#outbox.open(store)
  }

  /**
   * Takes over what an earlier page has left. Where nobody knows whether the service has it, it goes again,
   * unless it is being written anew. What was refused waits for the user, as it did there.
   */
  async goOnWith({ refusal, ...left }: LeftRequest, isEdited = false): Promise<void> {
    if (this.#outbox.sent || this.#life.signal.aborted) return
    this.#draftKey = left.draftKey ?? this.#draftKey
    if (refusal || isEdited) await this.#hold(left, refusal ? new ChatRequestError(refusal) : null)
    else await this.#send(left)
  }

  /** Another new chat takes the place of this one, or gives it back. */
  setAside(isAside: boolean): void {
    this.#outbox.setAside(isAside)
  }

  // Each operation tells whether it was taken up. It is not while an answer is on its way.

  /** Asks at the end of the chat. A question that did not get through before goes first. */
  async append({ value, ...settings }: SubmitPayload, hasPastedText = false): Promise<boolean> {
    const message = toSentMessage(value)
    if (this.#state.isGenerating || !(await this.#settleUnsent())) return false
    const { chatId } = this.#state
    if (chatId === null) this.#initMetadata = { chatId, metadata: { hasPastedText } }
    const appContext = chatId === null ? null : (appContextSource.take?.(chatId) ?? null)
    const mcpAppInteractions = appContext?.features ?? []
    const entered = chatId === null ? null : (enteredValuesSource.take?.(chatId) ?? null)
    const enteredValues = entered?.blocks ?? []
    const sent: SentRequest = {
      files: toOptimisticMessageFiles(value.files, this.#services.isFileProxyOn),
      ...(chatId === null && { draftKey: this.#draftKey }),
      request: {
        ...settings,
        ...this.#newChat,
        mode: "append",
        requestId: crypto.randomUUID(),
        disabledFeatures: this.#disabledFeatures,
        chatId,
        after: this.#lastKey,
        message,
        ...(mcpAppInteractions.length > 0 && { mcpAppInteractions }),
        ...(enteredValues.length > 0 && { enteredValues })
      }
    }
    void this.#send(
      sent,
      [appContext, entered].filter((carried) => carried !== null)
    )
    return true
  }

  /** Asks a question again in other words. */
  async edit(edited: MessageKey, { value, ...settings }: SubmitPayload): Promise<boolean> {
    const { chatId, isGenerating } = this.#state
    if (isGenerating) return false
    const requestId = crypto.randomUUID()
    const original = this.messages.find((message) => isSameMessage(message, edited))
    const message = withSentAlong(toSentMessage(value), original)
    const content = { ...settings, requestId, message }
    const files = toOptimisticMessageFiles(value.files, this.#services.isFileProxyOn)
    const unsent = this.#outbox.sent?.request
    if (unsent && unsent.mode !== "retry" && this.isUnsent(edited)) {
      // The service does not know of it: the other words simply go instead.
      void this.#sendAgain({ ...this.#outbox.sent, files, request: { ...unsent, ...content } })
      return true
    }
    if (chatId === null || !(await this.#settleUnsent())) return false
    void this.#send({
      files,
      request: {
        ...content,
        mode: "edit",
        disabledFeatures: this.#disabledFeatures,
        chatId,
        edited: toMessageKey(edited)
      }
    })
    return true
  }

  /** Asks for another answer in the place of one. */
  async rewrite(answer: MessageKey, settings: AnswerSettings): Promise<boolean> {
    const { chatId, isGenerating } = this.#state
    if (chatId === null || isGenerating || !(await this.#settleUnsent())) return false
    void this.#send({
      files: [],
      request: {
        ...settings,
        mode: "retry",
        requestId: crypto.randomUUID(),
        disabledFeatures: this.#disabledFeatures,
        chatId,
        retried: toMessageKey(answer)
      }
    })
    return true
  }

  /** Whether a message is only what a request shows that has not got through. */
  isUnsent(message: MessageKey): boolean {
    const { sent } = this.#outbox
    const key = sent && getUnsentQuestionKey(sent)
    return key !== null && isSameMessage(key, message)
  }

  /** Takes back what has not got through. Gives the function that brings it back, to wait again. */
  dropUnsent(): () => void {
    const { error, isGenerating } = this.#state
    const { sent } = this.#outbox
    if (isGenerating) return () => {}
    this.#outbox.drop()
    this.#set({ error: null })
    return () => {
      const isInTheWay = this.#outbox.sent !== null || this.#life.signal.aborted
      if (sent && !isInTheWay) void this.#hold(sent, error)
    }
  }

  /** As the page knows it, an answer is not written to its end. */
  get hasOpenAnswer(): boolean {
    return this.#findRest() !== null
  }

  /** Goes on with an answer that somebody is still writing. */
  async resume(): Promise<boolean> {
    const request = this.#findRest()
    return request !== null && !this.#state.isGenerating && this.#reader.follow(request)
  }

  /** Goes on with one that was asked for elsewhere, as by voice. A new chat becomes the one that has it. */
  async readAnswer({
    chatId,
    id: messageId,
    version: messageVersion
  }: MessageKey & { readonly chatId: string }): Promise<boolean> {
    return this.#reader.follow({ type: "resume", body: { chatId, messageId, messageVersion } })
  }

  /** An answer seems to be on its way, but nobody reads it any more. */
  async takeOver(): Promise<void> {
    if (this.#state.unsent || this.#findRest()) await this.tryAgain()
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
    this.#outbox.answers = null
    let isLate = false
    const isTaken = await answerTaskCallbacks({
      callbackResults,
      change: updateStoreMessage(this.#services.messagesCache, key),
      send: async () => {
        this.#set({ isGenerating: true, error: null })
        const computerAccess = await this.#surroundings.readComputerAccess(this.place)
        if (isComputerMissing(computerAccess, callbackResults)) {
          this.#set(idle)
          return false
        }
        return this.#reader.follow({
          type: "resume",
          body: { ...key, callbackResults, ...computerAccess }
        })
      },
      onLost: () => {
        const { error } = this.#state
        this.#endedByStreamError = null
        isLate = error?.httpCode === 409
        if (isLate || !error) return
        this.#outbox.answers = () => this.onTaskCallbackResume(answer, callbackResults)
      }
    })
    if (isLate) {
      // Another window was faster: whoever has asked sees it in the messages, and says so.
      this.#set({ error: null })
      await this.refreshMessages()
    }
    return isTaken
  }

  /** The user wants to answer something else than what did not get through. */
  forgetUnsentAnswers(): void {
    if (!this.#outbox.answers) return
    this.#outbox.answers = null
    this.#set({ error: null })
  }

  /** Whether the reply has told how a turn's answer ended. After a broken one nobody knows for sure. */
  isTurnSettledByStream(answer: MessageKey): boolean {
    if (this.#endedByStreamError && isSameMessage(this.#endedByStreamError, answer)) return false
    const known = this.messages.find((message) => isSameMessage(message, answer))
    return known !== undefined && known.generationStatus !== "in-progress"
  }

  /** After an error: sends what has not got through, or reads on where the reply broke off. */
  async tryAgain(): Promise<boolean> {
    if (this.#state.isGenerating) return false
    const { sent, answers } = this.#outbox
    if (sent) return this.#sendAgain(sent)
    return answers ? answers() : this.resume()
  }

  /**
   * Ends the answer in the service. What it has said until then stays. False when the service could not be
   * told: the answer then goes on.
   */
  async stop(): Promise<boolean> {
    const { isSending, isStopping } = this.#state
    if (isStopping || !(isSending || this.#findRest())) return true
    this.#set({ isStopping: true })
    const request = this.#toStopRequest()
    // Another window may be the one that reads the answer.
    const signal = this.#reader.signal ?? this.#life.signal
    let isTold = false
    for (let attempt = 1; !isTold && !signal.aborted && attempt <= stopAttempts; attempt++) {
      try {
        await requestStop(request, signal, this.#services.fetch)
        isTold = true
      } catch {
        await this.#services.wait(signal, computeBackoffDelay(attempt)).catch(() => {})
      }
    }
    const isRead = this.#reader.signal !== null
    if (!isRead) this.#set(idle)
    else if (!isTold) this.#set({ isStopping: false })
    return isTold || !isRead
  }

  /** The answer waits for this computer, which it can't reach any more: ends it, and offers another one. */
  async endWithoutComputer(): Promise<void> {
    if (this.#state.isStopping || !(await this.stop())) return
    await this.refreshMessages()
    this.#set({ error: new ChatRequestError({ category: "computer" }) })
  }

  /** The service may be there again: goes on with what it had come to a halt with. */
  async reconnect(): Promise<void> {
    const { error, isGenerating } = this.#state
    if (isGenerating) return
    const canGoAlone = this.#state.unsent
      ? this.#outbox.goesAlone
      : error?.category === "network" || error?.category === "offline"
    await (canGoAlone ? this.tryAgain() : this.refreshMessages())
  }

  /** Stops reading. The answer goes on in the service. */
  leave(): void {
    this.#reader.leave()
  }

  /** Does nothing more for its account. */
  end(): void {
    this.leave()
    this.#life.abort()
  }

  /** Reads the newest messages again, and then the documents: which of them are shown goes by the messages. */
  async refreshMessages(): Promise<void> {
    const { chatId, isGenerating } = this.#state
    const { messagesCache, queryClient, procedureUtils } = this.#services
    // The reply tells all that is new.
    if (chatId === null || isGenerating) return
    if (this.#state.unsent) {
      const newest = await messagesCache.fetchNewest({ chatId })
      if (!newest || this.#state.isGenerating) return
      messagesCache.setData({ chatId }, (list) => mergeServerMessages(list, newest))
    } else await messagesCache.refresh({ chatId })
    void queryClient.invalidateQueries(procedureUtils.canva.all.queryFilter({ chatId }))
  }

  /** With what has not got through. */
  get messages(): readonly ChatMessage[] {
    return showUnsent(this.#served, this.#state).items
  }

  /** What the service has told of the chat. */
  get #served(): ChatMessagesList {
    const { chatId } = this.#state
    const list = chatId === null ? undefined : this.#services.messagesCache.getData({ chatId })
    return list ?? { items: [] }
  }

  /** The same for whatever is asked in the chat. */
  get #disabledFeatures(): string[] {
    const { chatId } = this.#state
    return getDisabledFeatures({ chatInitMetadata: this.#initMetadata, chatId })
  }

  get #lastKey(): MessageKey | null {
    const last = getMessagesActiveBranch(this.#served.items).at(-1)
    return last ? toMessageKey(last) : null
  }

  async #hold(sent: SentRequest, error: ChatRequestError | null): Promise<void> {
    const isKept = this.#outbox.hold(sent, error)
    this.#set({ error })
    await isKept
  }

  async #settleUnsent(): Promise<boolean> {
    const { sent } = this.#outbox
    if (!sent) return true
    if (sent.request.mode === "retry") {
      this.#outbox.drop()
      return true
    }
    // Also what was refused for good: its words are given up by nobody but the user.
    const isTaken = await this.#sendAgain(sent)
    // The next question ends the answer to this one, and nothing is idle in between.
    if (isTaken) this.#reader.leaveForNext()
    return isTaken
  }

  /** The same request, so that the service answers once even if it had taken it. */
  #sendAgain(sent: SentRequest): Promise<boolean> {
    const { request } = sent
    const hasMoved = request.mode === "append" && !hasTaken(this.#served, request)
    return this.#send(hasMoved ? { ...sent, request: { ...request, after: this.#lastKey } } : sent)
  }

  async #send(sent: SentRequest, carried?: readonly Carried[]): Promise<boolean> {
    const isKept = this.#outbox.put(sent, carried)
    const { requestId } = sent.request
    this.#set({ requestId, isGenerating: true, isSending: true, error: null })
    await Promise.all([isKept, this.#surroundings.prepare()])
    const added = await this.#surroundings.readForQuestion(this.place)
    const body = {
      ...sent.request,
      ...this.#services.readCompletionOverrides?.(),
      ...added
    }
    return this.#reader.follow({ type: "send", body })
  }

  #prepareReading(isSending: boolean): void {
    this.#set({ ...idle, isGenerating: true, isSending, error: null, disclaimer: null })
    const { chatId } = this.#state
    // A read that began before would bring back half of the answer.
    if (chatId !== null) void this.#services.messagesCache.cancel({ chatId })
  }

  #endReading(): void {
    this.#set(idle)
    const { chatId } = this.#state
    if (chatId !== null) this.#services.messagesCache.persist({ chatId })
  }

  /** Also after the user has left the chat: lists show the title, too. */
  #bringTitle(chat: ChatRecord): void {
    const { signal } = this.#life
    showGeneratedTitle(chat, { ...this.#services, signal }).catch(() => {})
  }

  #begin({ chat }: ChatBootstrap): void {
    if (this.#state.isSending) this.#outbox.accept()
    const { queryClient } = this.#services
    if (this.#state.chatId === null) addCreatedChatToLists(queryClient, chat)
    if (this.#initMetadata) this.#initMetadata = { ...this.#initMetadata, chatId: chat.id }
    setChatActivityInCache({ ...chat, chatId: chat.id, queryClient })
    this.#set({ chatId: chat.id, isSending: false, isReconnecting: false })
  }

  #markTurnEndedByStreamError(): void {
    const answer = this.messages.findLast(({ role }) => role === "assistant")
    this.#endedByStreamError =
      answer?.generationStatus === "in-progress" ? toMessageKey(answer) : null
  }

  #fail(error: ChatRequestError): void {
    this.#markTurnEndedByStreamError()
    if (this.#state.isSending) this.#outbox.fail(error)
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
    const { requestId } = this.#outbox.sent?.request ?? {}
    if (requestId !== undefined) return { requestId }
    const rest = this.#findRest()
    if (!rest) throw new Error("There is no answer to stop")
    return rest.body
  }

  #set(change: Partial<Omit<ConversationState, "unsent">>): void {
    this.#state = { ...this.#state, ...change, unsent: this.#outbox.sent }
    this.#listeners.tell()
  }
}

/** What somebody has allowed on this computer can't be done without it: they had better be asked again. */
const isComputerMissing = (
  access: ComputerAccess | undefined,
  callbackResults: readonly TaskCallbackAnswer[]
): boolean =>
  (access?.hasComputerAccessFailed ?? access?.isComputerAccessUnasked ?? false) &&
  callbackResults.some(({ callbackName }) => callbackName === "await_desktop_approval")

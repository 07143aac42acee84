/*
 * Takes messages, resumptions and stops, keeps the answers in the chat, and streams them to
 * readers. An answer is worked out ahead: a scene writes into an AnswerWriter, and the result is
 * stored as beats, which are timed from the moment the answer starts. Reading is apart from
 * writing: #follow sends the chat as it is and then plays the beats by the clock, so a reader who
 * comes back joins in the middle. When a running answer is cut or rewritten, `chats.stops` tells
 * the readers, and the `next` of a stop is what they play from then on.
 */
import type { CallToolResult } from "@modelcontextprotocol/client"
import { listTaskNames } from "#shared/records/app-provided-tools/index.ts"
import {
  ChatErrorCodes,
  getTextContent,
  type ChatMessage,
  type ChatStreamPart,
  type MessageKey,
  type ResumeRequest,
  type SendRequest,
  type StopRequest,
  type TaskCallbackAnswer,
  isSameMessage,
  toMessageKey
} from "#shared/records/chat/index.ts"
import type { OpenUiValues } from "#shared/records/generated-ui/OpenUiState.ts"
import {
  cancelPendingTaskCallbackChunks,
  getPendingTaskCallbackChunks
} from "#shared/records/task-callbacks/index.ts"
import { AgentStore } from "../agents/AgentStore.ts"
import { AgentVoice } from "../agents/AgentVoice.ts"
import { AnswerWriter, type PlannedTask } from "../answers/AnswerWriter.ts"
import {
  accelerated,
  atOnce,
  endOfBeats,
  stepsOf,
  type Beat,
  type MessagePatches,
  slowed
} from "../answers/Beat.ts"
import type { ServerCall } from "../app-servers/AppServers.ts"
import type { Clock } from "../base/Clock.ts"
import type { CloudData } from "../base/CloudData.ts"
import { readCanvasComments } from "../canvases/readCanvasComments.ts"
import { withoutStoredDeck } from "../canvases/storedDecks.ts"
import { chatHasChanged, ChatRefusal } from "../chats/ChatRefusal.ts"
import type { Chats, Stop } from "../chats/Chats.ts"
import type { Conversation, RunningAnswer } from "../chats/Conversation.ts"
import { makeMessages } from "../chats/makeMessages.ts"
import { readMemories, remember } from "../chats/memories.ts"
import { toRecord, type StoredChat } from "../chats/StoredChat.ts"
import { readWishes, writeWishes, type Wishes } from "../chats/wishes.ts"
import type { ConnectorUse } from "../connectors/ConnectorTools.ts"
import { describeKnowledgeComments } from "../knowledge/describeKnowledgeComments.ts"
import { learn } from "../knowledge/learn.ts"
import type { LibraryDocuments } from "../libraries/LibraryDocuments.ts"
import { readChosenLibraries } from "../libraries/readChosenLibraries.ts"
import type { Meetings } from "../meetings/Meetings.ts"
import { readMeetingWords } from "../meetings/readMeetingWords.ts"
import type { Account } from "../people/Account.ts"
import { PluginStore } from "../plugins/PluginStore.ts"
import { readMentionedPlugins } from "../plugins/readMentionedPlugins.ts"
import { SkillStore } from "../skills/SkillStore.ts"
import { SkillVoice } from "../skills/SkillVoice.ts"
import { readWayToComputer } from "../workspace/readWayToComputer.ts"
import { chooseScene } from "./scenes/chooseScene.ts"
import type { Scene } from "./scenes/Scene.ts"
import { scenes } from "./scenes/scenes.ts"
import { takeCallbackAnswers, type GivenAnswer } from "./takeCallbackAnswers.ts"

export type ReplyParts = AsyncGenerator<ChatStreamPart, void, void>

/** An answer, and the chat that it is in. */
export interface AnswerKey extends MessageKey {
  readonly chatId: string
}

/** Gets the scene that has begun the answer, too. */
type WriteOn = (writer: AnswerWriter, scene: Scene | undefined) => void

/** A message, and all that its answer may rest on. */
interface Asked {
  readonly request: SendRequest
  readonly chat: StoredChat
  readonly conversation: Conversation
  readonly question: ChatMessage
  readonly text: string
  readonly wishes: Wishes
  readonly results: readonly CallToolResult[]
  readonly now: number
}

/** The bootstrap brings that many turns, as a page of messages does. */
const newestTurns = 20
/** So long after its first answer a chat has a title. */
const titleMs = 2000

export interface ReplyOptions {
  readonly account: Account
  readonly chats: Chats
  readonly clock: Clock
  /** How many times longer than usual answers take. With 0 they are complete as soon as they begin. */
  readonly timesLonger?: () => number
  readonly documents?: LibraryDocuments
  readonly planTask?: (task: PlannedTask) => void
  readonly meetings?: Meetings
}

/** Takes one person's messages, and tells the answers to whoever follows them. */
export class Replies {
  readonly #chats: Chats
  readonly #agents: AgentStore
  readonly #plugins: PluginStore
  readonly #skills: SkillStore
  readonly #data: CloudData
  readonly #clock: Clock
  /**
   * Asked again for each answer, so the pace can change while this object lives.
   */
  readonly #timesLonger: () => number
  readonly #documents: LibraryDocuments | undefined
  readonly #planTask: (task: PlannedTask) => void
  readonly #meetings: Meetings | undefined

  constructor({
    account,
    chats,
    clock,
    timesLonger = () => 1,
    documents,
    planTask = () => {},
    meetings
  }: ReplyOptions) {
    this.#chats = chats
    this.#agents = new AgentStore(account)
    this.#plugins = new PluginStore(account)
    this.#skills = new SkillStore(account)
    this.#data = account.own
    this.#clock = clock
    this.#timesLonger = timesLonger
    this.#documents = documents
    this.#planTask = planTask
    this.#meetings = meetings
  }

  /**
   * Refuses at once, or answers. A request that has come before is the same message. `results` are those
   * of the calls that `findCalls` tells.
   */
  send(
    request: SendRequest,
    signal: AbortSignal,
    results: readonly CallToolResult[] = [],
    connectorUse?: ConnectorUse
  ): ReplyParts {
    const known = this.#read(request.requestId)
    // "stopped" stands for a stop that came before its message. Such a message is still answered,
    // so that it is in the chat, and the answer is stopped right after.
    if (known && known !== "stopped") return this.#follow(known, signal)
    const now = this.#clock.now()
    const answer = this.#data.atOnce(() => {
      const answer = this.#answer(request, now, results, connectorUse)
      // Written together with the answer, so that a repeated request finds it. If #answer refuses,
      // this is not reached, and the same request can be sent again.
      this.#data.write(`request/${request.requestId}`, answer)
      return answer
    })
    if (known) this.#chats.stop(answer.chatId)
    void this.#goOnAfterCall(answer, connectorUse)
    // Gets the moment at which the answer began, so that the snapshot and the first beats fit
    // together even if the clock has gone on since.
    return this.#follow(answer, signal, now)
  }

  /** What connected servers have to do before the message can be answered. */
  findCalls(request: SendRequest): readonly ServerCall[] {
    const conversation = request.chatId === null ? null : this.#chats.open(request.chatId)
    // For a retry only the scenes before the retried turn count, as in #write. Otherwise the old
    // answer would have a say in the new one.
    const turn = request.mode === "retry" ? conversation!.message(request.retried).turn : undefined
    const text = this.readQuestion(request)
    const { scene } = chooseScene(text, conversation ? listScenes(conversation, turn) : [])
    return scene.calls?.(text) ?? []
  }

  /** Whether the message has come before. */
  hasTaken({ requestId }: SendRequest): boolean {
    // True for a stopped request as well, for which findAnswer gives null.
    return this.#read(requestId) !== null
  }

  readQuestion(request: SendRequest): string {
    if (request.mode !== "retry") return getTextContent(request.message)
    const conversation = this.#chats.open(request.chatId)
    // A retry brings no text of its own. Its question is the parent of the answer that is retried.
    const { parentId, parentVersion } = conversation.message(request.retried)
    return conversation.message({ id: parentId!, version: parentVersion! }).content ?? ""
  }

  resume(request: ResumeRequest, signal: AbortSignal, connectorUse?: ConnectorUse): ReplyParts {
    const { chatId, messageId: id, messageVersion: version, callbackResults = [] } = request
    const answer = { chatId, id, version }
    const now = this.#clock.now()
    // Without results nothing is written, and the reader just joins the answer where it is.
    if (callbackResults.length === 0) this.#chats.open(chatId).message(answer)
    else this.#data.atOnce(() => this.#goOn(answer, callbackResults, now, connectorUse))
    void this.#goOnAfterCall(answer, connectorUse)
    return this.#follow(answer, signal, now)
  }

  /** Null for a message that has not come, or was stopped before. */
  findAnswer({ requestId }: SendRequest): AnswerKey | null {
    const answer = this.#read(requestId)
    return answer === "stopped" ? null : answer
  }

  /** Writes on in place of what a running answer was still going to say, unless somebody has stopped it. */
  writeOn({ chatId, ...key }: AnswerKey, write: WriteOn, connectorUse?: ConnectorUse): void {
    // Without the chat, or from another workspace, the answer ends as if nobody had more to say.
    if (!this.#chats.has(chatId)) return
    const now = this.#clock.now()
    const conversation = this.#chats.open(chatId, now)
    const { running } = conversation
    // The answer is over, or another one runs by now. Late words are dropped without an error.
    if (!running || !isSameMessage(running.key, key)) return
    this.#data.atOnce(() => {
      conversation.interrupt()
      // Read after the interruption, because the writer goes on from what the message holds then.
      const message = conversation.message(key)
      this.#writeOn(conversation, message, now, readWishes(this.#data), write, connectorUse)
    })
    const next = conversation.running!
    // Comes after the data is written, so readers who wake up find the new state. For a start at
    // 5,000 and a `now` of 7,200, they play the old beats up to 2,200 and then go on with `next`.
    this.#chats.stops.emit(chatId, { elapsed: now - running.startedAt, patches: [], next })
  }

  stop(request: StopRequest): void {
    if ("requestId" in request) {
      const answer = this.#read(request.requestId)
      // The stop can overtake the message.
      if (answer === null) this.#data.write(`request/${request.requestId}`, "stopped")
      else if (answer !== "stopped") this.#stopAnswer(answer)
    } else {
      const { chatId, messageId: id, messageVersion: version } = request
      this.#stopAnswer({ chatId, id, version })
    }
  }

  /**
   * Null means that nothing is known of the request, "stopped" that its stop came first. Otherwise
   * it is the key of its answer.
   */
  #read(requestId: string): AnswerKey | "stopped" | null {
    return this.#data.read<AnswerKey | "stopped" | null>(`request/${requestId}`, null)
  }

  #answer(
    request: SendRequest,
    now: number,
    results: readonly CallToolResult[],
    connectorUse?: ConnectorUse
  ): AnswerKey {
    const { agentId } = request
    const voice = agentId === null ? null : new AgentVoice(this.#agents.find(agentId).agent)
    const isNew = request.mode === "append" && request.chatId === null
    const chat = isNew ? this.#chats.create(request) : this.#chats.find(request.chatId!)
    // Checked before the running answer is stopped, so a refused message does not interrupt
    // anything.
    if (chat.permission !== "write") {
      throw new ChatRefusal(403, { type: "read_only", detail: "This chat can only be read." })
    }
    // The messages are made before the stop too: if this throws, the running answer goes on.
    const { question, answer } = makeMessages(request, chat, this.#chats.open(chat.id), now)
    this.#chats.stop(chat.id)
    // Opened again, because the stop may have changed what the conversation holds.
    const conversation = this.#chats.open(chat.id)
    if (request.mode === "append") giveUpQuestions(conversation)
    // The question of a retry is in the conversation already.
    if (request.mode !== "retry") conversation.add(question)

    const text = [question.content, ...describeKnowledgeComments(question)]
      .filter(Boolean)
      .join("\n")
    const own = readWishes(this.#data)
    // What the agent adapts holds for this answer only. The person's own wishes are not written
    // back here.
    const wishes = voice?.adapt(own) ?? own
    const writer = new AnswerWriter(answer, now, conversation.canvas())
    const asked = { request, chat, conversation, question, text, wishes, results, now }
    const scene = this.#write(writer, asked, voice, connectorUse)
    // The `giveUp` beats are added after the pacing, so they keep their own times at any speed.
    // They have to stay at the end, as ComputerAnswers leaves out the last beat when it works out
    // its wait.
    const beats = [...this.#pace(writer.finish(), wishes, connectorUse), ...writer.giveUp]
    for (const task of writer.plannedTasks) this.#planTask(task)
    // The scene's name is kept with the answer because #writeOn looks the scene up by it when the
    // answer goes on later.
    conversation.add(answer, scene.name)
    conversation.begin({ key: toMessageKey(answer), startedAt: now, beats })

    const answeredAt = now + endOfBeats(beats)
    const title = typeof scene.title === "string" ? scene.title : scene.title(text)
    const { features, integrations, libraries } = request
    // The title comes after the answer. With a start at 1,000,000, beats that end at 4,000 and a
    // factor of 1, the answer is there at 1,004,000 and the title at 1,006,000. Only a new chat
    // gets one here.
    this.#chats.change(chat.id, {
      // Whoever wants another answer gets one that may use the same.
      features,
      integrations,
      libraries,
      updatedAt: new Date(now),
      answeredAt,
      ...(isNew && {
        foundTitle: { text: title, at: answeredAt + titleMs * this.#timesLonger() }
      })
    })
    return { chatId: chat.id, ...toMessageKey(answer) }
  }

  /** Gives the scene that has written the answer. */
  #write(
    writer: AnswerWriter,
    { request, chat, conversation, question, text, wishes, results, now }: Asked,
    voice: AgentVoice | null,
    connectorUse?: ConnectorUse
  ): Scene {
    // Counts only answers of earlier turns, so on a retry the other versions of this answer have
    // no influence.
    const scenesBefore = listScenes(conversation, question.turn)
    const passages = this.#documents
      ? readChosenLibraries(this.#documents, request, text)
      : undefined
    const { scene, question: asked } = chooseScene(
      text,
      scenesBefore,
      wishes,
      connectorUse,
      passages,
      this.#readMeeting(chat, request)
    )
    // The agent opens first, then the skills, and they close in the reverse order around what the
    // scene writes.
    voice?.open(writer)
    readMentionedPlugins(writer, question, this.#plugins)
    const skills = new SkillVoice(this.#skills, question)
    skills.open(writer)
    // `recall` and `learn` store things as well as read them. In an incognito chat, or with the
    // setting off, they are not called at all, so nothing is kept and the scene gets undefined.
    scene.answer(writer, {
      ...asked,
      memories:
        wishes.chatSettings.memories && chat.visibility !== "incognito"
          ? recall(this.#data, scene.remembers?.(text), now)
          : undefined,
      learned:
        wishes.chatSettings.knowledge && chat.visibility !== "incognito"
          ? learn(this.#data, scene.learns?.(text) ?? [], now)
          : undefined,
      results,
      hasComputer: readWayToComputer(request) !== null,
      canvases: conversation.newestCanvases(),
      canvasComments: readCanvasComments(question),
      appTools: listAppTools(request),
      appContext: readAppContext(request),
      entered: readEntered(request)
    })
    // An answer that waits for something is not closed here. #writeOn does it when the answer is
    // complete.
    if (writer.isComplete) {
      skills.close(writer)
      voice?.close(writer)
    }
    return scene
  }

  #readMeeting({ meetingId }: StoredChat, { liveMeetingTranscript }: SendRequest) {
    // The meeting is the one that the chat belongs to, while the live transcript comes with each
    // request. Without a match the scene is chosen without meeting words.
    const meeting = this.#meetings?.all.find(({ id }) => id === meetingId)
    return meeting && readMeetingWords(meeting, liveMeetingTranscript)
  }

  /** With an answer that has waited for these. */
  #goOn(
    { chatId, ...key }: AnswerKey,
    results: readonly TaskCallbackAnswer[],
    now: number,
    connectorUse?: ConnectorUse
  ): void {
    const conversation = this.#chats.open(chatId, now)
    const message = conversation.message(key)
    const taken = takeCallbackAnswers(message, results)
    // None of the results was taken, so the message stays as it is and `resume` only follows it.
    if (!taken) return
    const last = conversation.branch.at(-1)
    // Only the newest message of the branch can go on. If more has been written since, the person
    // answers a state of the chat that is gone.
    if (!last || !isSameMessage(last, key)) throw chatHasChanged()
    const { contentChunks, given } = taken
    // Comes before the writing, so that a permission given just now already counts for the rest of
    // this answer.
    const wishes = rememberAllowed(this.#data, given)
    const change = { contentChunks, generationStatus: "in-progress" } as const
    conversation.change(key, change)
    const write: WriteOn = (writer, scene) => scene?.goOn?.(writer, given, connectorUse)
    // `message` was read before the change, so the change is laid over it. Otherwise the writer
    // would start from the callbacks as they were before the person answered.
    this.#writeOn(conversation, { ...message, ...change }, now, wishes, write, connectorUse)
  }

  /** Once a connector's server has answered, unless somebody has stopped the answer before. */
  async #goOnAfterCall(answer: AnswerKey, use?: ConnectorUse): Promise<void> {
    if (use?.state !== "calling") return
    // This can take long, and the chat may have moved on by then. writeOn checks again whether the
    // answer still runs.
    const outcome = await use.outcome
    this.writeOn(answer, (writer, scene) => scene?.goOn?.(writer, [], outcome), outcome)
  }

  #writeOn(
    conversation: Conversation,
    message: ChatMessage,
    now: number,
    wishes: Wishes,
    write: WriteOn,
    connectorUse?: ConnectorUse
  ): void {
    // The scene's name is on the branch's entry, not on the message. If no scene has that name,
    // `write` gets undefined, and the `goOn` callers write nothing.
    const place = conversation.branch.find((place) => isSameMessage(place, message))
    const writer = new AnswerWriter(message, now, conversation.canvas())
    write(
      writer,
      scenes.find(({ name }) => name === place?.scene)
    )
    // Makes up for the closing that #write left out while the answer was open.
    if (writer.isComplete) {
      const question = { id: message.parentId!, version: message.parentVersion! }
      new SkillVoice(this.#skills, conversation.message(question)).close(writer)
      // Looked up in the list, so an agent that is no longer there is passed over and the answer
      // still ends.
      const agent = this.#agents.all().find(({ agent }) => agent.id === message.agentId)?.agent
      if (agent) new AgentVoice(agent).close(writer)
    }
    const beats = [...this.#pace(writer.finish(), wishes, connectorUse), ...writer.giveUp]
    for (const task of writer.plannedTasks) this.#planTask(task)
    // Times count from now on, not from the first start of the answer, so the beats of a
    // continuation begin near zero again.
    conversation.begin({ key: toMessageKey(message), startedAt: now, beats })
    const answeredAt = now + endOfBeats(beats)
    const { foundTitle } = this.#chats.find(message.chatId)
    // The title moves only forwards. If it was due at 1,006,000 and the answer now ends at
    // 1,003,000, it comes at 1,003,000, while a later end leaves it at 1,006,000.
    this.#chats.change(message.chatId, {
      updatedAt: new Date(now),
      answeredAt,
      // It was to come with an end that this one has taken the place of.
      foundTitle: { ...foundTitle, at: Math.min(foundTitle.at, answeredAt) }
    })
  }

  #pace(
    written: readonly Beat[],
    { chatSettings }: Wishes,
    connectorUse?: ConnectorUse
  ): readonly Beat[] {
    // How long a server takes is not for us to say.
    if (connectorUse?.state === "calling") return written
    const timesLonger = this.#timesLonger()
    if (timesLonger === 0) return atOnce(written)
    // The quicker pace is applied first and the factor then stretches its result, so both have
    // their effect.
    return slowed(chatSettings.flashAnswers ? accelerated(written) : written, timesLonger)
  }

  #stopAnswer({ chatId, ...key }: AnswerKey): void {
    const { running } = this.#chats.open(chatId)
    // A stop can arrive late. Without this check it would end a newer answer in the same chat.
    if (running && isSameMessage(running.key, key)) this.#chats.stop(chatId)
  }

  /** The chat as it is at that moment, and what the answer does from then on. */
  async *#follow(
    { chatId, ...key }: AnswerKey,
    signal: AbortSignal,
    now = this.#clock.now()
  ): ReplyParts {
    // A queue, because more stops can come while the reader of the stream has not asked for the
    // next part.
    const stops: Stop[] = []
    let stopped = new AbortController()
    const stop = (stop: Stop) => {
      stops.push(stop)
      stopped.abort()
    }
    // Listens before the snapshot is taken, so no stop is lost in between.
    this.#chats.stops.on(chatId, stop)
    try {
      const conversation = this.#chats.open(chatId, now)
      // Taken before the `yield`, where the stream may rest for long. What happens meanwhile
      // arrives through `stops`.
      let running: RunningAnswer | null | undefined = conversation.running
      yield {
        type: "bootstrap",
        chat: toRecord(this.#chats.find(chatId), now),
        messages: conversation.page(newestTurns).items,
        canvas: conversation.canvas().map(withoutStoredDeck)
      }
      // Ends when no stop is left to go on from, when a stop has no `next`, or when the next
      // answer is another message.
      while (running && isSameMessage(running.key, key)) {
        for await (const step of this.#stepsAfter(now, running, stops, stopped.signal, signal)) {
          yield "part" in step
            ? withoutDecks(step.part)
            : { type: "message", messageId: key.id, messageVersion: key.version, ...step }
        }
        // Takes the stop that ended the steps. If the beats simply ran out, the queue is empty,
        // and `running` becomes undefined.
        running = stops.shift()?.next
        // An aborted controller stays so for good, hence a new one. While stops are left in the
        // queue the aborted one is kept, so that the next run is cut without waiting.
        if (stops.length === 0) stopped = new AbortController()
      }
      // The reader has gone, so the stream has no end part, and the answer does not count as seen.
      if (signal.aborted) return
      const { generationStatus } = this.#chats.open(chatId).message(key)
      yield generationStatus === "error"
        ? { type: "error", error: { code: ChatErrorCodes.CHAT_STREAM_INTERRUPTED } }
        : { type: "done" }
      // Whoever has read to the end has seen the answer.
      this.#chats.change(chatId, { seenAt: this.#clock.now() })
    } finally {
      this.#chats.stops.off(chatId, stop)
    }
  }

  /** Each when its time has come, up to the end or to where the answer is stopped. */
  async *#stepsAfter(
    now: number,
    { beats, startedAt }: RunningAnswer,
    stops: readonly Stop[],
    stopped: AbortSignal,
    gone: AbortSignal
  ): AsyncGenerator<Change> {
    const either = AbortSignal.any([stopped, gone])
    for (const { at, ...step } of stepsOf(beats)) {
      // Such a beat is in the snapshot already and would be told twice. With a start at 1,000 and
      // a snapshot at 3,500, beats up to 2,500 are left out.
      if (startedAt + at <= now) continue
      // An abort ends the wait early. The error is swallowed because the lines below decide by
      // which signal it was.
      await this.#clock.until(startedAt + at, either).catch(() => {})
      if (gone.aborted) return
      // What was due before the stop is still told. For a stop at 2,200 a step at 2,000 goes out,
      // and one at 2,500 does not.
      if (stops[0] && at > stops[0].elapsed) break
      yield step
    }
    // Comes last, since the patches change the message as it stands after the steps before the
    // stop.
    if (stops[0]?.patches.length) yield { patches: stops[0].patches }
  }
}

/** Of the answers before a turn. */
const listScenes = (
  { branch }: Pick<Conversation, "branch">,
  before = Number.POSITIVE_INFINITY
): readonly (string | undefined)[] =>
  branch.filter(({ role, turn }) => role === "assistant" && turn < before).map(({ scene }) => scene)

const listAppTools = ({ appProvidedTools }: SendRequest): readonly string[] =>
  listTaskNames(appProvidedTools?.groups ?? [])

const readAppContext = ({ mcpAppInteractions = [] }: SendRequest): readonly string[] =>
  mcpAppInteractions.flatMap(({ feature }) =>
    feature.interactions.flatMap(({ content }) => content.map(({ text }) => text))
  )

/**
 * Later entries win: { a: 1 } followed by { a: 2 } gives a = 2. Without entries the result is an
 * empty object.
 */
const readEntered = ({ enteredValues = [] }: SendRequest): OpenUiValues =>
  Object.assign({}, ...enteredValues.map(({ values }) => values)) as OpenUiValues

/** Whoever writes something else instead does not want to answer any more. */
function giveUpQuestions(conversation: Conversation): void {
  // Only the last message can still be waiting. If it is the person's own, or has nothing pending,
  // the conversation is left untouched.
  const last = conversation.branch.at(-1)
  if (last?.role !== "assistant") return
  const { contentChunks } = conversation.message(last)
  if (getPendingTaskCallbackChunks(contentChunks ?? []).length === 0) return
  conversation.change(last, { contentChunks: cancelPendingTaskCallbackChunks(contentChunks) })
}

/** All that is known of the user, with what the user has just told. */
function recall(data: CloudData, told: string | undefined, now: number): readonly string[] {
  // Read before the new memory is stored, so that it is not in the result twice. Only an exactly
  // equal text counts as known.
  const known = readMemories(data).map(({ content }) => content)
  if (told === undefined || known.includes(told)) return known
  remember(data, [told], now)
  return [told, ...known]
}

function rememberAllowed(data: CloudData, given: readonly GivenAnswer[]): Wishes {
  const { allowedTools = [] } = readWishes(data)
  const allowed = given.flatMap(({ callback, rememberScope }) =>
    callback.callbackName === "ask_user_confirmation" && rememberScope === "user"
      ? [callback.input.taskName]
      : []
  )
  if (allowed.length > 0) {
    // The set keeps each tool once: ["a", "b"] with a new "b" stays ["a", "b"].
    writeWishes(data, { allowedTools: [...new Set([...allowedTools, ...allowed])] })
  }
  // Read again, because the first reading lacks what has just been written.
  return readWishes(data)
}

/**
 * Patches are wrapped into a "message" part by #follow, while a `part` goes out nearly as it is.
 */
type Change = { readonly patches: MessagePatches } | { readonly part: ChatStreamPart }

/**
 * Does for canvases in the stream what the bootstrap does for those in the snapshot, so readers
 * get the same form from both.
 */
const withoutDecks = (part: ChatStreamPart): ChatStreamPart =>
  part.type === "canvas" ? { ...part, canvas: withoutStoredDeck(part.canvas) } : part

/*
 * Keeps a chat in memory and plays answers into it piece by piece. `ask` and `edit` prepare the
 * messages and pass them to `#answer`, whose timer calls `addChunk` until the text is used up and
 * then calls `stop`. Changes go through `#set`, which replaces the state object and then tells the
 * listeners. A turn is a question followed by its answer, and `#firstTurn` together with the
 * number of messages gives the number of the next turn.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { anAnswer, aQuestion, aText } from "../../message-parts/examples/aMessageView.tsx"
import { coldRoomAnswer, coldRoomQuestion } from "../../message-parts/examples/coldRoom.ts"

export interface ExampleMessage {
  readonly key: string
  readonly message: ChatMessage
  readonly isGenerating: boolean
  readonly isLast: boolean
  /** A picture whose size nobody knows before it is there. */
  readonly picture?: string
}

export interface ExampleState {
  readonly messages: readonly ExampleMessage[]
  readonly hasOlder: boolean
  /** Of the question that was asked here last. */
  readonly askedKey: string | null
  readonly isGenerating: boolean
  readonly requestCount: number
}

const turnsPerPage = 20
const chunkMs = 25
/**
 * Joins the text parts of the sample answer and leaves out those that carry a `_context`. The
 * timer cuts this string into small pieces again.
 */
const answerText = (coldRoomAnswer.contentChunks ?? [])
  .flatMap((chunk) => (chunk.type === "text" && !chunk._context ? chunk.text : []))
  .join("")
const steps = (coldRoomAnswer.contentChunks ?? []).filter(({ type }) => type === "tool_call")

/** A long chat whose answers come from nowhere, to try out what a reader meets. */
export class ExampleConversation {
  #state: ExampleState
  /**
   * The number of the earliest loaded turn. It has to move together with the messages put in
   * front, because `ask` and `edit` count turns from it.
   */
  #firstTurn: number
  #timer = 0
  readonly #listeners = new Listeners()

  /**
   * With 100 turns, loading starts at 80, so turns 80 to 99 are there as 40 messages and older
   * ones remain. With 20 turns or fewer, everything is loaded at once.
   */
  constructor(turnCount: number) {
    this.#firstTurn = Math.max(0, turnCount - turnsPerPage)
    this.#state = {
      messages: someTurns(this.#firstTurn, turnCount),
      hasOlder: this.#firstTurn > 0,
      askedKey: null,
      isGenerating: false,
      requestCount: 0
    }
  }

  /**
   * Must stand below `#listeners`, since fields are set up in the order they are written.
   */
  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): ExampleState => this.#state

  readonly loadOlder = async (delayMs = 300): Promise<void> => {
    await new Promise((resolve) => setTimeout(resolve, delayMs))
    // Read after the wait, so two calls that overlap load different pages: from 80, the first
    // brings turns 60 to 79 and the second 40 to 59. At turn 0 the page is empty.
    const firstTurn = Math.max(0, this.#firstTurn - turnsPerPage)
    const older = someTurns(firstTurn, this.#firstTurn)
    this.#firstTurn = firstTurn
    this.#set({ messages: [...older, ...this.#state.messages], hasOlder: firstTurn > 0 })
  }

  readonly ask = (): void => {
    // 80 + 40 / 2 = 100, the turn after the last loaded one.
    const turn = this.#firstTurn + Math.ceil(this.#state.messages.length / 2)
    const messages = this.#state.messages.map((item) => (item.isLast ? stopped(item) : item))
    this.#answer([...messages, aTurnsQuestion(turn, coldRoomQuestion.content ?? "")], turn)
  }

  /** The last question in other words: its answer goes, and another one comes. */
  readonly edit = (): void => {
    const { messages } = this.#state
    // The same count less one, which is the turn being replaced: 80 + 40 / 2 - 1 = 99. The new
    // messages therefore take over the keys of the old ones.
    const turn = this.#firstTurn + Math.ceil(messages.length / 2) - 1
    const question = aTurnsQuestion(turn, "And how long if the door is opened every hour?")
    this.#answer([...messages.slice(0, -2), question], turn)
  }

  readonly stop = (): void => {
    // Clearing a timer that has already ended does nothing, so `stop` may be called at any time.
    clearInterval(this.#timer)
    this.#set({
      isGenerating: false,
      messages: this.#state.messages.map((item) => (item.isGenerating ? finished(item) : item))
    })
  }

  /** One more piece of the last answer. */
  readonly addChunk = (text = " It holds the cold a little longer when it is full."): void => {
    const last = this.#state.messages.at(-1)
    if (last) this.#change(last.key, [...(last.message.contentChunks ?? []), aText(text)])
  }

  /** The last answer loses some lines at its end. */
  readonly shrink = (): void => {
    const last = this.#state.messages.at(-1)
    const chunks = last?.message.contentChunks ?? []
    // Rounds up what is kept: of ten chunks eight stay, while of four or fewer none is lost.
    if (last) this.#change(last.key, chunks.slice(0, Math.ceil(chunks.length * 0.8)))
  }

  /** A picture arrives in an earlier answer. */
  readonly showPicture = (key: string): void => {
    this.#set({
      messages: this.#state.messages.map((item) =>
        item.key === key ? { ...item, picture: aPicture } : item
      )
    })
  }

  #answer(before: readonly ExampleMessage[], turn: number): void {
    // Without this an earlier timer would go on writing into the new answer, because `addChunk`
    // adds to whichever message is last.
    clearInterval(this.#timer)
    const message = anAnswer(steps, { id: `answer ${turn}`, turn, generationStatus: "in-progress" })
    this.#set({
      messages: [...before, { key: `${turn} answer`, message, isGenerating: true, isLast: true }],
      askedKey: `${turn} question`,
      isGenerating: true,
      requestCount: this.#state.requestCount + 1
    })
    let length = 0
    this.#timer = window.setInterval(() => {
      // The first argument is read before `length` grows, so the pieces are 0 to 7, 7 to 14 and so
      // on. The last one may be shorter.
      this.addChunk(answerText.slice(length, (length += 7)))
      if (length >= answerText.length) this.stop()
    }, chunkMs)
  }

  /**
   * Copies just the item with this key. The others remain the same objects.
   */
  #change(key: string, contentChunks: readonly ContentChunk[]): void {
    this.#set({
      messages: this.#state.messages.map((item) =>
        item.key === key
          ? { ...item, message: { ...item.message, contentChunks: [...contentChunks] } }
          : item
      )
    })
  }

  #set(change: Partial<ExampleState>): void {
    // The state has to be replaced before the listeners are told, as they read it through
    // `getState`.
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}

const stopped = (item: ExampleMessage): ExampleMessage => ({ ...item, isLast: false })

const finished = (item: ExampleMessage): ExampleMessage => ({
  ...item,
  isGenerating: false,
  message: { ...item.message, generationStatus: "success" }
})

/**
 * `#answer` builds `askedKey` in the same form as this key, and the two must stay alike for the
 * active exchange to be found.
 */
const aTurnsQuestion = (turn: number, content: string): ExampleMessage => ({
  key: `${turn} question`,
  message: aQuestion({ id: `question ${turn}`, turn, content }),
  isGenerating: false,
  isLast: false
})

const questions = [
  "How warm may the ripening room be?",
  "What does the handbook say about turning the wheels in the first week?",
  "Thanks. And in summer?"
]

const answers = [
  "Between 10 and 13 °C. Below that the rind takes weeks longer, and above it the fat begins to sweat.",
  "Every day for the first week, then every second day:\n\n1. Wipe the board before the wheel goes back.\n2. Turn it over, not around.\n3. Write the date on the **shelf**, not on the wheel.\n\nWheels that were brined twice can wait until the third day.",
  "| Month | Room | Humidity |\n| --- | --- | --- |\n| June | 12 °C | 88% |\n| July | 12.5 °C | 86% |\n| August | 12.5 °C | 85% |\n\nKeep the door shut at noon:\n\n```python\ndef may_open(hour):\n    return hour < 10 or hour > 18\n```\n\nThe rest of the day an open door costs more than it brings."
]

/**
 * `until` itself is left out. Turn 80 gets the number 81 in its text and, as 80 % 3 is 2, the
 * third question and the third answer. Both lists need the same length to stay paired.
 */
function someTurns(first: number, until: number): ExampleMessage[] {
  return Array.from({ length: until - first }, (_, index) => {
    const turn = first + index
    const text = answers[turn % answers.length]!
    return [
      aTurnsQuestion(turn, `${turn + 1}. ${questions[turn % questions.length]}`),
      {
        key: `${turn} answer`,
        message: anAnswer([aText(text)], { id: `answer ${turn}`, turn }),
        isGenerating: false,
        isLast: false
      }
    ]
  }).flat()
}

/**
 * The encoding is needed for the colours, too: a bare # would end the data and begin a fragment.
 */
const aPicture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="480" height="240"><rect width="480" height="240" fill="#ddeee6"/><path d="M40 200 180 60l90 100 50-50 120 90z" fill="#135548"/></svg>'
)}`

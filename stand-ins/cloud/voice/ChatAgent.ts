/*
 * Carries a spoken conversation on as a chat. Incoming sound is cut into frames for the Listener,
 * whose text either grows the sentence being heard or completes it. A completed sentence sends a
 * question to Replies, and while the reply comes in, the words of its answer are read from the
 * chat and given to the Voice, which hands out the frames to be played. The chat's id may be null
 * at first and is taken from the reply; an abort signal for each question ends its speech.
 */
import { randomUUID } from "node:crypto"
import { getTextContent, type MessageKey, toMessageKey } from "#shared/records/chat/index.ts"
import type { JoinRequest } from "#shared/service/voice.ts"
import type { AgentChatMessage } from "#shared/service/voiceRoom.ts"
import type { Chats } from "../chats/Chats.ts"
import { FRAME_BYTES, Listener } from "../meetings/Listener.ts"
import type { Replies } from "../replies/Replies.ts"
import type { OpenAgent, RoomAgent } from "./RoomAgent.ts"
import { Voice } from "./Voice.ts"

/** What people say here, one after the other. Nobody understands speech. */
const questions = [
  "How long does an open soft cheese keep?",
  "What can I cook from yesterday’s potatoes?"
]

/** Writes what it hears into a chat, and speaks the answers. Whoever goes on talking silences it. */
export class ChatAgent implements RoomAgent {
  readonly #chats: Chats
  readonly #replies: Replies
  readonly #place: Omit<JoinRequest, "chatId">
  readonly #voice = new Voice()
  readonly #listener = new Listener(
    ({ text, isCorrection }) => {
      if (isCorrection) this.#take(text)
      else this.#follow(text)
    },
    { audio_in: questions, audio_out: [] }
  )
  #sentences = 0
  #tell: (message: AgentChatMessage) => void = () => {}
  #chatId: string | null
  #sound = Buffer.alloc(0)
  #heardParts = 0
  #heard = ""
  #speaking = new AbortController()

  constructor(
    { chats, replies }: { readonly chats: Chats; readonly replies: Replies },
    { chatId, ...place }: JoinRequest
  ) {
    this.#chats = chats
    this.#replies = replies
    this.#chatId = chatId
    this.#place = place
  }

  /** Also a second time, when the first room was lost. */
  readonly enter: OpenAgent = (tell) => {
    // Only the listener for messages is replaced. The chat and the sentence heard so far stay, so
    // the talk goes on in the new room.
    this.#tell = tell
    return this
  }

  readonly speak = (): Buffer => this.#voice.nextFrame()

  readonly hear = (sound: Uint8Array): void => {
    this.#sound = Buffer.concat([this.#sound, sound])
    // Sound comes in pieces of any length, but the Listener gets whole frames with rising numbers.
    // Of two and a half frames, two go on and the half waits for the next piece.
    while (this.#sound.length >= FRAME_BYTES) {
      this.#listener.hear("audio_in", this.#sound.subarray(0, FRAME_BYTES), this.#heardParts++)
      this.#sound = this.#sound.subarray(FRAME_BYTES)
    }
  }

  readonly leave = (): void => this.#speaking.abort()

  #follow(word: string): void {
    this.#heard = `${this.#heard} ${word}`.trim()
    // Two words are needed to interrupt, as #take needs them for a question.
    if (this.#heard.includes(" ")) this.#stopSpeaking()
    this.#tell({ type: "heard", text: this.#heard })
  }

  /** All of it, however soon somebody has paused. A single word was only a noise. */
  #take(text: string): void {
    // The count moves on even when the text is then dropped as noise. Texts 0, 1 and 2 get the
    // first, the second and again the first question.
    const question = questions[this.#sentences++ % questions.length]!
    this.#heard = ""
    if (text.includes(" ")) {
      this.#ask(question).catch((error: unknown) => console.error("Nobody answers:", error))
    } else this.#tell({ type: "heard", text: "" })
  }

  #stopSpeaking(): void {
    // Aborting only makes #ask return at its next part. The voice and the answer in the chat have
    // to be stopped by themselves.
    this.#speaking.abort()
    this.#voice.stop()
    // It may have been deleted meanwhile.
    if (this.#chatId !== null && this.#chats.has(this.#chatId)) this.#chats.stop(this.#chatId)
  }

  async #ask(text: string): Promise<void> {
    // An aborted controller cannot be used again, so each question gets its own. The signal is
    // kept here because the field may already belong to a later question when the next part comes.
    this.#speaking = new AbortController()
    const { signal } = this.#speaking
    const last = this.#chatId === null ? null : this.#chats.open(this.#chatId).branch.at(-1)
    const parts = this.#replies.send(
      {
        ...this.#place,
        mode: "append",
        chatId: this.#chatId,
        requestId: randomUUID(),
        agentId: null,
        agentsApiAgentId: null,
        features: [],
        integrations: [],
        libraries: [],
        after: last ? toMessageKey(last) : null,
        message: { contentChunks: [{ type: "text", text }], files: [] }
      },
      signal
    )
    let answer: MessageKey | null = null
    let spoken = 0
    for await (const part of parts) {
      if (part.type === "bootstrap") {
        this.#chatId = part.chat.id
        answer = toMessageKey(part.messages.at(-1)!)
        this.#tell({ type: "answer", chatId: this.#chatId, answer })
      }
      if (signal.aborted || !answer) return
      // Read from the chat and not from the part, so this is the whole text so far. From "Keep it
      // co" the words "Keep" and "it" are spoken; once more has followed, speech goes on at word
      // 2.
      const words = this.#wordsOf(answer)
      // The last one may still grow.
      const known = part.type === "done" ? words : words.slice(0, -1)
      this.#voice.say(known.slice(spoken))
      // Never goes back, so a text that became shorter does not have its words spoken twice.
      spoken = Math.max(spoken, known.length)
    }
  }

  #wordsOf(answer: MessageKey): readonly string[] {
    const { contentChunks } = this.#chats.open(this.#chatId!).message(answer)
    return getTextContent({ contentChunks: contentChunks ?? [] })
      .split(/\s+/)
      .filter(Boolean)
  }
}

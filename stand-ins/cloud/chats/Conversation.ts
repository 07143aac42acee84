import { TRPCError } from "@trpc/server"
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  getMessagesActiveBranch,
  type ChatMessage,
  type ChatMessagesList,
  type MessageKey,
  type MessagePlace,
  isSameMessage,
  nameMessage
} from "#shared/records/chat/index.ts"
import { stepsUntil, type Beat, type MessagePatches, type Step } from "../answers/Beat.ts"
import type { CloudData } from "../base/CloudData.ts"

interface Place extends MessagePlace {
  /** Of an answer: what it was made from. */
  readonly scene?: string
}

/** The answer that is being written. What it has said by now follows from the clock. */
export interface RunningAnswer {
  readonly key: MessageKey
  readonly startedAt: number
  readonly beats: readonly Beat[]
}

/** Lists leave out the content of messages that are that many turns old. */
const turnsWithContent = 100

/** A chat's messages, as they are at one moment. Nobody keeps it for longer. */
export class Conversation {
  readonly #data: CloudData
  readonly #now: number
  #places: readonly Place[]
  #running: RunningAnswer | null

  constructor(data: CloudData, now: number, firstMessages: () => readonly ChatMessage[]) {
    this.#data = data
    this.#now = now
    // A text: the transformer would take ten times as long to go through thousands of places.
    const places = data.read<string | null>("places", null)
    this.#places = places === null ? [] : (JSON.parse(places) as readonly Place[])
    this.#running = data.read<RunningAnswer | null>("running", null)
    if (places === null) this.#fill(firstMessages())
    this.#settle()
  }

  /** What is shown, from the first message on. */
  get branch(): readonly Place[] {
    return getMessagesActiveBranch(this.#places)
  }

  get running(): RunningAnswer | null {
    return this.#running
  }

  /** All versions of all messages. */
  whole(): ChatMessagesList {
    return { items: this.#read(this.#places), ...this.#flags() }
  }

  /** What is shown of so many turns: the newest, or those before a turn. */
  page(turns: number, before?: number | null): ChatMessagesList {
    const { branch } = this
    const last = branch.at(-1)?.turn ?? 0
    const end = before ?? last + 1
    const start = Math.max(0, end - turns)
    const items = this.#read(branch.filter(({ turn }) => turn >= start && turn < end))
    return {
      items: items.map((message) =>
        message.turn > last - turnsWithContent ? message : withoutContent(message)
      ),
      ...this.#flags(),
      ...(start > 0 && { nextCursor: start })
    }
  }

  message(key: MessageKey): ChatMessage {
    return this.#read([this.#find(key)])[0]!
  }

  /** All versions of the documents, each with all its files. */
  canvas(): CanvasRecord[] {
    const kept = this.#data.read<CanvasRecord[]>("canvas", [])
    const written = this.#running ? canvasesOf(stepsSoFar(this.#running, this.#now)) : []
    // Somebody may have corrected what a running answer has just delivered.
    const isKept = (canvas: CanvasRecord) => kept.some((other) => isSameMessage(other, canvas))
    return [...kept, ...written.filter((canvas) => !isKept(canvas))]
  }

  /** Of each document the version that is shown at the end, corrected or not. */
  newestCanvases(): CanvasRecord[] {
    const shown = new Set(this.branch.map(nameMessage))
    const versions = this.canvas().filter(({ messageId: id, messageVersion: version }) =>
      shown.has(nameMessage({ id: id ?? "", version: version ?? 0 }))
    )
    return [...Map.groupBy(versions, ({ id }) => id).values()].map(
      (same) => same.toSorted((a, b) => b.order - a.order)[0]!
    )
  }

  /** With those that a running answer is still going to write. */
  plannedCanvases(): CanvasRecord[] {
    return [...this.canvas(), ...canvasesOf(this.#running?.beats ?? [])]
  }

  /** Free also of what a running answer is still going to write. */
  nextCanvasVersion(id: string): number {
    const versions = this.plannedCanvases().filter((canvas) => canvas.id === id)
    return 1 + Math.max(0, ...versions.map(({ version }) => version))
  }

  /** Puts a version in the place of the one that was there, or behind all others. */
  keepCanvas(canvas: CanvasRecord): void {
    const kept = this.#data.read<CanvasRecord[]>("canvas", [])
    const place = kept.findIndex((other) => isSameMessage(other, canvas))
    this.#data.write("canvas", place < 0 ? [...kept, canvas] : kept.with(place, canvas))
  }

  /** Adds a version, which is then the one that is shown of its message. */
  add(message: ChatMessage, scene?: string): void {
    this.#write(message)
    this.#placeAll([...this.#places, { ...toPlace(message, "active"), ...(scene && { scene }) }])
    this.show(message)
  }

  /** Shows a version in place of the message's others. */
  show(key: MessageKey): void {
    this.#find(key)
    const show = (place: Place): Place =>
      place.id === key.id
        ? { ...place, status: place.version === key.version ? "active" : "inactive" }
        : place
    this.#placeAll(this.#places.map(show))
  }

  change(key: MessageKey, change: Partial<ChatMessage>): void {
    this.#write({ ...this.#stored(key), ...change })
  }

  nextVersion(id: string): number {
    const versions = this.#places.filter((place) => place.id === id)
    return 1 + Math.max(0, ...versions.map(({ version }) => version))
  }

  removeFrom(turn: number): void {
    this.#placeAll(this.#places.filter((place) => place.turn < turn))
  }

  begin(answer: RunningAnswer): void {
    this.#run(answer)
  }

  /** Keeps what the running answer has said so far, and drops what was planned. */
  interrupt(): void {
    if (this.#running) this.#finish(this.message(this.#running.key))
  }

  /** Ends the running answer where it is. Gives what that changes. */
  stop(): MessagePatches {
    if (!this.#running) return []
    const message = this.message(this.#running.key)
    const patches: MessagePatches = [
      ...(message.contentChunks ?? []).flatMap((chunk, index) =>
        chunk.type === "tool_call" && !chunk.isDone
          ? [{ op: "add", path: `/contentChunks/${index}/isInterrupted`, value: true } as const]
          : []
      ),
      { op: "replace", path: "/generationStatus", value: "canceled" }
    ]
    this.#finish(apply(message, patches))
    return patches
  }

  /** Takes messages as they are, each with its place. */
  #fill(messages: readonly ChatMessage[]): void {
    this.#data.atOnce(() => {
      for (const message of messages) this.#write(message)
      this.#placeAll(messages.map((message) => toPlace(message, message.status)))
    })
  }

  #find(key: MessageKey): Place {
    return this.#places.find((place) => isSameMessage(place, key)) ?? missing()
  }

  #read(places: readonly Place[]): ChatMessage[] {
    const running = this.#running
    const versionsById = Map.groupBy(this.#places, ({ id }) => id)
    return places.map((place) => {
      const versions = versionsById
        .get(place.id)!
        .map(({ version }) => version)
        .toSorted((a, b) => a - b)
      const index = versions.indexOf(place.version)
      const stored = this.#stored(place)
      return {
        ...(running && isSameMessage(running.key, place)
          ? soFar(stored, running, this.#now)
          : stored),
        status: place.status,
        versionCount: versions.length,
        prevVersion: versions[index - 1] ?? null,
        nextVersion: versions[index + 1] ?? null
      }
    })
  }

  #flags(): Partial<ChatMessagesList> {
    const canvas = this.canvas()
    if (canvas.length === 0) return {}
    const shown = new Set(this.branch.map(nameMessage))
    const offBranch = canvas
      .flatMap(({ messageId: id, messageVersion: version }) =>
        id !== null && version !== null ? [{ id, version }] : []
      )
      .filter((key) => !shown.has(nameMessage(key)))
    return { canvasMessagesOffActiveBranch: offBranch }
  }

  /** Writes down an answer that has come to its end since somebody looked. */
  #settle(): void {
    if (!this.#running) return
    const message = soFar(this.#stored(this.#running.key), this.#running, this.#now)
    if (message.generationStatus !== "in-progress") this.#finish(message)
  }

  #finish(message: ChatMessage): void {
    this.#write(message)
    this.#data.write("canvas", this.canvas())
    this.#run(null)
  }

  #run(answer: RunningAnswer | null): void {
    this.#running = answer
    this.#data.write("running", answer)
  }

  #placeAll(places: readonly Place[]): void {
    this.#places = places
    this.#data.write("places", JSON.stringify(places))
  }

  #stored(key: MessageKey): ChatMessage {
    return this.#data.read<ChatMessage | null>(`message/${nameMessage(key)}`, null) ?? missing()
  }

  #write(message: ChatMessage): void {
    this.#data.write(`message/${nameMessage(message)}`, message)
  }
}

const toPlace = (
  { id, version, turn, role, parentId, parentVersion }: ChatMessage,
  status: ChatMessage["status"]
): Place => ({ id, version, status, turn, role, parentId, parentVersion })

const canvasesOf = (beats: readonly Beat[]): CanvasRecord[] =>
  beats.flatMap((beat) => ("part" in beat && beat.part.type === "canvas" ? [beat.part.canvas] : []))

const stepsSoFar = ({ beats, startedAt }: RunningAnswer, now: number): Step[] =>
  stepsUntil(beats, now - startedAt)

const soFar = (message: ChatMessage, running: RunningAnswer, now: number): ChatMessage =>
  apply(
    message,
    stepsSoFar(running, now).flatMap((step) => ("patches" in step ? step.patches : []))
  )

const withoutContent = (message: ChatMessage): ChatMessage => ({
  ...message,
  content: null,
  contentChunks: null,
  contentOmitted: true
})

function missing(): never {
  throw new TRPCError({ code: "NOT_FOUND", message: "There is no such message." })
}

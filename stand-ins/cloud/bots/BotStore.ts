import type { EventEmitter } from "node:events"
import { diff } from "#shared/helpers/state-patch/index.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import type { BotStateEvent } from "#shared/service/bots/threads.ts"
import type { CloudData } from "../base/CloudData.ts"
import type { StoredBot } from "./StoredBot.ts"

interface NumberedEvent {
  readonly number: number
  readonly event: BotStateEvent
}

/** Whoever has missed more begins with the whole state. */
const maxKeptEvents = 200

/** The bots of one person in one workspace, and what has changed in them since the service started. */
export class BotStore {
  /** Tells, by the bot's id, that there is more; and that of any bot. */
  readonly changes: EventEmitter<Record<string, []>>
  readonly #data: CloudData
  readonly #first: () => readonly StoredBot[]
  readonly #events = new Map<string, NumberedEvent[]>()
  #count = 0

  constructor(
    data: CloudData,
    changes: EventEmitter<Record<string, []>>,
    first: () => readonly StoredBot[]
  ) {
    this.#data = data
    this.changes = changes
    this.#first = first
  }

  get ids(): readonly string[] {
    const known = this.#data.read<readonly string[] | null>("bots", null)
    if (known) return known
    const first = this.#first()
    this.#data.atOnce(() => {
      for (const bot of first) this.#data.write(`bot/${bot.botId}`, bot)
      this.#data.write(
        "bots",
        first.map(({ botId }) => botId)
      )
    })
    return first.map(({ botId }) => botId)
  }

  get all(): readonly StoredBot[] {
    return this.ids.map((id) => this.find(id)!)
  }

  find(botId: string): StoredBot | null {
    return this.ids.includes(botId) ? this.#data.read<StoredBot | null>(`bot/${botId}`, null) : null
  }

  write(bot: StoredBot): void {
    const { botId } = bot
    const before = this.find(botId)
    if (before === null) this.#data.write("bots", [...this.ids, botId])
    this.#data.write(`bot/${botId}`, bot)
    const event = eventOf(before, bot)
    if (event) {
      const events = this.#events.get(botId) ?? []
      this.#events.set(botId, [...events, { number: ++this.#count, event }].slice(-maxKeptEvents))
    }
    this.changes.emit(botId)
    this.changes.emit("any")
  }

  /** Something has changed in a bot's folder. Its chief's list has it, too. */
  noteDocuments(botId: string): void {
    // The first documents are there before the first bots.
    if (this.#data.read("bots", null) === null) return
    for (const id of new Set([botId, OSKA_BOT_ID])) {
      const bot = this.find(id)
      if (!bot) continue
      const documentsChange = (bot.state.documentsChange ?? 0) + 1
      this.write({ ...bot, state: { ...bot.state, documentsChange } })
    }
  }

  /** What came after that event; null when too much did, or another run of the service knows it. */
  since(botId: string, number: number): readonly NumberedEvent[] | null {
    if (number > this.#count) return null
    const events = this.#events.get(botId) ?? []
    const first = events[0]?.number ?? 0
    if (events.length >= maxKeptEvents && first > number + 1) return null
    return events.filter((event) => event.number > number)
  }

  get latest(): number {
    return this.#count
  }
}

export function standingOf({ standing, state, endedFor }: StoredBot): BotStanding {
  if (standing === "running") return { kind: "ready", state }
  if (standing === "ended") return { kind: "ended", name: endedFor === null ? null : state.botName }
  return { kind: standing }
}

function eventOf(before: StoredBot | null, bot: StoredBot): BotStateEvent | null {
  if (before?.standing !== "running" || bot.standing !== "running") {
    return before?.standing === bot.standing ? null : { view: standingOf(bot) }
  }
  const patches = diff(before.state, bot.state)
  return patches.length === 0 ? null : { patches }
}

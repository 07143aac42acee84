import { randomUUID } from "node:crypto"
import type { BotNote } from "#shared/records/bots/BotNote.ts"
import type { BotState } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { wakingEvent, type WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import type { DesktopOrder } from "#shared/service/bots/desktop.ts"
import type { BrowserPicture } from "./computer/LiveBrowser.ts"
import { folderOfBot, type NewDocument } from "./documents/BotDrive.ts"
import type { StoredBot } from "./StoredBot.ts"
import type { BotTurn } from "./threads/BotThreads.ts"

type NewItem<Item = InboxItem> = Item extends unknown
  ? Omit<Item, "inboxItemId" | "status" | "createdAt">
  : never

/** What has made a bot begin. It goes with the first thing that the bot does about it. */
export type Woken = Pick<BotTurn, "key" | "text" | "events"> & { readonly threadId?: string }

type WithoutKey<Order> = Order extends unknown ? Omit<Order, "idempotencyKey"> : never

/** Changes a bot as it does something, at that time. */
export class BotWriter {
  bot: StoredBot
  readonly now: number
  /** Said and done in its threads meanwhile. */
  readonly turns: BotTurn[] = []
  /** Written meanwhile. */
  readonly saved: NewDocument[] = []
  /** Documents that it has given another name, or none: those are gone. */
  readonly moved: { readonly name: string; readonly to: string | null }[] = []
  #woken: Woken | null

  constructor(bot: StoredBot, now: number, woken: Woken | null = null) {
    this.bot = bot
    this.now = now
    this.#woken = woken
  }

  get state(): BotState {
    return this.bot.state
  }

  change(change: Partial<BotState>): void {
    this.bot = { ...this.bot, state: { ...this.state, ...change } }
  }

  thread(id: string): BotThread | undefined {
    return [this.state.orchestrator, ...this.state.threads].find((thread) => thread.id === id)
  }

  changeThread(id: string, change: Partial<BotThread>): void {
    const changed = (thread: BotThread): BotThread =>
      thread.id === id ? { ...thread, updatedAt: this.now, ...change } : thread
    this.change({
      orchestrator: changed(this.state.orchestrator),
      threads: this.state.threads.map(changed)
    })
  }

  /** The thread has come to an end, and the bot's own thread hears of it. */
  report(threadId: string, outcome: WorkerOutcome, report: string, does: BotTurn["does"]): void {
    const { handle, title } = this.thread(threadId)!
    const event = wakingEvent({ type: "worker_result", worker: { handle, title }, outcome, report })
    this.turns.push({ threadId: this.state.orchestrator.id, at: this.now, events: [event], does })
  }

  /** As the bot's own thread has it when it hands work to another one, which then begins. */
  brief(
    threadId: string,
    text: string,
    does: NonNullable<BotTurn["does"]>,
    at: number = this.now
  ): void {
    const { title, handle, role } = this.state.orchestrator
    const from = { title, handle, ...(role === "orchestrator" && { role }) } as const
    this.turns.push({ threadId, at, events: [wakingEvent({ type: "brief", from, text })], does })
  }

  /** Gives its id. */
  startThread(thread: Partial<BotThread> & Pick<BotThread, "title" | "kind">): string {
    const id = randomUUID()
    const handle = toHandle(thread.title)
    const placement = thread.kind === "code_local" ? "local" : "remote"
    const started = { id, handle, placement, status: "working", updatedAt: this.now } as const
    this.change({ threads: [...this.state.threads, { ...started, ...thread }] })
    return id
  }

  /** Does something about what has woken it; in its own thread, unless that was in another one. */
  wake(turn: Omit<BotTurn, "at" | "threadId"> & { readonly threadId?: string }): void {
    const woken = turn.threadId === undefined ? this.takeWoken() : null
    this.turns.push({ threadId: this.state.orchestrator.id, at: this.now, ...woken, ...turn })
  }

  /** Null once the bot has done something about it. */
  takeWoken(): Woken | null {
    const woken = this.#woken
    this.#woken = null
    return woken
  }

  /** Puts something before the user, and gives its id. */
  ask(item: NewItem, { isQuiet = false }: { readonly isQuiet?: boolean } = {}): string {
    const inboxItemId = randomUUID()
    const asked = { inboxItemId, status: "open", createdAt: this.now, ...item }
    this.change({ inbox: [...this.state.inbox, asked] })
    if (!isQuiet) this.#ring(asked as InboxItem)
    return inboxItemId
  }

  item(inboxItemId: string): InboxItem | undefined {
    return this.state.inbox.find((item): item is InboxItem => idOf(item) === inboxItemId)
  }

  settle(inboxItemId: string, change: object): void {
    const settled = { status: "closed", settledAt: this.now, snoozedUntil: null, ...change }
    this.changeItem(inboxItemId, settled)
  }

  changeItem(inboxItemId: string, change: object): void {
    const inbox = this.state.inbox.map((item) =>
      idOf(item) === inboxItemId ? { ...(item as object), ...change } : item
    )
    this.change({ inbox })
  }

  /** In the bot's own folder. Gives the document's path. With a note it is meant for the user. */
  save(name: string, content: string | Uint8Array, note?: string): string {
    const path = `${folderOfBot(this.bot.botId)}/${name}`
    const forYou =
      note === undefined
        ? null
        : { from: "bot" as const, by: this.state.botName, note, sharedAt: this.now }
    this.saved.push({ path, content, updatedAt: this.now, ...(forYou && { forYou }) })
    return path
  }

  /** Its browser shows this from now on. */
  browse(picture: BrowserPicture): void {
    this.bot = { ...this.bot, picture }
    this.change({
      browser: { driver: { kind: "nobody" }, ...this.state.browser, state: "running" }
    })
  }

  /** For one of the user's computers. `key` is that of the ask that has allowed it. */
  order(clientId: string, order: WithoutKey<DesktopOrder>, key: string = randomUUID()): string {
    const orders = [...this.bot.orders, { ...order, idempotencyKey: key, clientId }]
    this.bot = { ...this.bot, orders }
    return key
  }

  #ring(item: InboxItem): void {
    const kind = item.kind === "notice" || item.kind === "question" ? item.kind : "approval"
    const note: BotNote = {
      noteId: randomUUID(),
      kind,
      text: ringingText(item),
      at: this.now,
      inboxItemId: item.inboxItemId,
      ...(item.aboutThreadId != null && { threadId: item.aboutThreadId }),
      ...(item.kind === "notice" && item.document != null && { document: item.document })
    }
    this.bot = { ...this.bot, notes: [...this.bot.notes, note].slice(-100) }
  }
}

function ringingText(item: InboxItem): string | null {
  switch (item.kind) {
    case "notice":
      return item.text
    case "question":
      return item.question ?? item.questions?.[0]?.question ?? null
    case "approval":
      return item.reason ?? null
    default:
      return null
  }
}

const idOf = (item: unknown): unknown => (item as Partial<InboxItem>).inboxItemId

const toHandle = (title: string): string =>
  title
    .toLowerCase()
    .replaceAll(/[^\p{L}\p{N}]+/gu, "-")
    .replaceAll(/^-|-$/g, "")
    .slice(0, 40)

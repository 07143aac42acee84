/*
 * Stands in for the service of the bots' inbox, with all of its state in memory. Reads give what
 * `items` holds at that moment; answers and dismissals go through `#settle`, which checks the
 * state, notes what the bot was told and replaces the item through `change`. The two flags are
 * read at each call, so an example can switch them while the page is open.
 */
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import type { InboxAnswer, InboxItem } from "#shared/records/bots/InboxItem.ts"
import { isWaitingAsk } from "../../../bots/faces/index.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"

const names = { oska: "Oska", watcher: "Market watcher" }
type BotId = keyof typeof names

interface AnswerInput extends InboxAnswer {
  readonly inboxItemId: string
}

/** Keeps what two bots ask, as their service does. */
export class ExampleBotAsks {
  /** What bots were told. */
  readonly answers: unknown[] = []
  /** Neither reads nor answers get through. */
  isAway = false
  /** Answers get through, and nobody hears of it. */
  isMute = false
  items: readonly { readonly botId: BotId; readonly item: unknown }[]

  constructor(items: readonly unknown[]) {
    // All given items belong to `watcher`, so `oska` is listed with nothing waiting.
    this.items = items.map((item) => ({ botId: "watcher", item }))
  }

  /** As if somebody else did it, or the bot itself. */
  change(inboxItemId: string, change: Partial<InboxItem>): InboxItem {
    // Builds a new list and a new item instead of writing into the old ones, so results handed out
    // earlier stay as they were.
    this.items = this.items.map((one) => {
      const item = one.item as InboxItem
      return item.inboxItemId === inboxItemId ? { ...one, item: { ...item, ...change } } : one
    })
    return this.#find(inboxItemId)
  }

  /**
   * These functions are made before the constructor's body has set `items`. That works because
   * they read it only when called.
   */
  readonly service: BotAnswers = {
    // They share no projects.
    "projects.list": () => ({ projects: [] }),
    "projectInbox.list": () => ({ asks: [] }),
    "projectInbox.notices": () => ({ notices: [] }),
    "kivets.list": () => {
      this.#reach()
      return {
        kivets: (Object.keys(names) as BotId[]).map((botId) => this.#list(botId)),
        maxKivets: 5
      }
    },
    "inbox.all": () => {
      this.#reach()
      const chonks = Object.entries(names).map(([botId, name]) => ({ botId, name }))
      return { items: this.items, chonks }
    },
    "inbox.item": ({ inboxItemId }: { inboxItemId: string }) => {
      this.#reach()
      return this.#find(inboxItemId)
    },
    "inbox.answer": ({ inboxItemId, choice, text, answers }: AnswerInput) => {
      const answer = { choice, text, ...(answers && { answers }) }
      return this.#settle(inboxItemId, { status: "answered", answer })
    },
    "inbox.dismiss": ({ inboxItemId }: { inboxItemId: string }) =>
      this.#settle(inboxItemId, { status: "dismissed" }),
    "inbox.snooze": ({ inboxItemId, now }: { inboxItemId: string; now: number }) =>
      this.change(inboxItemId, { snoozedUntil: now + 60 * 60_000 })
  }

  #settle(inboxItemId: string, change: Partial<InboxItem>): InboxItem {
    this.#reach()
    const item = this.#find(inboxItemId)
    if (item.status !== "open") {
      // Repeating an answer is harmless: a second `{ choice: "No", text: null }` gets the settled
      // item back, while "Yes" is refused. The comparison is by JSON text, so the order of the
      // keys counts. Two dismissals match because neither has an answer.
      if (JSON.stringify(answerOf(item)) === JSON.stringify(answerOf(change))) return item
      throw refusal({ code: "PRECONDITION_FAILED", httpStatus: 412 })
    }
    this.answers.push(answerOf(change) ?? change.status)
    const settled = this.change(inboxItemId, { ...change, settledAt: Date.now() })
    // Thrown after the change is stored: the caller sees a failure, yet trying again with the same
    // answer finds the item settled and succeeds.
    if (this.isMute) throw new Error("The connection was cut")
    return settled
  }

  #reach(): void {
    if (this.isAway) throw new Error("The service is away")
  }

  #find(inboxItemId: string): InboxItem {
    // An unknown id finds nothing, and reading `item` then throws a TypeError.
    const found = this.items.find(({ item }) => (item as InboxItem).inboxItemId === inboxItemId)
    return found!.item as InboxItem
  }

  #list(botId: BotId): ListedKivet {
    const now = Date.now()
    const waiting = this.items.filter(
      (one) => one.botId === botId && isWaitingAsk(one.item as InboxItem, now)
    )
    return {
      botId,
      name: names[botId],
      status: "available",
      waiting: waiting.length,
      activity: null,
      lastActiveAt: null,
      didntReply: false
    }
  }
}

const answerOf = (item: Partial<InboxItem>): unknown => ("answer" in item ? item.answer : undefined)

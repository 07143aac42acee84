/*
 * Serves the questions and notices that bots leave for the user. Answers, dismissals and decisions
 * about plugins all go through `settle`, which changes the item in the store and then resumes the
 * bot that waits for it. Snoozing goes around it, since the item stays open. An item is found by
 * the ids of its bot and of itself, and is read anew after a change.
 */
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import { findNextRun } from "../../tasks/taskTimes.ts"
import type { Bots } from "../Bots.ts"
import { alreadySettled, notThere } from "../refuse.ts"

interface ItemName {
  readonly botId: string
  readonly inboxItemId: string
}

export function inbox(bots: Bots): GroupHandlers<BotContract["inbox"]> {
  const { store } = bots
  // An unknown bot and an unknown item end in the same error.
  const find = ({ botId, inboxItemId }: ItemName): InboxItem => {
    const items = store.find(botId)?.state.inbox as readonly InboxItem[] | undefined
    const item = items?.find((known) => known.inboxItemId === inboxItemId)
    if (!item) throw notThere("There is no such question.")
    return item
  }
  /** The same answer twice is one; another one comes too late. */
  const settle = (name: ItemName, change: Partial<InboxItem>): InboxItem => {
    const item = find(name)
    // Compares just the fields of this change, as JSON, since answers are objects. Allowing twice
    // returns the settled item and does not resume the bot again; denying after allowing throws.
    if (item.status !== "open") {
      const isSame = Object.entries(change).every(
        ([key, value]) => JSON.stringify(item[key as keyof InboxItem]) === JSON.stringify(value)
      )
      if (isSame) return item
      throw alreadySettled()
    }
    // The order counts: the item has to be settled in the store before the bot is resumed, because
    // the bot is handed the item as it was read after the change.
    bots.change(name.botId, (bot) => bot.settle(name.inboxItemId, change))
    const settled = find(name)
    bots.resume(name.botId, name.inboxItemId, { settled })
    // Read once more, as resuming the bot may have touched the item.
    return find(name)
  }
  return {
    all: () => {
      // Items of bots that are paused or ended are left out, and so are the names of those bots.
      const present = store.all.filter(({ standing }) => standing === "running")
      return {
        items: present.flatMap(({ botId, state }) =>
          state.inbox.map((item) => {
            const { aboutThreadId } = item as InboxItem
            // An item about no thread, or about one that is gone, gets a null title.
            const thread = state.threads.find(({ id }) => id === aboutThreadId)
            return { botId, item, threadTitle: thread?.title ?? null }
          })
        ),
        chonks: present.map(({ botId, state }) => ({ botId, name: state.botName }))
      }
    },
    // Asks without failing: where the other routes throw for an unknown item, this gives null.
    item: (name) => {
      try {
        return find(name)
      } catch {
        return null
      }
    },
    answer({ botId, inboxItemId, choice, text, answers }) {
      const name = { botId, inboxItemId }
      // Questions keep the choice and the text as they were given. An approval is turned into a
      // decision below.
      if (find(name).kind !== "approval") {
        const answer = { choice, text, ...(answers && { answers }) }
        return settle(name, { status: "answered", answer })
      }
      // Whatever is not "deny" allows. So "always_allow" gives the decision "allow" with
      // `alwaysAllowed` true and `allowedForThread` false. The text is kept as a reason just for a
      // denial.
      return settle(name, {
        status: "answered",
        decision: choice === "deny" ? "deny" : "allow",
        denialReason: choice === "deny" ? text : null,
        alwaysAllowed: choice === "always_allow",
        allowedForThread: choice === "allow_for_thread"
      })
    },
    dismiss(name) {
      const { kind } = find(name)
      // What was only told is done once it was read.
      if (kind === "notice") return settle(name, { status: "answered" })
      // An approval that is waved away counts as denied, so the bot gets a clear decision and does
      // not go ahead.
      return settle(name, {
        status: "dismissed",
        ...(kind === "approval" && { decision: "deny" })
      })
    },
    snooze({ botId, inboxItemId, now, timezone }) {
      const name = { botId, inboxItemId }
      if (find(name).status !== "open") throw alreadySettled()
      // Nine in the morning in the user's own time zone: put off at 14:00 it comes back tomorrow,
      // at 8:00 still today. If no next run is found, `now` is stored.
      const morning = { type: "recurring", cron: "0 9 * * *", timeZone: timezone } as const
      const snoozedUntil = findNextRun(morning, now) ?? now
      // Not a settling: the status stays open and the bot is not resumed.
      bots.change(botId, (bot) => bot.changeItem(inboxItemId, { snoozedUntil }))
      return find(name)
    },
    decidePlugin: ({ decision, ...name }) => ({
      item: settle(name, {
        status: "answered",
        answer: { choice: decision, text: null }
      })
    })
  }
}

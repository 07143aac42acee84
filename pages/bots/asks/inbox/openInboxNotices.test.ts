/*
 * Checks how `openInboxNotices` joins the list that was read with the chief's live state. The same
 * list is given each time while the chief's view changes, and the expected strings show both the
 * order and where each title comes from.
 */
import { expect, it } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { aBotState } from "../../faces/examples/botState.ts"
import type { BotConnection, BotView } from "../../procedures/index.ts"
import { aNotice } from "../examples/items.ts"
import { openInboxNotices, type ListedNotice } from "./openInboxNotices.ts"

/**
 * The equal `createdAt` lets a listed and a live notice with one id count as the same.
 */
const notice = (inboxItemId: string, fields = {}) =>
  aNotice({ inboxItemId, createdAt: 1, ...fields })
const listed = (botId: string, item = notice("old")): ListedNotice => ({
  botId,
  item,
  threadTitle: "As listed"
})
/**
 * "cleared" is still open here but answered in the list, so it must not appear. "new" is in the
 * live state alone and is missing when that can't be used.
 */
const chief = (kind: "live" | "reconnecting"): BotView => ({
  kind: "ready",
  connection: { kind } satisfies BotConnection,
  state: aBotState({
    inbox: [notice("new", { aboutThreadId: "t" }), notice("old"), notice("cleared")]
  })
})
const inbox = [
  listed("watcher", notice("theirs")),
  listed(OSKA_BOT_ID),
  listed(OSKA_BOT_ID, notice("cleared", { status: "answered" }))
]
/**
 * Names the thread of "new"; "old" falls back to its listed title.
 */
const names = new Map([["t", "Prices"]])

it.each([
  {
    when: "the chief is followed live",
    view: chief("live"),
    shown: ["new: Prices", "old: As listed", "theirs: As listed"]
  },
  {
    when: "it can't be heard for a moment",
    view: chief("reconnecting"),
    shown: ["theirs: As listed", "old: As listed"]
  },
  {
    when: "it has not started",
    view: { kind: "not_started" } as const,
    shown: ["theirs: As listed", "old: As listed"]
  }
])("shows what nobody has put away when $when", ({ view, shown }) => {
  const notices = openInboxNotices(inbox, view, names)
  expect(notices.map(({ item, threadTitle }) => `${item.inboxItemId}: ${threadTitle}`)).toEqual(
    shown
  )
})

import { expect, it } from "vitest"
import type { BotNote } from "#shared/records/bots/BotNote.ts"
import { aBotService } from "../fixtures/aBotService.ts"
import { BotNotices, type ShownBubble } from "./BotNotices.ts"
import { botNotificationBubble } from "./botNotificationBubble.ts"

it.each([
  { kind: "approval", text: "to **write**", body: "Waiting for your approval: to write" },
  { kind: "approval", text: null, body: "Waiting for your approval" },
  { kind: "question", text: "Which\nday?", body: "Which day?" },
  { kind: "question", text: " ", body: "Waiting for your answer" },
  { kind: "notice", text: "Done", body: "Done", isAsk: false },
  { kind: "notice", text: null, body: "Has news for you", isAsk: false }
] as const)("says “$body” of $kind $text", ({ kind, text, body, ...row }) => {
  const isAsk = !("isAsk" in row)
  const bubble = { title: "Ledger", body, kind: isAsk ? "botBlocking" : "botResponse" }
  const tell = (mode: "all" | "blocking" | "none") =>
    botNotificationBubble(" Ledger ", { kind, text }, mode)
  expect([tell("all"), tell("blocking"), tell("none")]).toEqual([
    bubble,
    isAsk ? bubble : null,
    null
  ])
})

const aNote = (inboxItemId: string, at: number): BotNote => ({
  noteId: inboxItemId,
  kind: "question",
  text: inboxItemId,
  at,
  inboxItemId
})

it("rings for what is new and open, and takes it back once it was answered elsewhere", async () => {
  const { client, openItems } = aBotService({})
  const shown: ShownBubble[] = []
  const notices = new BotNotices({
    client,
    mode: () => "all",
    since: 10,
    show: async (notice) => shown.push(notice) > 0
  })
  openItems.add("old").add("one").add("other")
  await notices.tell("oska", "Oska", [
    aNote("old", 10),
    aNote("one", 11),
    aNote("answered", 12),
    aNote("other", 13)
  ])
  expect(shown.map(({ body, route }) => [body, route])).toEqual([
    ["one", "/code/inbox?bot=oska&ask=one"],
    ["other", "/code/inbox?bot=oska&ask=other"]
  ])
  const areGone = () => shown.map(({ signal }) => signal.aborted)
  openItems.delete("one")
  await notices.closeAnswered("oska")
  expect(areGone()).toEqual([true, false])
  shown[1]!.onClick()
  expect(areGone()).toEqual([true, true])
})

/*
 * Checks that a drop before or after another pinned chat becomes a pair of neighbours, and that
 * applying these gives the expected order.
 */
import { expect, it } from "vitest"
import { aListChat } from "../../../parts/chat-lists/examples/aListChat.ts"
import { applyPinnedChatReorder, getPinnedChatReorder } from "./pinnedOrder.ts"

const ids = ["a", "b", "c", "d"]

// In the first case c goes before a, where nothing stands above it, so previousChatId is null and
// abcd becomes cabd. The last two leave the order as it is, and so give null.
it.each([
  { move: ["c", "a", "before"], to: { previousChatId: null, nextChatId: "a" }, order: "cabd" },
  { move: ["a", "d", "after"], to: { previousChatId: "d", nextChatId: null }, order: "bcda" },
  { move: ["a", "c", "before"], to: { previousChatId: "b", nextChatId: "c" }, order: "bacd" },
  { move: ["b", "a", "after"], to: null, order: "abcd" },
  { move: ["b", "b", "before"], to: null, order: "abcd" }
] as const)("moves $move", ({ move: [chatId, target, position], to, order }) => {
  const reorder = getPinnedChatReorder(ids, chatId, target, position)
  expect(reorder).toEqual(to && { chatId, ...to })
  const chats = ids.map((id) => aListChat({ id }))
  const moved = reorder ? applyPinnedChatReorder(chats, reorder) : chats
  expect(moved.map(({ id }) => id).join("")).toBe(order)
})

it("puts a chat at the top when its neighbour has gone", () => {
  const chats = ids.map((id) => aListChat({ id }))
  const moved = applyPinnedChatReorder(chats, { chatId: "c", previousChatId: "gone" })
  expect(moved[0]?.id).toBe("c")
})

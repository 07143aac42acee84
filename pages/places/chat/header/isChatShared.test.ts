/*
 * Pins down that a chat counts as shared when one copy is not private, unless the chat is
 * read-only.
 */
import { expect, it } from "vitest"
import { isChatShared } from "./isChatShared.ts"

it.each([
  { copies: [], permission: "write", isShared: false },
  { copies: ["private"], permission: "write", isShared: false },
  { copies: ["private", "public"], permission: "write", isShared: true },
  { copies: ["public"], permission: "read_only", isShared: false }
] as const)("$permission, copies: $copies", ({ copies, permission, isShared }) => {
  // Builds just the two fields that the function reads, not a whole chat record.
  const chat = { copies: copies.map((visibility) => ({ visibility })), permission }
  expect(isChatShared(chat)).toBe(isShared)
})

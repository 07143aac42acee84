/*
 * Runs McpAppController against a stored record that is only a variable, so a test can hand what
 * one controller wrote to the next. The tests follow an app through registering, opening, leaving
 * the chat and closing, and check which of these steps touch the record.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { ShownMcpApps } from "#shared/desktop/synced-store/shownMcpAppsStore.ts"
import { McpAppController } from "./McpAppController.ts"
import type { McpAppContext, McpAppControllerPart } from "./McpAppControllerPart.ts"
import { toStoredShownMcpApps } from "./shownMcpApps.ts"

// Closing after the last display host has gone waits for a timer, which the test runs by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const chat = (contextId: string): McpAppContext => ({ surface: "chat", contextId })
const partIn = (contextId: string, id = "1"): McpAppControllerPart => ({
  type: "mcp_app_resource",
  uri: "ui://a",
  integrationId: "a",
  toolCall: { type: "tool_call", id, name: "show", isDone: true },
  context: chat(contextId)
})

/**
 * `stored` is a function because each write replaces the variable; a plain property would keep
 * showing the first record.
 */
function begin(shown: ShownMcpApps = {}) {
  let stored = shown
  const controller = new McpAppController({ shown, writeShown: (next) => void (stored = next) })
  return { controller, stored: () => stored }
}

it("brings an app back in the chat in which it was open, also after a restart", () => {
  const first = begin()
  const leaveA = first.controller.enterMcpAppContext(chat("a"))
  first.controller.registerMcpAppPart(partIn("a"))
  expect(first.controller.openMcpApp(partIn("a"))).toBe(true)
  expect(first.stored()).toEqual({ "chat:a": "chat:a:1" })
  // The chat is left before the close is requested. In this order the app goes, but its entry
  // stays in the record, which is what brings it back below.
  leaveA()
  first.controller.requestCloseMcpApp()
  expect(first.controller.active).toBe(null)
  first.controller.enterMcpAppContext(chat("b"))
  first.controller.registerMcpAppPart(partIn("b"))
  expect(first.controller.incoming).toBe(null)

  // A new controller that gets nothing but the record stands for the restart. The app becomes
  // incoming once its part is registered in the entered chat.
  const { controller, stored } = begin(first.stored())
  const leave = controller.enterMcpAppContext(chat("a"))
  const part = partIn("a")
  controller.registerMcpAppPart(part)
  expect(controller.incoming).toBe(part)
  expect(controller.acceptIncomingMcpApp()).toBe(true)
  expect([controller.active, controller.incoming]).toEqual([part, null])
  // Here the close comes while the chat is still entered, so the entry goes from the record too.
  controller.closeMcpApp()
  leave()
  expect(stored()).toEqual({})
})

it("keeps an open app whose message leaves the page, in its latest form", () => {
  const { controller } = begin()
  const withdraw = controller.registerMcpAppPart(partIn("a"))
  controller.openMcpApp(partIn("a"))
  const later = { ...partIn("a"), uri: "ui://later" }
  const withdrawLater = controller.registerMcpAppPart(later)
  // The later part was registered under the same key, so withdrawing the earlier one must not
  // remove it.
  withdraw()
  expect(controller.getState().registered.size).toBe(1)
  withdrawLater()
  expect(controller.active).toBe(later)
})

it("opens nothing that cannot be shown, and closes what a new host does not show", () => {
  const { controller } = begin()
  expect(controller.openMcpApp({ ...partIn("a"), canOpen: false })).toBe(false)
  const detach = controller.attachMcpAppDisplayHost({ canDisplay: () => true })
  controller.openMcpApp(partIn("a"))
  const detachNext = controller.attachMcpAppDisplayHost({ canDisplay: () => false })
  // The second host has replaced the first, whose late detaching must leave the second in charge.
  detach()
  expect(controller.active).toBe(null)
  expect(controller.openMcpApp(partIn("a"))).toBe(false)
  detachNext()
  controller.openMcpApp(partIn("a"))
  // Attached and detached at once. The app is still open right after this and closes only when the
  // timers have run.
  controller.attachMcpAppDisplayHost({ canDisplay: () => true })()
  expect(controller.active).not.toBe(null)
  vi.runAllTimers()
  expect(controller.active).toBe(null)
})

it("stores the latest fifty, and the chat in view is one of them", () => {
  // Gives chat:0 to chat:50. Opening an app in chat:0 moves that entry to the end, so chat:1 is
  // then the oldest of the 51 and drops out.
  const shown = Object.fromEntries(Array.from({ length: 51 }, (_, n) => [`chat:${n}`, `key ${n}`]))
  const { controller, stored } = begin(shown)
  controller.enterMcpAppContext(chat("0"))
  controller.openMcpApp(partIn("0"))
  const kept = toStoredShownMcpApps(stored())
  expect(Object.keys(kept)).toHaveLength(50)
  expect(Object.keys(kept).at(-1)).toBe("chat:0")
  expect("chat:1" in kept).toBe(false)
})

/*
 * Tests three parts of the tools that apps offer to a chat: which sources a chat may use, the
 * guard that starts a callback once, and the turning of registered page tools into catalogue
 * entries. The guard tests load its module anew to imitate a reload, while sessionStorage carries
 * over within a test.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import type { ModelContext } from "#shared/webmcp/index.ts"
import { getAppProvidedToolSources } from "./getAppProvidedToolSources.ts"
import { loadDocumentModelContext } from "./loadDocumentModelContext.ts"
import {
  QUORVEL_APP_STARTED_CALLBACKS_MAX,
  type startQuorvelAppCallbackOnce
} from "./startQuorvelAppCallbackOnce.ts"
import { toAppProvidedTool } from "./toAppProvidedTool.ts"

beforeEach(() => sessionStorage.clear())
// Without this the setItem that throws would stay on Storage.prototype for later tests.
afterEach(() => vi.restoreAllMocks())

const flags = {
  oska_work_app_provided_tools: true,
  oska_work_local_mcp: true,
  quorvel_apps_side_panel: true,
  quorvel_apps_webmcp: true
}
const workChat = {
  productType: PRODUCT_TYPES.WORK,
  isIncognito: false,
  isScheduledTask: false,
  flags
}

// Flags count only when exactly true, so the string "true" leaves the local bridge off. The panel
// does not need a Work chat, but incognito chats and scheduled tasks get nothing.
it.each([
  { when: "all is on", chat: {}, sources: [true, true, true] },
  { when: "the chat is incognito", chat: { isIncognito: true }, sources: [false, false, false] },
  { when: "a task asks", chat: { isScheduledTask: true }, sources: [false, false, false] },
  {
    when: "it is no Work chat",
    chat: { productType: PRODUCT_TYPES.CHAT },
    sources: [false, false, true]
  },
  {
    when: "flags are nearly on",
    chat: { flags: { ...flags, oska_work_local_mcp: "true", quorvel_apps_webmcp: false } },
    sources: [true, false, false]
  }
])("picks whose tools a chat gets when $when", ({ chat, sources }) => {
  const { desktopCallbacks, desktopLocalBridge, quorvelAppPanel } = getAppProvidedToolSources({
    ...workChat,
    ...chat
  })
  expect([desktopCallbacks, desktopLocalBridge, quorvelAppPanel]).toEqual(sources)
})

let loads = 0
/** The function as a page has it that has just loaded: only the window's storage is as before. */
async function reload(): Promise<typeof startQuorvelAppCallbackOnce> {
  // A new query makes a new module address, so the import runs the module again with fresh
  // variables instead of returning the cached one.
  const file = `startQuorvelAppCallbackOnce.ts?load=${++loads}`
  const address = import.meta.url.replace(/[^/]*$/, file)
  const module = await import(/* @vite-ignore */ address)
  return module.startQuorvelAppCallbackOnce
}

it("starts the call of an app once, also across a reload", async () => {
  const run = vi.fn(() => Promise.reject(new Error("No room")))
  const start = await reload()
  await expect(start("a", run)).rejects.toThrow("No room")
  // The same page gets the first outcome again, here the rejection, without a second run; after
  // the reload that outcome is gone and only the fact of the start is left.
  await expect(start("a", run)).rejects.toThrow("No room")
  const startAfterReload = await reload()
  await expect(startAfterReload("a", run)).rejects.toThrow(
    "The Quorvel app call a has already started"
  )
  expect(run).toHaveBeenCalledTimes(1)

  // Enough newer calls push "a" out of the limited memory, so it may run once more.
  for (let index = 0; index < QUORVEL_APP_STARTED_CALLBACKS_MAX; index += 1) {
    await startAfterReload(`newer ${index}`, async () => index)
  }
  expect(await startAfterReload("a", async () => "again")).toBe("again")
})

it("runs a call that it cannot remember", async () => {
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("Full", "QuotaExceededError")
  })
  const warn = vi.spyOn(console, "warn").mockReturnValue()
  const start = await reload()
  expect(await start("a", async () => 1)).toBe(1)
  expect(warn).toHaveBeenCalledOnce()
})

it("finds the tools of a page, and leaves out what no catalogue can hold", async () => {
  const [context, same] = await Promise.all([
    loadDocumentModelContext(),
    loadDocumentModelContext()
  ])
  expect(same).toBe(context)
  const { registerTool, getTools } = bound(context!)
  await registerTool({ name: "book", description: "Books a room", execute: () => 1 })
  await registerTool({ name: "long", description: "x".repeat(5000), execute: () => 1 })
  const warn = vi.spyOn(console, "warn").mockReturnValue()
  // The first tool gives no schema and still gets an empty object schema; the description of 5000
  // characters makes the second undefined, with one warning.
  expect((await getTools()).map(toAppProvidedTool)).toEqual([
    {
      name: "book",
      description: "Books a room",
      inputSchema: { type: "object", properties: {} },
      outputSchema: {},
      requiresConfirmation: true
    },
    undefined
  ])
  expect(warn).toHaveBeenCalledOnce()
})

/**
 * Methods taken off an object lose their this, so they are bound before the test destructures
 * them.
 */
const bound = (context: ModelContext) => ({
  registerTool: context.registerTool.bind(context),
  getTools: context.getTools.bind(context)
})

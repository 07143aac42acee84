/*
 * Tests what keeps the agent in bounds: the guard around its navigation, the opening of pages, the
 * cutting of text, the check of addresses and the words of a permission question. The first half
 * plays on a page whose load never ends, so that a test decides itself what ends the wait: the
 * user, a hidden panel, the clock or a closing opener. The rest are tables of inputs and results
 * for functions that need no browser.
 */
import { Effect } from "effect"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { fakeBrowser, shownPlace } from "../fixtures/fakeBrowser.ts"
import { BrowserAgentErrorCode } from "../service/BrowserOperationError.ts"
import { BrowserAgentOpen } from "./BrowserAgentOpen.ts"
import { parseBrowserUrl } from "./parseBrowserUrl.ts"
import { resolvePassiveBrowserToolPermission } from "./permissionContext.ts"
import {
  BROWSER_ENGINE_ADMISSION_MS,
  runGotoWithTakeoverGuard
} from "./runGotoWithTakeoverGuard.ts"
import { sliceUtf16Chunk } from "./utf16Chunks.ts"

// Just these two are replaced, so that a time limit passes at once while promises go on as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }))
afterEach(() => void vi.useRealTimers())

const a = "https://a.test/"
const b = "https://b.test/"
/**
 * The signal of a caller who never gives up: nobody holds the controller that could abort it.
 */
const nobody = new AbortController().signal
const never = () => new Promise<never>(() => {})

/** A page that is seen, and never finishes to load what comes next. */
async function aSlowPage() {
  const browser = fakeBrowser()
  // The order counts. The page first loads normally and is shown, and only then gets a load that
  // never ends. Were it not seen from the start, hiding it would not stop the agent.
  await browser.service.navigate("1", a)
  browser.service.setLayout("1", shownPlace(true))
  browser.views[0]!.loaded = never()
  return { ...browser, view: browser.views[0]! }
}
type SlowPage = Awaited<ReturnType<typeof aSlowPage>>

it.each([
  {
    what: "the user clicks",
    end: ({ view }: SlowPage) => view.tell({ _tag: "UserInteraction", kind: "Input" }),
    code: "user_takeover",
    message: "Browser navigation interrupted by user takeover"
  },
  {
    what: "the panel is hidden",
    // Ends the navigation only because the page was visible when the guard began.
    end: ({ service }: SlowPage) => service.setLayout("1", shownPlace(false)),
    code: "page_not_visible",
    message: "Browser page is no longer visible"
  },
  {
    what: "nothing comes",
    end: () => void vi.advanceTimersByTime(BROWSER_ENGINE_ADMISSION_MS),
    code: "operation_timeout",
    message: "Browser navigation timed out"
  }
])("stops the agent's navigation when $what", async ({ end, code, message }) => {
  const page = await aSlowPage()
  const going = runGotoWithTakeoverGuard(page.service, "1", b, nobody)
  // The expectation is attached before `end` runs, so the rejection finds a handler when it comes.
  const failure = expect(going).rejects.toMatchObject({ code, message })
  end(page)
  await failure
  // One stop, with the code the agent also gets. The navigation itself carries the agent's own
  // reason, `browser_unavailable`.
  expect(page.view.did).toEqual([`navigate ${b} browser_unavailable`, `stop ${code}`])
})

it("goes nowhere for a caller that has given up, and takes a failed load for an answer", async () => {
  const { service, views } = fakeBrowser()
  await service.navigate("1", a)
  const gone = AbortSignal.abort()
  await expect(runGotoWithTakeoverGuard(service, "1", b, gone)).rejects.toThrow(
    "Browser navigation interrupted"
  )
  // The signal was aborted before the call, so the view must not even have been asked to go there.
  expect(views[0]!.did).not.toContain(`navigate ${b} browser_unavailable`)
  // A load that fails still ends the wait. The next line passes by not throwing, and the agent can
  // read the problem from the page's state.
  views[0]!.loaded = Promise.reject(new Error("no such host"))
  await runGotoWithTakeoverGuard(service, "1", b, nobody)
})

/**
 * The window gives tab "1", the instance that `aSlowPage` has prepared. A test may pass a promise
 * of its own to hold the tab back.
 */
function anOpener(page: Pick<SlowPage, "service">, tab: Promise<string> = Promise.resolve("1")) {
  return new BrowserAgentOpen(page.service, { openTab: () => tab }, "a")
}

it("opens a page for the agent, and gives it up to a user who uses it", async () => {
  const browser = fakeBrowser()
  const opener = anOpener(browser)
  expect(await opener.open(a, { focus: true }, nobody)).toBe("1")
  expect(browser.service.state("1").url).toBe(a)

  const page = await aSlowPage()
  const opening = anOpener(page).open(b, { focus: true }, nobody)
  const failure = expect(opening).rejects.toMatchObject({
    code: BrowserAgentErrorCode.UserTakeover,
    message: "Browser open interrupted by user takeover"
  })
  // Lets the pending promises run, so that the opener knows its tab and has begun to load.
  // Otherwise the interaction would be taken for an early one.
  await vi.advanceTimersByTimeAsync(0)
  page.view.tell({ _tag: "UserInteraction", kind: "Navigation" })
  // A second interaction must change nothing: the operation is already taken over, and the page is
  // stopped once.
  page.view.tell({ _tag: "UserInteraction", kind: "Navigation" })
  await failure
  expect(page.view.did.filter((done) => done.startsWith("stop"))).toEqual(["stop user_takeover"])
})

it("remembers who was at a page before it was known to be the agent's", async () => {
  const page = await aSlowPage()
  const tab = Promise.withResolvers<string>()
  const opening = anOpener(page, tab.promise).open(b, { focus: false }, nobody)
  const failure = expect(opening).rejects.toThrow("Browser open interrupted by user takeover")
  // The tab is not known yet, so this is kept under "1". Once the window names "1" as the tab, the
  // opening ends with the kept reason.
  page.view.tell({ _tag: "UserInteraction", kind: "Input" })
  tab.resolve("1")
  await failure
})

it("lets go of a hidden page only where the user was to see it, and of all at the end", async () => {
  const page = await aSlowPage()
  const opener = anOpener(page)
  const seen = expect(opener.open(b, { focus: true }, nobody)).rejects.toThrow(
    "Browser panel is no longer visible"
  )
  // Works on the same page as `seen`, but without focus. Hiding the page ends the first alone, and
  // this one waits until the opener closes.
  const unseen = expect(opener.open(b, { focus: false }, nobody)).rejects.toMatchObject({
    code: BrowserAgentErrorCode.BrowserUnavailable,
    message: "Browser open interrupted"
  })
  await vi.advanceTimersByTimeAsync(0)
  opener.interruptHidden("1")
  await seen
  opener.close()
  await unseen
})

// The emoji takes units 2 and 3 of ten. From 0 with 3 units the cut would fall inside it, so the
// chunk ends at 2. An offset of 3 lies inside it too and moves on to 4. Offsets outside the text
// are brought to its nearest end.
it.each([
  { offset: 12, max: 5, chunk: { offset: 10, text: "", end: 10 } },
  { offset: 0, max: 3, chunk: { offset: 0, text: "ab", end: 2 } },
  { offset: 3, max: 2, chunk: { offset: 4, text: "cd", end: 6 } },
  { offset: 2, max: 1, chunk: { offset: 2, text: "", end: 2 } },
  { offset: -4, max: 1, chunk: { offset: 0, text: "a", end: 1 } },
  { offset: 8, max: 50, chunk: { offset: 8, text: "gh", end: 10 } }
])("cuts $max units at $offset without splitting a character", ({ offset, max, chunk }) => {
  expect(sliceUtf16Chunk("ab😀cdefgh", offset, max)).toEqual(chunk)
})

it.each([
  { url: "https://tern.example/a", isOpen: true },
  { url: "/a", isOpen: false },
  { url: "https://ann@tern.example/", isOpen: false },
  { url: "http://169.254.1.1/", isOpen: false }
])("lets the agent open $url: $isOpen", async ({ url, isOpen }) => {
  const outcome = await Effect.runPromise(
    Effect.match(parseBrowserUrl(url), {
      onSuccess: ({ href }) => href,
      onFailure: ({ code, message }) => `${code}: ${message}`
    })
  )
  // All refusals share one message, whether the address is relative, carries a user name or is
  // link-local.
  expect(outcome).toBe(
    isOpen
      ? url
      : "invalid_params: Expected an absolute HTTP(S) URL without credentials or cloud metadata/link-local destinations"
  )
})

/**
 * The index lies beyond the only entry, and the origin must still be found.
 */
const sleeping = (url: string, title: string) => ({ entries: [{ url, title }], index: 7 }) as const
const one = { x: sleeping(`${a}c?d`, 'A "page"') }
/**
 * With two sleeping pages a call without `pageId` is ambiguous, and its context stays empty.
 */
const two = { ...one, y: sleeping(b, "") }
const goto = (url: string) => ({ action: "goto", url })

it.each([
  {
    name: "navigate",
    input: goto("https://www.tern.example/a?b#c"),
    context: { origin: "https://tern.example", target: "Navigate to https://www.tern.example/a" }
  },
  {
    name: "navigate",
    input: goto(a),
    context: { origin: "https://a.test", target: "Navigate to https://a.test" }
  },
  { name: "navigate", input: goto("http://169.254.169.254/"), context: {} },
  { name: "navigate", input: { action: "back" }, context: {} },
  { name: "read", input: {}, context: { origin: "https://a.test", target: 'Read "A "page""' } },
  { name: "read", input: {}, histories: two, context: {} },
  {
    name: "read",
    input: { pageId: "y" },
    histories: two,
    context: { origin: "https://b.test", target: "Read page text" }
  },
  {
    name: "snapshot",
    input: { pageId: "y" },
    histories: two,
    context: { origin: "https://b.test", target: "Inspect page elements" }
  },
  { name: "read", input: { pageId: "toString" }, context: {} },
  { name: "read", input: {}, histories: null, context: {} },
  { name: "click", input: { pageId: "x" }, context: {} }
])("says what the call $name with $input touches", ({ name, input, histories = one, context }) => {
  // The default stands in for a missing `histories` only. The null of one case gets through as it
  // is.
  expect(resolvePassiveBrowserToolPermission(name, input, histories)).toEqual(context)
})

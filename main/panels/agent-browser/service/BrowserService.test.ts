/*
 * Checks how BrowserService keeps, wakes and closes the pages of its tabs, and how agent
 * operations on them show and end. Each test gets a service over fake views from fakeBrowser,
 * drives it through the service or through events of a view, and reads the outcome from the views,
 * the tab's state or the saved histories. Time moves only when a test advances it, so idle and
 * grace times pass at once. Two tables check the choice of the shown activity and the restoring of
 * stored state without a service.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { BrowserState } from "#shared/desktop/modules/index.ts"
import { fakeBrowser, shownPlace } from "../fixtures/fakeBrowser.ts"
import { AGENT_ACTIVITY_GRACE_MS, currentAgentActivity } from "./AgentPresence.ts"
import { BROWSER_VIEW_IDLE_MS } from "./BrowserService.ts"
import { restoreBrowserViewState } from "./browserViewState.ts"

// Only these two are replaced, so promises and other clocks go on as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }))
afterEach(() => void vi.useRealTimers())

const a = "https://a.test/"
const b = "https://b.test/"
/**
 * Stands for a page that hangs: nothing but an interruption can end an operation that waits for
 * it.
 */
const never = () => new Promise<never>(() => {})

it("keeps a page while somebody follows it, and its history for the next time", async () => {
  const { service, views, saved } = fakeBrowser()
  await service.navigate("1", a)
  views[0]!.show(b, "B")
  const stops = [service.subscribe("1", () => {}), service.subscribe("1", () => {})]
  // One of two followers is left, so no idle timer starts and the page outlives the full idle
  // time.
  stops[0]!()
  vi.advanceTimersByTime(BROWSER_VIEW_IDLE_MS)
  expect(views[0]!.isClosed()).toBe(false)
  stops[1]!()
  vi.advanceTimersByTime(BROWSER_VIEW_IDLE_MS)
  expect(views[0]!.isClosed()).toBe(true)
  expect(service.state("1")).toMatchObject({ url: b, title: "B" })

  // A second browser starts from what the first saved last. Its read has no live page and must
  // open one from the stored history.
  const next = fakeBrowser(saved.at(-1))
  expect(await next.service.read("1")).toEqual({ text: "a text", truncated: false })
  expect(next.views[0]!.history()).toEqual(service.history("1"))
})

it("never takes a page from the agent that reads it, however long that takes", async () => {
  const { service, views } = fakeBrowser()
  await service.navigate("1", a)
  const answer = Promise.withResolvers<string>()
  views[0]!.answer = () => answer.promise
  const reading = service.read("1")
  // The timer set by navigate fires at 300,000 ms, finds the agent busy and starts anew. The page
  // therefore closes only after a second full idle time, at 600,000 ms. The async variant also
  // lets the read get under way between timers.
  await vi.advanceTimersByTimeAsync(BROWSER_VIEW_IDLE_MS)
  answer.resolve("late")
  expect((await reading).text).toBe("late")
  vi.advanceTimersByTime(BROWSER_VIEW_IDLE_MS)
  expect(views[0]!.isClosed()).toBe(true)
})

it("reads no tab that was closed or has shown nothing, and scrolls only what is seen", async () => {
  const { service, views } = fakeBrowser({ urls: { old: a, gone: b } })
  const scroll = { direction: "down" } as const
  service.close("gone")
  for (const id of ["gone", "new"]) {
    await expect(service.read(id)).rejects.toThrow("No active browser view")
  }
  await expect(service.scroll("old", scroll)).rejects.toThrow("No active browser view")
  // None of the three refused calls created a page. Reading "old" would have, as it has a history,
  // but scrolling never opens one.
  expect(views).toEqual([])
  await service.read("old")
  await expect(service.scroll("old", scroll)).rejects.toThrow("Browser view is not visible")
  service.setLayout("old", shownPlace(true))
  expect(await service.scroll("old", scroll)).toMatchObject({ y: 10 })
})

it.each([
  { what: "the user uses the page", message: "Browser operation interrupted by user takeover" },
  { what: "the tab closes", message: "Browser view is no longer open" }
])("fails at once when $what, also while the page hangs", async ({ what, message }) => {
  const { service, views } = fakeBrowser()
  await service.navigate("1", a)
  const states: BrowserState[] = []
  service.subscribe("1", (state) => states.push(state))
  views[0]!.answer = never
  const reading = service.read("1")
  // Lets waiting promises run, so that the read gets past the opening of the page and its activity
  // has begun before it is checked.
  await vi.advanceTimersByTimeAsync(0)
  expect(states.at(-1)?.agentActivity).toEqual({ kind: "reading", action: "reading" })
  if (what === "the tab closes") service.close("1")
  else views[0]!.tell({ _tag: "UserInteraction", kind: "Input" })
  await expect(reading).rejects.toThrow(message)
  expect(service.state("1").agentActivity).toBeUndefined()
})

it("does not wait for a page that was closed before it could be read", async () => {
  const { service, views } = fakeBrowser()
  await service.navigate("1", a)
  views[0]!.loaded = never()
  const reading = service.read("1")
  // The read is still waiting for the page to become ready, so no operation has begun. Closing the
  // page has to end that wait as well.
  service.sleep("1")
  await expect(reading).rejects.toThrow("Browser view is no longer open")
})

it("shows for a moment longer what the agent has done, but not on a hidden page", async () => {
  const { service } = fakeBrowser()
  await service.navigate("1", a)
  service.setLayout("1", shownPlace(true))
  const activity = () => service.state("1").agentActivity?.action
  await service.act("1", { kind: "press", key: "Enter" })
  await service.read("1")
  // Pressing a key was held as "typing", and the read that ended after it took its place. Only one
  // ended activity is held at a time.
  expect(activity()).toBe("reading")
  vi.advanceTimersByTime(AGENT_ACTIVITY_GRACE_MS)
  expect(activity()).toBeUndefined()
  await service.read("1")
  // No time passes here: hiding the page drops the held activity without waiting for the grace
  // time.
  service.setLayout("1", shownPlace(false))
  expect(activity()).toBeUndefined()
})

const reading = { kind: "reading", action: "reading" } as const
const inspecting = { kind: "reading", action: "inspecting" } as const
const clicking = { kind: "acting", action: "clicking" } as const
const typing = { kind: "acting", action: "typing" } as const

// The latest acting one wins, else the first that runs: clicking, reading, typing gives typing,
// while reading, inspecting gives reading. A held activity wins over running ones only if it is
// acting and they are not, so held clicking hides reading but held inspecting does not.
it.each([
  { running: [], held: null, shown: null },
  { running: [reading, inspecting], held: null, shown: reading },
  { running: [clicking, reading, typing], held: null, shown: typing },
  { running: [reading], held: clicking, shown: clicking },
  { running: [reading], held: inspecting, shown: reading },
  { running: [typing], held: clicking, shown: typing },
  { running: [], held: reading, shown: reading }
])("shows $shown.action of the agent's activities (%#)", ({ running, held, shown }) => {
  const leases = running.map((activity) => ({ activity }))
  expect(currentAgentActivity(leases, held)).toEqual(shown)
})

it("opens what a page asks for: here, or in a tab of its own", async () => {
  const { service, views, tabs } = fakeBrowser()
  await service.navigate("1", a)
  views[0]!.tell({ _tag: "NavigationRequested", url: b, target: "current-tab" })
  views[0]!.tell({ _tag: "NavigationRequested", url: b, target: "background-tab" })
  // The first address is missing from the list because a tab's first page is created with it and
  // not navigated to it.
  expect(views[0]!.did).toEqual([`navigate ${b}`])
  expect(tabs).toEqual([`background-tab ${b}`])
})

it("closes for good, and tells all that went wrong", async () => {
  const { service, views, saved } = fakeBrowser()
  for (const id of ["1", "2", "3"]) await service.navigate(id, a)
  service.close("1")
  expect(Object.keys(saved.at(-1)!.histories)).toEqual(["2", "3"])
  expect(() => service.subscribe("1", () => {})).toThrow("Browser instance 1 is closed")
  views[1]!.closeFailure = new Error("one")
  views[2]!.closeFailure = new Error("two")
  // Two failures come as one AggregateError, while a single one would be thrown as it is. The last
  // check shows that a failing page does not keep the others from closing.
  expect(() => service.closeAll()).toThrow("Failed to close all browser views")
  expect(() => service.subscribe("2", () => {})).toThrow("Browser session is closed")
  expect(views.every((view) => view.isClosed())).toBe(true)
})

const historyOf = (url: string) => ({ entries: [{ url, title: "" }], index: 0 })

// The form with "urls" and no version becomes one history of a single entry for each tab. A
// history without entries is not restored, since BrowserHistory needs at least one.
it.each([
  { stored: undefined, histories: {} },
  { stored: { version: 2, histories: { x: { entries: [], index: 0 } } }, histories: {} },
  { stored: { urls: { x: a, y: b } }, histories: { x: historyOf(a), y: historyOf(b) } },
  { stored: { version: 2, histories: { x: historyOf(a) } }, histories: { x: historyOf(a) } }
])("restores what was stored (%#)", ({ stored, histories }) => {
  expect(restoreBrowserViewState(stored)).toEqual({ version: 2, histories })
})

it("keeps neither endless titles nor endless addresses", async () => {
  const { service, views, saved } = fakeBrowser()
  await service.navigate("1", a)
  // Over the limit of 16,000 characters, so this entry is left out of what is saved. It stood
  // before the current one, which moves the index from 2 to 1 and keeps it on the last page.
  views[0]!.show(`${b}?${"x".repeat(100_000)}`)
  views[0]!.show(b, "t".repeat(100_000))
  const { entries, index } = saved.at(-1)!.histories["1"]!
  expect([entries.map(({ url }) => url), index]).toEqual([[a, b], 1])
  expect(entries[1]!.title.length).toBeLessThan(1000)
})

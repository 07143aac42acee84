/*
 * Drives a browser host on a fake adapter through its three entrances: the RPC client that the
 * panel uses, the agent's tools, and the opener of panels. `run` starts a new host for a test and
 * closes its scope afterwards, while the log of the window's requests is shared and emptied first.
 * `call` goes straight to a tool, so a test about permission runs `resolvePermission` itself
 * beforehand. What came of it is read from the fake views, the saved settings and the answers. The
 * last test needs no host and works on the service alone.
 */
import { Effect, Option, Stream } from "effect"
import { RpcTest } from "effect/rpc"
import { expect, it } from "vitest"
import {
  browserModule,
  BrowserRpc,
  type OskaModuleSettingsStore,
  type StoredModuleSettings
} from "#shared/desktop/modules/index.ts"
import { aModuleScope } from "../modules/fixtures/aModuleScope.ts"
import { aWindow } from "../modules/fixtures/aWindow.ts"
import { fakeAdapter, fakeBrowser, shownPlace } from "./fixtures/fakeBrowser.ts"
import { makeBrowserHost } from "./makeBrowserHost.ts"

/**
 * Written as the browser gives it back: "a.test" typed into the address bar becomes this, with
 * scheme and final slash.
 */
const a = "https://a.test/"
const caller = { rootSessionId: "a" }

/** The browser of one session. Its window opens every tab that it is asked for. */
const aHost = Effect.gen(function* () {
  const { views, adapter, clipboard, losePanels } = fakeAdapter()
  // Each write is kept, and the last one counts as the current settings. A test can so see what
  // was stored and how often.
  const settings: StoredModuleSettings[] = []
  const store: OskaModuleSettingsStore = {
    get: () => settings.at(-1) ?? {},
    set: (_id, value) => void settings.push(value),
    subscribe: () => () => {}
  }
  const host = makeBrowserHost({ makeAdapter: Effect.succeed(adapter), settings: store })
  const scope = aModuleScope(browserModule, { cwd: "/" })
  const { rpc, agentTools, panelOpener } = yield* host.start(scope)
  const page = yield* Effect.provide(RpcTest.makeClient(BrowserRpc), rpc)
  // Puts success and failure into one value: the output, or the code of the error. Nothing asks
  // for permission on this way.
  const call = (name: string, input: object) =>
    Effect.match(agentTools!.calls[name]!(input as never, caller), {
      onSuccess: (output) => output,
      onFailure: ({ code }) => code
    })
  return { views, clipboard, losePanels, settings, scope, page, call, agentTools, panelOpener }
})

/**
 * Its length also numbers the tabs, so the first request of a test gets "tab 1".
 */
const asked: unknown[] = []
const window = aWindow(({ input }, port) => {
  asked.push(input)
  port.postMessage({ status: "ok", instanceId: `tab ${asked.length}` })
  port.close()
})

const run = <Value, Failure>(
  test: (host: Effect.Success<typeof aHost>) => Effect.Effect<Value, Failure>
) => {
  // The window outlives a test. Without this the next test would get a higher tab number and find
  // old requests in the list.
  asked.length = 0
  return Effect.runPromise(aHost.pipe(Effect.flatMap(test), Effect.scoped, Effect.provide(window)))
}

it("takes what people type to a page, a search, or an answer", () =>
  run(
    Effect.fnUntraced(function* ({ page, views, settings }) {
      // Goes the way of the address bar, so it counts as the user's doing and not the agent's.
      const type = (input: string) => page.Navigate({ instanceId: "1", input })
      expect(yield* type("a.test")).toEqual({ status: "navigated" })
      expect(views[0]!.history().entries[0].url).toBe(a)
      // A link-local address is refused even when a person types it.
      expect(yield* type("169.254.169.254")).toMatchObject({ status: "invalid" })
      expect(yield* type("two words")).toEqual({ status: "search", query: "two words" })
      const search = { instanceId: "1", query: "two words", searchEngine: "bing" } as const
      // With `remember` the chosen engine is also written to the settings, which the next line
      // looks at.
      yield* page.Search({ ...search, remember: true })
      expect(settings).toEqual([{ searchEngine: "bing" }])
      // The first address is absent here: it shows in the history of the view, and `did` names
      // only the search. The reason at the end is `user_takeover` because a person went there.
      expect(views[0]!.did).toEqual([
        "navigate https://www.bing.com/search?q=two%20words user_takeover"
      ])
      // A background tab is asked of the window without focus, and its page gets a second view
      // while the first stays.
      const target = "background-tab"
      expect(yield* page.Navigate({ instanceId: "1", input: "b.test", target })).toEqual({
        status: "navigated"
      })
      expect(asked).toMatchObject([{ moduleId: "browser", focus: false }])
      expect(views[1]!.history().entries[0].url).toBe("https://b.test/")
    })
  ))

it("gives a closed tab its pages back, and shows them to no agent meanwhile", () =>
  run(
    Effect.fnUntraced(function* ({ page, views, call, scope }) {
      const tab = { instanceId: "1" }
      yield* page.Open({ ...tab, url: a })
      yield* page.Close(tab)
      yield* page.SetLayout({ ...tab, layout: shownPlace(true) })
      // Showing the place of a closed tab makes no new view: there is still one, and it is closed.
      expect(views.map((view) => view.isClosed())).toEqual([true])
      // The tab is hidden from the agent both when it has to be found and when it is named
      // outright.
      expect(yield* call("read", {})).toBe("page_not_visible")
      expect(yield* call("read", { pageId: "1" })).toBe("page_not_visible")
      // Taking the first state is what brings the tab back. From here on the agent finds it
      // without naming it.
      const state = yield* Stream.runHead(page.State(tab))
      expect(Option.getOrThrow(state).url).toBe(a)
      expect(yield* call("read", {})).toMatchObject({ pageId: "1", text: "a text", hasMore: false })
      expect(yield* scope.storage.read).toMatchObject({ histories: { 1: {} } })
    })
  ))

it("opens pages for the agent, which says before it acts what it will touch", () =>
  run(
    Effect.fnUntraced(function* ({ page, views, call, agentTools, panelOpener }) {
      const open = (url: string) =>
        Effect.match(
          panelOpener!.open({
            codeSessionId: "a",
            panelId: "browser",
            input: { url },
            focus: true
          }),
          { onSuccess: ({ metadata }) => metadata, onFailure: ({ code }) => code }
        )
      // The address is refused before the window hears of it, so no empty tab is left behind.
      expect(yield* open("http://169.254.169.254/")).toBe("invalid_params")
      expect(asked).toEqual([])
      expect(yield* open(a)).toMatchObject({ url: a, loaded: true })
      // The page is loaded but has no place on the screen yet, and a click needs one that is seen.
      expect(yield* call("click", { ref: "e1" })).toBe("page_not_visible")
      yield* page.SetLayout({ instanceId: "tab 1", layout: shownPlace(true) })
      // The question also notes where the click may act. U+202E is the right-to-left override,
      // which would turn the words after it around, so it is expected spelled out.
      expect(yield* agentTools!.resolvePermission!("click", { ref: "e1" }, caller)).toEqual({
        origin: "https://a.test",
        target: "Buy‹U+202E›"
      })
      expect(yield* call("click", { ref: "e1" })).toMatchObject({ url: a })
      expect(views[0]!.did).toEqual(["click"])
      // The scheme alone is enough to refuse this one.
      expect(yield* call("navigate", { action: "goto", url: "file:///etc/passwd" })).toBe(
        "invalid_params"
      )
    })
  ))

it("lets no page lie over a window whose panels have gone", () =>
  run(
    Effect.fnUntraced(function* ({ page, views, losePanels, call }) {
      const tab = { instanceId: "1" }
      yield* page.Open({ ...tab, url: a })
      yield* page.SetLayout({ ...tab, layout: shownPlace(true) })
      // No layout tells the host to hide the page here. Losing the panels must do it, and the
      // agent's click must then fail as on any hidden page.
      losePanels()
      expect(views[0]!.isVisible()).toBe(false)
      expect(yield* call("click", { ref: "e1" })).toBe("page_not_visible")
    })
  ))

it.each(["read", "press"])("asks again to %s when the page has gone elsewhere meanwhile", (tool) =>
  run(
    Effect.fnUntraced(function* ({ page, views, call, agentTools }) {
      const tab = { instanceId: "1" }
      yield* page.Open({ ...tab, url: a })
      yield* page.SetLayout({ ...tab, layout: shownPlace(true) })
      const input = tool === "press" ? { key: "Enter" } : {}
      // An effect that runs anew at each `yield*`, so the same constant asks twice below.
      const ask = agentTools!.resolvePermission!(tool, input, caller)
      expect(yield* ask).toMatchObject({ origin: "https://a.test" })
      views[0]!.show("https://bank.test/account")
      // The failed call has used up the note, so a new question is needed before the call can
      // match the new site.
      expect(yield* call(tool, input)).toBe("browser_unavailable")
      expect(views[0]!.did).toEqual([])
      expect(yield* ask).toMatchObject({ origin: "https://bank.test" })
      expect(yield* call(tool, input)).toMatchObject({ url: "https://bank.test/account" })
    })
  )
)

it("pastes what its user has copied only when they were asked about that very text", () =>
  run(
    Effect.fnUntraced(function* ({ page, views, clipboard, call, agentTools }) {
      const tab = { instanceId: "1" }
      yield* page.Open({ ...tab, url: a })
      yield* page.SetLayout({ ...tab, layout: shownPlace(true) })
      const input = { key: "Control+V" }
      // The clipboard is read when this runs, not here, so the text set below is what the first
      // question covers.
      const ask = agentTools!.resolvePermission!("press", input, caller)
      clipboard.text = "two cheeses"
      // Nobody was asked yet. Other calls may go ahead without a noted question, but a paste may
      // not.
      expect(yield* call("press", input)).toBe("browser_unavailable")
      expect(yield* ask).toEqual({ origin: "https://a.test", isNewEachTime: true })
      // Page and key are the same as in the question. The changed text alone makes the call fail.
      clipboard.text = "a password"
      expect(yield* call("press", input)).toBe("browser_unavailable")
      yield* ask
      expect(yield* call("press", input)).toMatchObject({ url: a })
      // Two refusals and one success leave a single key press on the page.
      expect(views[0]!.did).toEqual(["press"])
    })
  ))

it("keeps the pages of the tabs that were used last", async () => {
  const { service, saved } = fakeBrowser()
  // Runs from 0 to 200, which is 201 tabs and one more than are kept. "tab 0" was used first and
  // drops out, so "tab 1" leads the list.
  for (let tab = 0; tab <= 200; tab++) {
    await service.navigate(`tab ${tab}`, a)
    service.sleep(`tab ${tab}`)
  }
  // Names such as "tab 1" keep the order in which they were added. Bare numbers as keys would come
  // out sorted instead.
  const kept = Object.keys(saved.at(-1)!.histories)
  expect([kept.length, kept[0]]).toEqual([200, "tab 1"])
})

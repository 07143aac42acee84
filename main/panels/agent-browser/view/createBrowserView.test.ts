/*
 * Plays the browser for one page view and checks what that view lets through, publishes and tells.
 * A test opens a view, emits the events that a browser would send, and then reads the state, the
 * events or the recorded calls. What the agent does is one pending promise, which the test
 * resolves with `answer` and an interruption rejects. Tests that read or scroll first wait for
 * `settle`, because the view counts as loading until its first load is over. One table checks the
 * address rules without a view.
 */
import { expect, it, test, vi } from "vitest"
import type {
  Browsing,
  BrowsingEvents,
  KeyInput,
  PageEvents,
  View,
  ViewEvents
} from "#desktop-shell"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { Emitter, PreventableEvent } from "../../../../desktop-shell/Emitter.ts"
import type { EnginePage } from "../actions/EnginePage.ts"
import {
  BrowserAgentErrorCode,
  browserInterruptError,
  type BrowserInterruptReason
} from "../service/BrowserOperationError.ts"
import type { BrowserViewEvent } from "../service/BrowserView.ts"
import type { BrowserEngine } from "./BrowserEngine.ts"
import type { BrowserProfile, ProfileView } from "./BrowserProfile.ts"
import {
  createBrowserView,
  type BrowserViewOptions,
  type OpenExternal
} from "./createBrowserView.ts"
import { isBrowserNavigationUrl, isBrowserSubframeUrl } from "./pageAddresses.ts"

const start = "https://cheese.example/"
const next = "https://cheese.example/next"
/**
 * Its controller is dropped, so it never aborts: what fails an operation here is the page, the
 * view or the engine.
 */
const signal = new AbortController().signal

/** A view without a browser: the test tells what its page does. */
function openFakeView(options: Partial<BrowserViewOptions> = {}) {
  // Collects what the view posts to the main frame; in the icon test the first entry is the number
  // of the question about icons.
  const posts: unknown[] = []
  const mainFrame = { post: (_channel: string, data: unknown) => posts.push(data) }
  // Already resolved, so that a load ends as soon as the pending promise callbacks have run.
  const load = { promise: Promise.resolve() }
  const page = Object.assign(new Emitter<PageEvents>(), {
    url: start,
    mainFrame,
    // Read anew at each call, so a test moves the page by assigning `page.url`.
    getURL: () => page.url,
    isLoading: (): boolean => false,
    load: vi.fn(() => load.promise),
    stop: vi.fn(),
    reload: vi.fn(async () => {}),
    kill: vi.fn(async () => {}),
    // Answers at once, so the view takes the page for alive and does not kill it before it
    // navigates.
    evaluate: async () => 1
  })
  // The title differs from the empty one in the history that the view is given: the state must
  // take it from here.
  const browsing = Object.assign(new Emitter<BrowsingEvents>(), {
    history: { entries: [{ url: start, title: "Cheese" }], index: 0 },
    restore: () => load.promise,
    go: vi.fn(async () => {}),
    setZoomFactor: vi.fn()
  })
  // Hidden until a test calls `show`, which scrolling and the launch of other programs depend on.
  let isShown = false
  const nativeView = Object.assign(new Emitter<ViewEvents>(), {
    page,
    browse: () => browsing as unknown as Browsing,
    isVisible: () => isShown,
    setBounds: () => {},
    setCornerRadii: () => {},
    show: () => void (isShown = true),
    hide: () => void (isShown = false),
    // `view.close()` has already ended the view when this event comes, so its handler runs a
    // second time and must do nothing.
    close: () => void nativeView.emit("closed")
  })
  /** What the agent does now, until the test or an interruption ends it. */
  let work = beginWork()
  // Puts new work in place before the old is settled, so that the next operation does not get a
  // promise that is already over.
  const endWork = () => {
    const ended = work
    work = beginWork()
    return ended
  }
  const interruptions: BrowserInterruptReason[] = []
  // Serves as `disconnect` too, so closing a view also adds a reason to the list and rejects the
  // current work.
  const interrupt = (reason: BrowserInterruptReason): void => {
    interruptions.push(reason)
    endWork().reject(browserInterruptError(reason))
  }
  let enginePage: EnginePage | undefined
  // Looks up `work` when the engine is called, not when it is made, since the work is replaced
  // each time it ends.
  const run = () => work.promise
  const views = new Set<ProfileView>()
  const view = createBrowserView({
    app: { name: "Oska", openView: () => nativeView as unknown as View } as never,
    window: {} as never,
    profile: { views } as unknown as BrowserProfile,
    history: { entries: [{ url: start, title: "" }], index: 0 },
    isWanted: false,
    instanceId: "tab",
    openExternal: async () => {},
    findCommand: () => null,
    runCommand: () => {},
    // Called while the view is being constructed, so `enginePage` is set before a test can act as
    // the agent.
    createEngine: (lent) => {
      enginePage = lent
      const engine = { read: run, snapshot: run, scroll: run, interrupt, disconnect: interrupt }
      return engine as unknown as BrowserEngine
    },
    ...options
  })
  const events: BrowserViewEvent[] = []
  view.subscribeEvents((event) => events.push(event))
  return {
    view,
    page,
    nativeView,
    browsing,
    events,
    posts,
    interruptions,
    /** Ends what the agent does, as if the page had answered. */
    answer: (value: string) => endWork().resolve(value),
    // Goes through the view's own `withAgentInput`, which forgets the user's input before `act`
    // runs.
    actAsAgent: (act: () => void) => enginePage?.withAgentInput("mouse", async () => act()),
    // The view adds itself to the profile's set when it is constructed, and this set holds no
    // other.
    profileView: () => [...views][0]!,
    show: () =>
      view.setLayout({
        bounds: { x: 0, y: 0, width: 300, height: 200 },
        cornerRadii: [0, 0, 0, 0],
        visible: true
      })
  }
}

function beginWork() {
  const work = Promise.withResolvers<string>()
  // Nobody may be waiting for it.
  work.promise.catch(() => {})
  // Returns the work itself and not the promise of `catch`, so those that do wait still see the
  // rejection.
  return work
}

/** Lets what has just settled reach those that wait for it. */
const settle = () => new Promise((resolve) => setImmediate(resolve))

// In these rows a frame may be wherever a page may be, and also at the `data:` address and the
// blob of a file, which a page may not.
test.each([
  { url: "https://cheese.example/", inPage: true, inFrame: true },
  { url: "about:blank", inPage: true, inFrame: true },
  { url: "blob:https://cheese.example/1f0c", inPage: true, inFrame: true },
  { url: "data:text/html,a", inPage: false, inFrame: true },
  { url: "http://169.254.169.254/latest", inPage: false, inFrame: false },
  { url: "file:///etc/passwd", inPage: false, inFrame: false },
  { url: "blob:file:///1f0c", inPage: false, inFrame: true },
  { url: "mailto:nora@cheese.example", inPage: false, inFrame: false }
])("a page may be at $url: $inPage, a frame: $inFrame", ({ url, inPage, inFrame }) => {
  expect([isBrowserNavigationUrl(url), isBrowserSubframeUrl(url)]).toEqual([inPage, inFrame])
})

it("keeps its page on the web, and asks for other programs once each time that its user has clicked", async () => {
  const openExternal = vi.fn<OpenExternal>(async () => {})
  const { page, nativeView, events, show, actAsAgent } = openFakeView({ openExternal })
  // Returns whether the view let the navigation pass. With no initiator, the address that asks is
  // the page's own, which is why `sourceUrl` is `start` below.
  const go = (url: string, isMainFrame = true) => {
    const about = { url, isMainFrame, frame: null, initiator: null }
    const request = Object.assign(new PreventableEvent(), about)
    page.emit("will-navigate", request)
    return !request.defaultPrevented
  }
  const mail = "mailto:nora@cheese.example"
  nativeView.emit("user-input")
  // Nobody sees the page.
  go(mail)
  // The launch refused above has not used up the click, because visibility is checked before the
  // outcome is taken. The same click therefore still pays for the mail address below.
  show()
  // Only the web address passes. The mail address in a frame is refused without a launch, the one
  // in the page starts it, and `tel:123` comes while that launch is still running.
  expect([go(next), go("file:///etc/passwd"), go(mail, false), go(mail), go("tel:123")]).toEqual([
    true,
    false,
    false,
    false,
    false
  ])
  // Lets the launch finish. What refuses `tel:124` is then no longer a running launch, but that
  // this click has had its one.
  await settle()
  go("tel:124")
  await actAsAgent(() => go("tel:125"))
  // New input clears what the page has had, so `tel:126` may launch although `mail` did before.
  nativeView.emit("user-input")
  page.emit("window-requested", { url: "tel:126", referrer: "", disposition: "foreground-tab" })
  page.emit("window-requested", { url: "about:blank", referrer: "", disposition: "new-window" })
  expect(openExternal.mock.calls.map(([url]) => url)).toEqual([mail, "tel:126"])
  expect(openExternal).toHaveBeenCalledWith(mail, expect.objectContaining({ sourceUrl: start }))
  expect(events).toEqual([
    { _tag: "UserInteraction", kind: "Input" },
    { _tag: "UserInteraction", kind: "Input" }
  ])
})

const requested = (target: string) => ({ _tag: "NavigationRequested", url: next, target })

it("opens a window's address where the user wants it, and only for them in a new tab", async () => {
  const { page, nativeView, events, actAsAgent } = openFakeView()
  const open = () =>
    page.emit("window-requested", { url: next, referrer: start, disposition: "background-tab" })
  // No input has come yet, so the wish for a background tab is ignored and the address goes to the
  // current tab.
  open()
  nativeView.emit("user-input")
  open()
  // The input is only moments old, but the agent's own input makes the view forget it, so the
  // target is the current tab again.
  await actAsAgent(open)
  expect(events).toEqual([
    requested("current-tab"),
    { _tag: "UserInteraction", kind: "Input" },
    { _tag: "UserInteraction", kind: "Navigation" },
    requested("background-tab"),
    requested("current-tab")
  ])
})

it("shows the page's icon until there is another, and asks the page when it has several", () => {
  const { view, page, browsing, posts, profileView } = openFakeView()
  const icons = ["/a.png", "/b.png"].map((path) => new URL(path, start).href)
  const leave = (url: string) => browsing.emit("navigation-started", url, false)
  const meta = { rel: "icon", type: "", sizes: "", mediaMatches: true }
  // Answers as a frame would. The first entry describes no link, and the choice must still come
  // out right.
  const tell = (question: unknown, frame: unknown = page.mainFrame) =>
    profileView().hearFaviconMetadata({ sender: page, senderFrame: frame } as never, question, [
      "nothing",
      { ...meta, href: icons[0] },
      { ...meta, href: icons[1], sizes: "32x32" }
    ])
  browsing.emit("favicons-changed", icons)
  expect(view.state().favicon).toBe(icons[0])
  // The answer to another question, and then one from a frame that is not the main frame: neither
  // may change the icon.
  tell((posts[0] as number) - 1)
  tell(posts[0], {})
  expect(view.state().favicon).toBe(icons[0])
  tell(posts[0])
  expect(view.state().favicon).toBe(icons[1])

  // A new document at the same address hides the icon, and once loading stops without a new offer
  // it comes back. At another address it stays away.
  leave(start)
  expect(view.state().favicon).toBeNull()
  browsing.emit("loading-stopped")
  expect(view.state().favicon).toBe(icons[1])
  leave(next)
  page.url = next
  browsing.emit("loading-stopped")
  expect(view.state().favicon).toBeNull()
})

it("fails a reading when the page changes meanwhile", async () => {
  const { view, page, browsing, answer } = openFakeView()
  await settle()
  const same = view.read(signal)
  // Nothing is awaited after `read`, so the reading must already have reached the engine: a later
  // call would get the new work and wait on.
  answer("text")
  expect(await same).toBe("text")

  const interrupted = view.read(signal)
  // The engine's work is still pending here, so the failure comes from the navigation itself; even
  // a move within the document is enough.
  browsing.emit("navigation-started", `${start}#part`, true)
  await expect(interrupted).rejects.toThrow("Browser page changed while reading")

  page.isLoading = () => true
  await expect(view.read(signal)).rejects.toThrow("Browser page is still loading")
  page.isLoading = () => false
  const closed = view.read(signal)
  view.close()
  await expect(closed).rejects.toThrow("Browser view is no longer open")
  // A reading begun after closing fails with another message than the one that closing cut short.
  await expect(view.read(signal)).rejects.toThrow("No active browser view")
})

it("lets the agent scroll through places of one document", async () => {
  const { view, browsing, answer, show } = openFakeView()
  await settle()
  await expect(view.scroll!({ direction: "down" }, signal)).rejects.toThrow("is not visible")
  show()
  const scrolled = view.scroll!({ direction: "down" }, signal)
  // The same move within the document that fails a reading leaves the scroll waiting for its
  // answer; only a new document, as below, fails it.
  browsing.emit("navigation-started", `${start}#part`, true)
  answer("scrolled")
  expect(await scrolled).toBe("scrolled")

  const left = view.scroll!({ direction: "down" }, signal)
  browsing.emit("navigation-started", next, false)
  await expect(left).rejects.toThrow("Browser page changed while scrolling")
})

it("tells the user's way from the agent's", async () => {
  const { view, browsing, events, interruptions } = openFakeView()
  browsing.history = {
    entries: [
      { url: start, title: "" },
      { url: next, title: "" }
    ],
    index: 1
  }
  // Index 1 is the last of two entries, so this does nothing: it calls no `go`, tells no event and
  // interrupts nobody.
  view.goForward()
  // Returns before the browser is told to go; the navigations awaited next give it the time.
  view.goBack()
  await view.navigate(next)
  // Interrupts the agent like any navigation, and only then is the address refused, hence the
  // third reason and the problem.
  await view.navigate("file:///etc/passwd")
  const { BrowserUnavailable, UserTakeover } = BrowserAgentErrorCode
  expect(browsing.go.mock.calls).toEqual([[-1]])
  expect(events).toEqual([{ _tag: "UserInteraction", kind: "Navigation" }])
  expect(interruptions).toEqual([UserTakeover, BrowserUnavailable, BrowserUnavailable])
  expect(view.state().problem).toBe("failed")
})

it("runs the keys of the app and of browsers, but none that the agent presses", async () => {
  const commands: string[] = []
  const byKey: Readonly<Record<string, string>> = {
    "+": appCommands.increaseFontSize.id,
    k: appCommands.commandPalette.id
  }
  const { view, page, nativeView, events, actAsAgent } = openFakeView({
    findCommand: ({ key }) => byKey[key] ?? null,
    runCommand: (command) => commands.push(command)
  })
  const isMac = process.platform === "darwin"
  // Emits both events, as for a key that the page leaves unhandled. A key with a command must act
  // on the first alone, or it would act twice.
  const press = (key: string) => {
    const held = { ctrl: !isMac, meta: isMac, alt: false, shift: false }
    const input: KeyInput = { type: "keydown", key, code: "", isRepeat: false, ...held }
    page.emit("before-input-event", input)
    page.emit("unhandled-input-event", input)
  }
  nativeView.emit("user-input")
  for (const key of ["+", "k", "l"]) press(key)
  // Would be a second `commandPalette` if the agent's keys counted; the list below has one.
  await actAsAgent(() => press("k"))
  // One step up from 100 gives 110. The zoom command stays in the view and does not reach
  // `runCommand`.
  expect([view.state().zoomPercent, commands]).toEqual([110, [appCommands.commandPalette.id]])
  expect(events.slice(1)).toEqual([{ _tag: "PanelRequested", request: "focus-address" }])
})

it("lets the user's input bring one file, and a page alone none", async () => {
  const { view, page, nativeView, profileView } = openFakeView()
  const take = () => profileView().takeDownload()
  expect(take()).toBe(false)
  nativeView.emit("user-input")
  // The first take uses up the input, so the second finds nothing left.
  expect([take(), take()]).toEqual([true, false])

  // An address can be that of a file, and a page that has come asks for itself.
  await view.navigate(next, BrowserAgentErrorCode.UserTakeover)
  expect(take()).toBe(true)
  await view.navigate(next, BrowserAgentErrorCode.UserTakeover)
  page.emit("did-navigate", next)
  expect(take()).toBe(false)
  // The input is fresh, but `navigate` without a reason is the agent's, and going elsewhere
  // forgets it.
  nativeView.emit("user-input")
  await view.navigate(next)
  expect(take()).toBe(false)
})

it("tells all listeners, also when one of them fails", async () => {
  const warn = vi.spyOn(process, "emitWarning").mockImplementation(() => {})
  const { view, browsing } = openFakeView()
  // The first load publishes when it ends; waiting keeps that out of `heard`.
  await settle()
  const heard: string[] = []
  // Subscribed first, so the second listener hears something only if this failure is caught.
  view.subscribe(() => {
    throw new Error("broken")
  })
  view.subscribe(({ title }) => heard.push(title))
  browsing.emit("loading-stopped")
  expect(heard).toEqual(["Cheese"])
  expect(warn).toHaveBeenCalledWith(
    expect.objectContaining({ code: "OSKA_BROWSER_STATE_LISTENER" })
  )
  warn.mockRestore()
})

/*
 * Drives the Navigation service of a started shell against a fake window and page, and checks what
 * the page loads, is posted or hears as a command. The outcome turns on two things: whether the
 * page already shows the app, and whether somebody listens to pageCommands. The last table checks
 * the choice of surface for a new chat on its own.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect, Stream } from "effect"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { startShell } from "../fixtures/startShell.ts"
import { chooseNewChatSurface } from "./chooseNewChatSurface.ts"
import { Navigation } from "./Navigation.ts"

const start = Effect.gen(function* () {
  const shell = yield* startShell()
  const navigation = Context.get(shell.services, Navigation)
  /** The page's scripts run and hear commands. */
  const listenAsPage = Effect.gen(function* () {
    const heard: string[] = []
    const listen = Stream.runForEach(navigation.pageCommands, (id) =>
      Effect.sync(() => void heard.push(id))
    )
    // Subscribed before this returns; otherwise a command sent right afterwards would find no
    // listener and turn into a page load.
    yield* Effect.forkScoped(listen, { startImmediately: true })
    return heard
  })
  return { ...shell, ...navigation, listenAsPage }
})

it.effect("lets a page that is there go on by itself, and loads it otherwise", () =>
  Effect.gen(function* () {
    const { page, window, opened, navigateToPath } = yield* start
    window.hide()
    yield* navigateToPath("/code/a")
    yield* navigateToPath("/code/b?x#y")
    // Only reveals the window: the address is neither loaded, posted nor opened outside.
    yield* navigateToPath("https://example.com/")
    expect(page.loads).toEqual([`${DESKTOP_APP_ORIGIN}/code/a`])
    expect(page.posts).toEqual([
      { channel: NavigationChannels.NAVIGATE_TO_PATH, data: "/code/b?x#y" }
    ])
    expect(opened).toEqual([])
    expect(window.isVisible()).toBe(true)
  })
)

it.effect("runs commands in the page, and goes to a path when the page does not listen", () =>
  Effect.gen(function* () {
    const { page, window, jumpToSurface, triggerNewChat, openMainViewDialog, listenAsPage } =
      yield* start
    // Nobody listens yet, so both calls load their fallback paths.
    yield* triggerNewChat
    yield* jumpToSurface("code")
    expect(page.loads.map((url) => new URL(url).pathname)).toEqual(["/work", "/code"])

    const heard = yield* listenAsPage
    window.is.minimized = true
    yield* jumpToSurface("work")
    yield* triggerNewChat
    yield* openMainViewDialog({ commandId: "openSettings" })
    // Gives the listening fiber its turn to take the published ids.
    yield* Effect.yieldNow
    expect(heard).toEqual(["goToWork", "newChat", "openSettings"])
    // Still the two loads from before: with a listener, the commands take the place of loading.
    expect(page.loads).toHaveLength(2)
    expect(window.isMinimized()).toBe(false)
  })
)

it.effect("shows a window that has been hidden since the start", () =>
  Effect.gen(function* () {
    const { window, showApp } = yield* start
    window.is.visible = false
    yield* showApp
    expect(window.isVisible()).toBe(true)
  })
)

it.effect("opens a dialog as soon as the page listens, once", () =>
  Effect.gen(function* () {
    const { openMainViewDialog, listenAsPage } = yield* start
    yield* openMainViewDialog({ commandId: "openSettings" })
    // The first listener takes the waiting dialog. Both arrays fill only while their fibers run,
    // so they are compared after the yield.
    const heard = [yield* listenAsPage, yield* listenAsPage]
    yield* Effect.yieldNow
    expect(heard).toEqual([["openSettings"], []])
  })
)

it.each([
  { current: "code", available: ["work", "code"], surface: "code" },
  { current: "bots", available: ["chat", "code"], surface: "chat" },
  { current: "chat", available: ["code"], surface: "code" },
  { current: null, available: [], surface: "work" }
] as const)("begins a chat on $surface, from $current with $available", (row) => {
  // The cast lets includes take a string that is not in the row's own list.
  const isAvailable = (surface: string) => (row.available as readonly string[]).includes(surface)
  expect(chooseNewChatSurface(row.current, isAvailable)).toBe(row.surface)
})

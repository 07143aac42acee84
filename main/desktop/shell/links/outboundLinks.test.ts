/*
 * Drives the real outboundLinks rules with fake pages that emit navigations. A navigation is
 * either let through or stopped, and a stopped one may turn into a path posted to the main view,
 * an address opened outside, or nothing. The first test covers the main view, the second the small
 * windows.
 */
import { expect, it } from "@effect/vitest"
import { Effect } from "effect"
import { TestClock } from "effect/testing"
import type { Frame, Page } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { fakeWindow, preventable } from "../fixtures/fakeDesktop.ts"
import { startShell } from "../fixtures/startShell.ts"

const service = new URL(getResolvedDesktopConfig().wendleURL).origin

type FakePage = ReturnType<typeof fakeWindow>["page"]

/** False when the page stays where it is. */
function navigate(page: FakePage, url: string): boolean {
  // The initiator has to be set and the frame has to be the main one, since keepInside ignores
  // every other navigation.
  const request = Object.assign(preventable(), {
    url,
    isMainFrame: true,
    frame: null,
    initiator: {} as Frame
  })
  page.emit("will-navigate", request)
  return !request.defaultPrevented
}

it.effect.each([
  { url: `${DESKTOP_APP_ORIGIN}/code/p`, isShown: true },
  { url: `${service}/code/p`, isShown: false, goesTo: "/code/p" },
  { url: `${DESKTOP_APP_ORIGIN}/terms`, isShown: false, opens: `${service}/terms` },
  { url: "https://example.com/", isShown: false, opens: "https://example.com/" },
  { url: `${DESKTOP_APP_ORIGIN}/assets/a.js`, isShown: false },
  { url: "javascript:alert(1)", isShown: false }
])("lets the main view show $url: $isShown", ({ url, isShown, goesTo, opens }) =>
  Effect.gen(function* () {
    const { page, opened } = yield* startShell()
    yield* Effect.promise(() => page.load(`${DESKTOP_APP_ORIGIN}/work`))
    expect(navigate(page, url)).toBe(isShown)
    // The link is handled in a fiber of its own, which needs a turn before its effects can be
    // checked.
    yield* TestClock.adjust(0)
    // For the service's own address of /code/p the navigation is stopped, yet the view still gets
    // there through the posted path. The script asset is stopped and leads nowhere.
    expect(page.posts.map(({ data }) => data)).toEqual(goesTo ? [goesTo] : [])
    expect(opened).toEqual(opens ? [opens] : [])
  })
)

it.effect("takes web links of the small windows to the browser, and drops all others", () =>
  Effect.gen(function* () {
    const { app, opened } = yield* startShell()
    const { page } = fakeWindow()
    app.emit("page-created", page as unknown as Page)
    yield* Effect.promise(() => page.load("wendle://./about.html"))
    expect(navigate(page, "wendle://./about.html?x")).toBe(true)
    for (const url of ["https://example.com/", "mailto:a@b.test"]) {
      // Both are stopped, but only the web address reaches opened; the mailto link is dropped
      // without a question.
      expect(navigate(page, url)).toBe(false)
    }
    // From here on the window shows a foreign page, whose links handOff does not pass on. The list
    // below therefore still has one entry.
    yield* Effect.promise(() => page.load("https://example.com/"))
    navigate(page, "https://example.com/more")
    yield* TestClock.adjust(0)
    expect(opened).toEqual(["https://example.com/"])
  })
)

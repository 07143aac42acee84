/*
 * Raises second-instance events on a started shell and checks which links reach the page. The
 * launches go through the collector, so one may come before the service follows them.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect } from "effect"
import { TestClock } from "effect/testing"
import { startShell } from "../fixtures/startShell.ts"
import { collectSecondLaunches } from "./collectSecondLaunches.ts"
import { SecondLaunches } from "./SecondLaunches.ts"

it.effect("shows the window and follows the link of each launch once", () =>
  Effect.gen(function* () {
    const { app, window, page, services } = yield* startShell()
    const followLaunches = collectSecondLaunches(app)
    const launch = (launchId: string | undefined, ...argv: string[]) =>
      app.emit("second-instance", argv, "/", launchId && { launchId })
    window.hide()
    launch("early", "oska", "wendle://code/early")
    followLaunches(Context.get(services, SecondLaunches).follow)
    // The first launch with this id was handed over when following began, so this repeat is
    // dropped: one load of /code/early, not two.
    launch("early", "oska", "wendle://code/early")
    launch("later", "oska", "wendle://code/later")
    // Without an id it counts as new, and without a link it only shows the window.
    launch(undefined, "oska")
    yield* TestClock.adjust(0)
    expect(page.loads.map((url) => new URL(url).pathname)).toEqual(["/code/early"])
    // The page is there by now, and goes on by itself.
    expect(page.posts.map(({ data }) => data)).toEqual(["/code/later"])
    expect(window.isVisible()).toBe(true)
  })
)

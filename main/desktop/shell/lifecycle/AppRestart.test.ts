/*
 * Asks for a restart, lets the quit happen, be called off or come too late, and counts the
 * relaunches at will-quit.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect } from "effect"
import { TestClock } from "effect/testing"
import { startShell } from "../fixtures/startShell.ts"
import { AppRestart } from "./AppRestart.ts"

it.effect.each([
  { next: "the app quits", relaunches: 1 },
  { next: "the user keeps the app open", isCancelled: true, relaunches: 0 },
  { next: "nothing happens for long", wait: "2 minutes", relaunches: 0 }
] as const)("starts again only after the quit that was asked for: $next", (row) =>
  Effect.gen(function* () {
    const { app, ended, services } = yield* startShell()
    const { restartApp, cancelPendingRestart } = Context.get(services, AppRestart)
    yield* restartApp
    // The second request replaces the first one's expiry, so one quit still gives one relaunch.
    yield* restartApp
    if ("isCancelled" in row) yield* cancelPendingRestart
    // Two minutes outlast the 60 seconds of the expiry, so nothing is pending at will-quit.
    if ("wait" in row) yield* TestClock.adjust(row.wait)
    app.emit("will-quit")
    expect(ended.relaunches).toBe(row.relaunches)
  })
)

/*
 * Checks that both lifecycles, the one on a desktop app and the one in memory, call back at each
 * stop until the caller's scope closes.
 */
import { expect, it } from "@effect/vitest"
import { Effect, Exit, Layer, Scope } from "effect"
import { DesktopApp } from "../../../base/app/index.ts"
import { fakeDesktop } from "../fixtures/fakeDesktop.ts"
import { Lifecycle, makeInMemoryLifecycle } from "./Lifecycle.ts"

it.effect("calls before each stop for as long as the caller lives", () =>
  Effect.gen(function* () {
    const { app } = fakeDesktop()
    // A scope of its own lets the test end the caller's life while the app goes on.
    const scope = yield* Scope.make()
    let calls = 0
    yield* Effect.gen(function* () {
      const { beforeStop } = yield* Lifecycle
      yield* beforeStop(() => {
        calls++
      }).pipe(Scope.provide(scope))
    }).pipe(Effect.provide(Lifecycle.layer.pipe(Layer.provide(Layer.succeed(DesktopApp, app)))))
    // Opened after the callback was registered, so its session-end is heard only through
    // browser-window-created.
    const window = app.openWindow({ bounds: { width: 1, height: 1 } }) as unknown as {
      emit: (event: "session-end") => void
    }
    const stop = (): void => {
      app.emit("will-quit")
      ;(app.power as unknown as { emit: (event: "suspend") => void }).emit("suspend")
      window.emit("session-end")
    }
    stop()
    // One call each for will-quit, suspend and session-end.
    expect(calls).toBe(3)
    yield* Scope.close(scope, Exit.void)
    stop()
    expect(calls).toBe(3)
  })
)

it.effect("does the same without a desktop", () =>
  Effect.gen(function* () {
    const { beforeStop, quit, stop, quits } = makeInMemoryLifecycle()
    let calls = 0
    // The first stop runs inside the scope and counts; the next comes after the scope has closed
    // and adds nothing.
    yield* beforeStop(() => {
      calls++
    }).pipe(Effect.andThen(Effect.sync(stop)), Effect.scoped)
    stop()
    yield* quit
    expect({ calls, quits: quits() }).toEqual({ calls: 1, quits: 1 })
  })
)

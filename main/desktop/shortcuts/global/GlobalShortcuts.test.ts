/*
 * Runs the global shortcuts with the real keymap and listener, on fake key grabs and a settings
 * file in a temporary folder. Each service test builds the layers, switches commands or lets them
 * follow a feature, waits for the work in the background, and then looks at the grabs or the
 * listener's status. The settings file is shared between tests, so whoever saves keys must put
 * them back. The last test checks the gate alone.
 */
import { it } from "@effect/vitest"
import { Context, Effect, Exit, Layer, Option, Queue, Scope, Stream } from "effect"
import { TestClock } from "effect/testing"
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, expect } from "vitest"
import type { App, GlobalKeys } from "#desktop-shell"
import { DesktopApp } from "../../../base/app/index.ts"
import { Settings, SettingsStore } from "../../../base/settings/index.ts"
import { fakeKeyGrabs } from "../fixtures/fakeKeyGrabs.ts"
import { DesktopKeymap } from "../keymap/DesktopKeymap.ts"
import { GlobalShortcuts } from "./GlobalShortcuts.ts"
import { makeShortcutGate } from "./makeShortcutGate.ts"
import { ShortcutListener } from "./ShortcutListener.ts"

const folder = mkdtempSync(join(tmpdir(), "shortcuts-"))
afterAll(() => rmSync(folder, { recursive: true }))

/** What was begun meanwhile has gone on as far as it can. */
const settle = Effect.promise(() => new Promise(setImmediate))

/** The services on a desktop that offers these keys, after the app's start. */
const start = Effect.fnUntraced(function* (keys: GlobalKeys | null) {
  // Only this one method is supplied, and the cast hides that. Null stands for a desktop without
  // global shortcuts.
  const app = { findGlobalKeys: async () => keys } as unknown as App
  const services = yield* Layer.build(
    GlobalShortcuts.layer(() => true).pipe(
      Layer.provideMerge(Layer.merge(DesktopKeymap.layer, ShortcutListener.layer)),
      Layer.provide([
        Layer.succeed(DesktopApp, app),
        Layer.succeed(Settings, new SettingsStore(join(folder, "settings.json")))
      ])
    )
  )
  // The test clock stands still until it is moved, so timed steps of the start need this push.
  // Settling afterwards gives real promises a turn too.
  yield* TestClock.adjust("1 minute")
  yield* settle
  return {
    global: Context.get(services, GlobalShortcuts),
    listener: Context.get(services, ShortcutListener),
    keymap: Context.get(services, DesktopKeymap)
  }
})

/**
 * Takes the first value of the status stream, and throws if the stream ends without one.
 */
const aStatus = (listener: (typeof ShortcutListener)["Service"]) =>
  Effect.map(Stream.runHead(listener.status), Option.getOrThrow)

it.effect("takes a command's keys while its feature is on, and follows the user's edits", () =>
  Effect.gen(function* () {
    const { keys, takeAsked } = fakeKeyGrabs()
    const { global, keymap } = yield* start(keys)
    // A scope of its own lets the test stop following the feature midway and watch the keys being
    // released.
    const scope = yield* Scope.make()
    const isOn = yield* Queue.unbounded<boolean>()
    const follow = global.followFeature("recording", Stream.fromQueue(isOn))
    yield* Scope.provide(follow, scope)
    expect(takeAsked()).toEqual([])

    yield* Queue.offer(isOn, true)
    yield* settle
    expect(takeAsked()).toEqual(["+Ctrl+Alt+R"])
    const bindings = [{ type: "chord", key: "j", modifiers: ["ctrl", "alt"] }] as const
    yield* keymap.save({ recording: { state: "custom", bindings } })
    yield* settle
    // Sorted, because the order of taking the new keys and releasing the old ones is not what is
    // tested. The list holds just what was asked since the last look.
    expect(takeAsked().toSorted()).toEqual(["+Ctrl+Alt+J", "-Ctrl+Alt+R"])
    yield* Scope.close(scope, Exit.void)
    yield* settle
    expect(takeAsked()).toEqual(["-Ctrl+Alt+J"])
    // Clears the custom keys from the shared settings file. A later test expects "recording" to
    // have its default key "r".
    yield* keymap.save({})
  })
)

it.effect("lets one feature follow a command and no second one", () =>
  Effect.gen(function* () {
    const { global } = yield* start(null)
    // A stream that never emits keeps the command followed without switching it, which is all the
    // second attempt needs to fail.
    yield* global.followFeature("whisper", Stream.never)
    const second = yield* Effect.exit(global.followFeature("whisper", Stream.never))
    expect(String(second)).toContain("A feature already follows whisper")
  })
)

it.effect("says which keys it could not have", () =>
  Effect.gen(function* () {
    const { keys } = fakeKeyGrabs({ taken: ["Ctrl+Alt+K"] })
    const { global, listener } = yield* start(keys)
    yield* global.setSwitch("showApp", true)
    yield* global.setSwitch("recording", true)
    yield* settle
    // One refused key does not stop the others: "showApp" is reported as unbound with no keys,
    // while "recording" still gets its own.
    expect(yield* aStatus(listener)).toEqual({
      _tag: "Listening",
      unbound: ["showApp"],
      holdsChords: true
    })
    expect(listener.resolvedShortcutsUnsafe()).toMatchObject({
      showApp: [],
      recording: [{ key: "r" }]
    })
  })
)

it.effect("says that a desktop has no global shortcuts, and does the rest", () =>
  Effect.gen(function* () {
    const { global, listener } = yield* start(null)
    yield* global.setSwitch("showApp", true)
    expect(yield* aStatus(listener)).toEqual({ _tag: "Unsupported" })
    // Flip turns the expected failure into the value, so the test fails if keys could be recorded.
    const recorded = yield* Effect.flip(Stream.runHead(listener.recordedKeys))
    expect(recorded.reason).toBe("listenerNotRunning")
  })
)

it("gives no keys to a feature that is not there", () => {
  const isEnabled = makeShortcutGate({
    isDictationAvailable: () => false,
    isRecordingAvailable: () => true
  })
  // Only "whisper" is held back, by the missing dictation. Names that neither condition covers are
  // let through.
  expect(["whisper", "recording", "showApp", "another"].map(isEnabled)).toEqual([
    false,
    true,
    true,
    true
  ])
})

/*
 * Checks the two registrars that ask the desktop for keys, with fakes in the desktop's place. The
 * key grab tests compare the log of requests, + for a register and - for an unregister, with what
 * stateOf says; the portal test looks at what bind was asked.
 */
import { it } from "@effect/vitest"
import { Effect } from "effect"
import { TestClock } from "effect/testing"
import { EventEmitter } from "node:events"
import { describe, expect } from "vitest"
import type { PortalShortcut, ShortcutPortal } from "#desktop-shell"
import { fakeKeyGrabs } from "../fixtures/fakeKeyGrabs.ts"
import { makePortalRegistrar } from "./makePortalRegistrar.ts"
import { makeShellRegistrar } from "./makeShellRegistrar.ts"

function someEvents() {
  const heard: string[] = []
  const events = {
    publish: ({ _tag, id }: { readonly _tag: string; readonly id: string }) =>
      void heard.push(`${id} ${_tag}`),
    onChange: () => {}
  }
  return { heard, events }
}
/**
 * Lets waiting promise callbacks run in real time, which the test clock doesn't move. Each use
 * makes a new promise.
 */
const settle = Effect.promise(() => new Promise(setImmediate))

describe("with key grabs", () => {
  it.effect("hands keys that two commands want from the first to the second", () =>
    Effect.gen(function* () {
      const { keys, takeAsked, press } = fakeKeyGrabs()
      const { heard, events } = someEvents()
      const registrar = yield* makeShellRegistrar(keys, events)
      registrar.registerUnsafe("a", "Ctrl+K")
      registrar.registerUnsafe("b", "LeftCtrl+K")
      // Both accelerators become Ctrl+K for the shell, and the other command got there first.
      expect(registrar.stateOf("b", "LeftCtrl+K")).toBe("refused")
      press("Ctrl+K")
      registrar.unregisterUnsafe("a")
      press("Ctrl+K")
      yield* settle
      // One request for both commands: the handover asks nothing of the desktop.
      expect(takeAsked()).toEqual(["+Ctrl+K"])
      expect(heard).toEqual(["a Pressed", "b Pressed"])
      registrar.unregisterUnsafe("b")
      yield* settle
      expect(takeAsked()).toEqual(["-Ctrl+K"])
    })
  )

  it.effect("asks again for keys that are wanted while they are let go", () =>
    Effect.gen(function* () {
      const { keys, takeAsked } = fakeKeyGrabs()
      const registrar = yield* makeShellRegistrar(keys, someEvents().events)
      registrar.registerUnsafe("a", "Ctrl+K")
      registrar.unregisterUnsafe("a")
      // Comes while the unregister call is still open, so it isn't sent until that has ended;
      // hence the order +, -, +.
      registrar.registerUnsafe("a", "Ctrl+K")
      yield* settle
      expect(takeAsked()).toEqual(["+Ctrl+K", "-Ctrl+K", "+Ctrl+K"])
      expect(registrar.stateOf("a", "Ctrl+K")).toBe("bound")
    })
  )

  it.effect("gets keys back that a keyboard layout did without for a while", () =>
    Effect.gen(function* () {
      const { keys, takeAsked, resolve } = fakeKeyGrabs()
      const registrar = yield* makeShellRegistrar(keys, someEvents().events)
      registrar.registerUnsafe("a", "Ctrl+[")
      // The desktop may answer again for the same keys. The request stays in place, so the later
      // yes is enough and the log keeps its single +.
      resolve("Ctrl+[", false)
      yield* settle
      expect(registrar.stateOf("a", "Ctrl+[")).toBe("refused")
      resolve("Ctrl+[", true)
      expect(registrar.stateOf("a", "Ctrl+[")).toBe("bound")
      expect(takeAsked()).toEqual(["+Ctrl+["])
    })
  )

  it.effect("remembers a refusal for as long as somebody wants the keys", () =>
    Effect.gen(function* () {
      const { keys } = fakeKeyGrabs({ taken: ["Ctrl+K"] })
      const registrar = yield* makeShellRegistrar(keys, someEvents().events)
      registrar.registerUnsafe("a", "Ctrl+K")
      // Fn+K has no form for the shell, so it is refused without a request.
      registrar.registerUnsafe("a", "Fn+K")
      yield* settle
      expect(["Ctrl+K", "Fn+K"].map((keys) => registrar.stateOf("a", keys))).toEqual([
        "refused",
        "refused"
      ])
      registrar.unregisterUnsafe("a")
      // With nobody wanting the keys the refusal is forgotten at once, without waiting for the
      // unregister call.
      expect(registrar.stateOf("a", "Ctrl+K")).toBe("pending")
    })
  )
})

it.effect("asks a portal once for all shortcuts, also for those without proposed keys", () =>
  Effect.gen(function* () {
    const asked: (readonly PortalShortcut[])[] = []
    const portal = Object.assign(new EventEmitter(), {
      kind: "portal",
      bind: async (shortcuts: readonly PortalShortcut[]) => {
        asked.push(shortcuts)
        // Grants the first shortcut alone, so that the second one counts as refused.
        return shortcuts.slice(0, 1).map(({ id }) => id)
      }
    })
    const { heard, events } = someEvents()
    const registrar = yield* makePortalRegistrar(portal as unknown as ShortcutPortal, events)
    registrar.registerUnsafe("showApp", "Ctrl+Alt+K")
    // Fn has no trigger. The request has it as undefined, which toEqual treats like a missing
    // field.
    registrar.registerUnsafe("whisper", "Fn")
    // The second registration starts the wait of 500 millis over, so one bind call follows with
    // both.
    yield* TestClock.adjust("1 minute")
    yield* settle
    expect(asked).toEqual([
      [
        {
          id: "showApp-Ctrl+Alt+K",
          description: "Bring the app forward",
          trigger: "CTRL+ALT+k"
        },
        { id: "whisper-Fn", description: "Dictate" }
      ]
    ])
    expect(registrar.stateOf("showApp", "Ctrl+Alt+K")).toBe("bound")
    expect(registrar.stateOf("whisper", "Fn")).toBe("refused")
    portal.emit("pressed", "showApp-Ctrl+Alt+K")
    expect(heard).toEqual(["showApp Pressed"])
  })
)

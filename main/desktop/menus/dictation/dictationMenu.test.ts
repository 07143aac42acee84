/*
 * Covers the dictation entries in three steps: their outline and the commands that clicks send,
 * the first entry in each state, and how often the native menu reports a change. The first two
 * call createDictationItems on made-up offers. The last feeds offers through DictationControls and
 * watches the menu's stream.
 */
import { expect, it } from "@effect/vitest"
import { Effect, Fiber, Stream, SubscriptionRef } from "effect"
import type { MenuEntry } from "#desktop-shell"
import type {
  DictationCommand,
  DictationSnapshot,
  DictationSurface
} from "#shared/desktop/dictation/index.ts"
import { DictationControls, type OfferedDictation } from "../../dictation-controls/index.ts"
import { outlineOf } from "../fixtures/outlineOf.ts"
import { createDictationItems } from "./createDictationItems.ts"
import { makeNativeDictationMenu } from "./makeNativeDictationMenu.ts"

const nothing = () => {}
const idle: DictationSurface = { _tag: "Idle" }

/**
 * Gives an idle offer with nothing in it. The known fields are spread last, so they replace the
 * defaults, and a test names just what it is about.
 */
function offering(
  known: Partial<DictationSnapshot> = {},
  run: OfferedDictation["run"] = nothing,
  isOn = true
): OfferedDictation {
  const snapshot: DictationSnapshot = {
    surface: idle,
    isVisible: false,
    pressedSessionId: null,
    alwaysShowButton: false,
    shortcut: "",
    microphoneId: null,
    audioInputs: [],
    isSettingsPickerShown: false,
    canUseBuiltInMicrophone: true,
    recent: [],
    ...known
  }
  return { snapshot, isOn, run }
}

const input = (deviceId: string, label: string) => ({
  deviceId,
  label,
  kind: "audioinput",
  groupId: "",
  isBuiltIn: false
})

it("offers recent dictations, and the microphones by their own names", () => {
  const ran: DictationCommand[] = []
  // The time in keptUntilMs has no offset and is read as local time, so the day in the label is
  // the same in every time zone.
  const items = createDictationItems(
    offering(
      {
        audioInputs: [input("default", "Default"), input("desk", "Desk microphone")],
        recent: [
          { _tag: "Transcribed", id: "b", text: "Dear Ada,\n\nthank you" },
          {
            _tag: "Failed",
            id: "a",
            durationMs: 12_300,
            keptUntilMs: Date.parse("2027-05-04T12:00")
          }
        ]
      },
      (command) => ran.push(command)
    )
  )
  // The line breaks in the dictated text have become one space, and the input called "Default" is
  // missing from the microphones. The recent entries keep the order they were given in.
  expect(outlineOf(items)).toEqual([
    "Dictate",
    "Recent dictations",
    "  Dear Ada, thank you",
    "  Try again: 00:12 of speech, kept until May 4",
    "  -",
    "  Clear recent dictations",
    "Dictation",
    "  Dictation is on",
    "  Always show the button",
    "  Microphone",
    "    Choose automatically",
    "    Desk microphone"
  ])
  // Goes down into submenus and clicks the actions alone. Checkboxes are passed over, which is why
  // no command that changes a setting is expected below.
  const click = (entry: MenuEntry): void => {
    if (entry.type === "submenu") entry.entries.forEach(click)
    else if (entry.type === "action") entry.onClick(null)
  }
  items.forEach(click)
  expect(ran).toEqual([
    { _tag: "Start" },
    { _tag: "Copy", entryId: "b" },
    { _tag: "Retry", entryId: "a" },
    { _tag: "ClearRecent" }
  ])
})

// An empty list has no first line, so undefined is expected when nothing is offered. The undefined
// passed for run makes offering fall back to its default.
it.each<{ when: string; offered: OfferedDictation | null; first: string | undefined }>([
  {
    when: "somebody speaks",
    offered: offering({ surface: { _tag: "Recording", sessionId: "a", startedAtMs: 1 } }),
    first: "Finish dictation"
  },
  {
    when: "it is written down",
    offered: offering({ surface: { _tag: "Transcribing", sessionId: "a", awaitsClip: true } }),
    first: "Discard dictation"
  },
  {
    when: "it is switched off",
    offered: offering({}, undefined, false),
    first: "Recent dictations"
  },
  { when: "nobody may dictate", offered: null, first: undefined }
])("begins with what there is to do when $when", ({ offered, first }) => {
  expect(outlineOf(createDictationItems(offered))[0]).toBe(first)
})

it.effect("is built anew only when it has changed", () =>
  Effect.gen(function* () {
    const offers = yield* SubscriptionRef.make<OfferedDictation | null>(null)
    yield* (yield* DictationControls).register(SubscriptionRef.changes(offers))
    const menu = yield* makeNativeDictationMenu
    // Notes how many entries the menu has at each change that it reports.
    const seen: number[] = []
    const follower = yield* menu.changes.pipe(
      Stream.runForEach(() => Effect.sync(() => seen.push(menu.items().length))),
      Effect.forkChild
    )
    // The second offer differs from the first in its shortcut alone, which the menu does not show,
    // so it must not count as a change.
    for (const offer of [offering(), offering({ shortcut: "F9" }), null]) {
      // Gives the follower a turn before each new offer. The first turn lets it start while the
      // offer is still null, which accounts for the leading 0.
      yield* Effect.yieldNow
      yield* SubscriptionRef.set(offers, offer)
    }
    // The last offer needs a turn as well, or the follower would be interrupted before it had
    // noted it.
    yield* Effect.yieldNow
    yield* Fiber.interrupt(follower)
    // Nothing offered gives 0 entries, an offer that is on gives 3 (the action and two submenus),
    // and the final null gives 0 again.
    expect(seen).toEqual([0, 3, 0])
  }).pipe(Effect.scoped, Effect.provide(DictationControls.layer))
)

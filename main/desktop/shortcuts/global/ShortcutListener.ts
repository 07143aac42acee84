/*
 * Keeps the wanted keys of commands and hands them to a registrar, which is made some time after
 * the layer. Until then setShortcuts fills the wanted map alone; start finds what the desktop
 * offers, makes the registrar and registers what has gathered. From there the registrar answers
 * through two callbacks: publish feeds the events, and onChange works out the status anew from
 * stateOf.
 */
import { Context, Effect, Layer, Predicate, PubSub, Queue, Stream, SubscriptionRef } from "effect"
import type { ResolvedShortcuts } from "#shared/desktop/keybindings/channels.ts"
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import {
  ShortcutRecordingUnavailable,
  type GlobalShortcutsStatus,
  type RecordedKeys
} from "#shared/desktop/keybindings/rpc.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { writePortalEntry } from "../../linux-desktop/index.ts"
import { bindingToAccelerator } from "../accelerators/bindingToAccelerator.ts"
import { makeRegistrar } from "./makeRegistrar.ts"
import type { KeysState, ShortcutEvent, ShortcutRegistrar } from "./ShortcutRegistrar.ts"

/** What speaks with the desktop loads libraries, which must not hold up the first window. */
const START_DELAY = "2 seconds"

/** Has the keys of global commands watched, in the way that the desktop offers. */
export class ShortcutListener extends Context.Service<
  ShortcutListener,
  {
    /** Takes the place of the command's earlier keys. */
    readonly setShortcuts: (commandId: string, bindings: readonly SivoKeyCombo[]) => void
    readonly resolvedShortcutsUnsafe: () => ResolvedShortcuts
    /** Begins when it is known, and tells again when any keys change. */
    readonly status: Stream.Stream<GlobalShortcutsStatus>
    readonly events: Stream.Stream<ShortcutEvent>
    /** What the user presses, for as long as somebody follows it. */
    readonly recordedKeys: Stream.Stream<RecordedKeys, ShortcutRecordingUnavailable>
  }
>()("shortcuts/ShortcutListener") {
  static readonly layer = Layer.effect(
    ShortcutListener,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const status = yield* SubscriptionRef.make<GlobalShortcutsStatus | null>(null)
      // Unbounded, so that a registrar can publish from a plain callback without waiting. Events
      // go to those who are subscribed at that moment.
      const events = yield* PubSub.unbounded<ShortcutEvent>()
      const wanted = new Map<string, readonly SivoKeyCombo[]>()
      let registrar: ShortcutRegistrar | null = null
      // What recordedKeys fails with while there is no recorder: before the start, on a desktop
      // without support, or with a registrar that can't record. A failed start puts its own error
      // here.
      let fault = new ShortcutRecordingUnavailable({ reason: "listenerNotRunning" })

      const bindingsIn = (state: KeysState, commandId: string): readonly SivoKeyCombo[] =>
        (wanted.get(commandId) ?? []).filter(
          (binding) => registrar?.stateOf(commandId, bindingToAccelerator(binding)) === state
        )
      // Unbound means that all wanted keys are refused: with two bindings, one refused and one
      // pending, the command isn't listed, nor is one with no bindings.
      const isUnbound = (commandId: string): boolean => {
        const refused = bindingsIn("refused", commandId)
        return refused.length > 0 && refused.length === wanted.get(commandId)?.length
      }
      const tellStatus = (next: GlobalShortcutsStatus): void =>
        Effect.runSync(SubscriptionRef.set(status, next))
      const onChange = (): void => {
        // Without a registrar the status stays as it is: null before the start has finished,
        // Unsupported or Failed after it.
        if (!registrar) return
        const unbound = [...wanted.keys()].filter(isUnbound)
        tellStatus({ _tag: "Listening", unbound, holdsChords: registrar.holdsChords })
      }
      const publish = (event: ShortcutEvent) => void PubSub.publishUnsafe(events, event)
      const register = (commandId: string): void => {
        for (const binding of wanted.get(commandId) ?? []) {
          registrar?.registerUnsafe(commandId, bindingToAccelerator(binding))
        }
      }

      const start = Effect.gen(function* () {
        yield* Effect.sleep(START_DELAY)
        const introduce = () => Effect.runPromise(writePortalEntry(app))
        const keys = yield* Effect.promise(() => app.findGlobalKeys(introduce))
        if (!keys) {
          tellStatus({ _tag: "Unsupported" })
          return
        }
        registrar = yield* makeRegistrar(keys, app.appearance, { publish, onChange })
        for (const commandId of wanted.keys()) register(commandId)
        onChange()
      })
      yield* start.pipe(
        Effect.catch((error) =>
          Effect.sync(() => {
            fault = error
            tellStatus({ _tag: "Failed" })
          })
        ),
        Effect.forkScoped
      )

      return ShortcutListener.of({
        setShortcuts(commandId, bindings) {
          const old = wanted.get(commandId) ?? []
          // Compared as accelerators and in order. GlobalShortcuts sends its commands again at a
          // keymap change, and unchanged keys must not be let go and asked for anew, which on a
          // portal may ask the user.
          if (old.map(bindingToAccelerator).join() === bindings.map(bindingToAccelerator).join()) {
            return
          }
          // This drops all of the command's keys, so it has to come before the new ones are
          // registered.
          registrar?.unregisterUnsafe(commandId)
          wanted.set(commandId, bindings)
          register(commandId)
          onChange()
        },
        // Pending and refused keys are left out, so a command can be there with an empty list.
        resolvedShortcutsUnsafe: () =>
          Object.fromEntries([...wanted.keys()].map((id) => [id, bindingsIn("bound", id)])),
        status: Stream.filter(SubscriptionRef.changes(status), Predicate.isNotNull),
        events: Stream.fromPubSub(events),
        recordedKeys: Stream.unwrap(
          Effect.suspend(() => {
            const recordKeys = registrar?.recordKeys
            return recordKeys ? Effect.succeed(fromRecorder(recordKeys)) : Effect.fail(fault)
          })
        )
      })
    })
  )
}

/**
 * The function that recordKeys gives back runs when the stream ends, so recording stops with its
 * follower.
 */
function fromRecorder(recordKeys: NonNullable<ShortcutRegistrar["recordKeys"]>) {
  return Stream.callback<RecordedKeys>((queue) =>
    Effect.acquireRelease(
      Effect.sync(() => recordKeys((keys) => void Queue.offerUnsafe(queue, keys))),
      (stop) => Effect.sync(stop)
    )
  )
}

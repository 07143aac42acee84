/*
 * Decides which keys the listener has to watch for a command, or that it has to watch none. Three
 * things count: the command's switch, the gate given to the layer, and the bindings in the current
 * keymap. All three are read afresh after a keymap change and after a call of setSwitch; a gate
 * that changes by itself takes effect at the next of these.
 */
import { Context, Effect, Layer, Stream, SubscriptionRef, type Scope } from "effect"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { DesktopKeymap } from "../keymap/DesktopKeymap.ts"
import { ShortcutListener } from "./ShortcutListener.ts"

/** Which global commands have their keys at the moment, and the features that decide it. */
export class GlobalShortcuts extends Context.Service<
  GlobalShortcuts,
  {
    /** Off, a command has no keys outside of the app. All are off at first. */
    readonly setSwitch: (commandId: string, isOn: boolean) => Effect.Effect<void>
    /** The command's switch follows its feature while the scope is open. It has one feature only. */
    readonly followFeature: (
      commandId: string,
      isOn: Stream.Stream<boolean>
    ) => Effect.Effect<void, never, Scope.Scope>
  }
>()("shortcuts/GlobalShortcuts") {
  static readonly layer = (isShortcutEnabled: (commandId: string) => boolean) =>
    Layer.effect(
      GlobalShortcuts,
      Effect.gen(function* () {
        const { keymap } = yield* DesktopKeymap
        const listener = yield* ShortcutListener
        const switchedOn = new Set<string>()
        const followed = new Set<string>()

        const register = (commandId: string): void => {
          const isOn = switchedOn.has(commandId) && isShortcutEnabled(commandId)
          const { bindings } = SubscriptionRef.getUnsafe(keymap)
          // With the switch off, the gate closed or no bindings in the keymap, an empty list goes
          // out, which takes earlier keys away.
          listener.setShortcuts(commandId, (isOn && bindings[commandId]) || [])
        }
        yield* SubscriptionRef.changes(keymap).pipe(
          Stream.runForEach(() =>
            Effect.sync(() => {
              for (const { id } of Object.values(globalCommands)) register(id)
            })
          ),
          Effect.forkScoped
        )

        const setSwitch = (commandId: string, isOn: boolean) =>
          Effect.sync(() => {
            if (isOn) switchedOn.add(commandId)
            else switchedOn.delete(commandId)
            register(commandId)
          })

        return GlobalShortcuts.of({
          setSwitch,
          followFeature: Effect.fnUntraced(function* (commandId, isOn) {
            // The claim comes before the stream, so closing the scope ends the stream first; a
            // late value can't switch the command on again after the release.
            yield* Effect.acquireRelease(
              Effect.suspend(() => {
                // A second follower dies before it has acquired anything, so its scope has no
                // release that could switch off the first one's command.
                if (followed.has(commandId)) {
                  return Effect.die(new Error(`A feature already follows ${commandId}`))
                }
                followed.add(commandId)
                return setSwitch(commandId, false)
              }),
              () =>
                Effect.andThen(
                  setSwitch(commandId, false),
                  Effect.sync(() => followed.delete(commandId))
                )
            )
            yield* isOn.pipe(
              Stream.runForEach((isOn) => setSwitch(commandId, isOn)),
              Effect.forkScoped({ startImmediately: true })
            )
          })
        })
      })
    )
}

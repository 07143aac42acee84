/*
 * Ties a listener to an Effect scope: it is added when the effect runs and taken off when that
 * scope closes. The emitter's type picks the event map, which in turn decides the names and
 * arguments that callers may use.
 */
import { Effect, type Scope } from "effect"
import type {
  App,
  AppEvents,
  AppWindow,
  Events,
  Page,
  PageEvents,
  Power,
  PowerEvents,
  Session,
  SessionEvents,
  Updater,
  UpdaterEvents,
  WindowEvents
} from "#desktop-shell"

/**
 * The first branch that fits wins, so a type that fits several gets the map of the earliest.
 */
type EventsOf<Emitter> = Emitter extends AppWindow
  ? WindowEvents
  : Emitter extends Page
    ? PageEvents
    : Emitter extends App
      ? AppEvents
      : Emitter extends Session
        ? SessionEvents
        : Emitter extends Updater
          ? UpdaterEvents
          : Emitter extends Power
            ? PowerEvents
            : never

/** Hears an event for as long as the scope is open. */
export function listen<Emitter, Name extends keyof EventsOf<Emitter>>(
  emitter: Emitter,
  event: Name,
  listener: EventsOf<Emitter>[Name] extends infer Args extends unknown[]
    ? (...args: Args) => void
    : never
): Effect.Effect<void, never, Scope.Scope> {
  // The cast changes types only. `off` needs the very function that `on` got, so the listener is
  // passed on unwrapped.
  const source = emitter as Events<Record<Name, never[]>>
  return Effect.acquireRelease(
    Effect.sync(() => void source.on(event, listener)),
    () => Effect.sync(() => void source.off(event, listener))
  )
}

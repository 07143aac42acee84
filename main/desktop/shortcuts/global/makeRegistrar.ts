/*
 * Picks the registrar by the kind of keys found: the desktop's grabs, a portal, or a listener that
 * hears all keys.
 */
import { Effect } from "effect"
import type { Appearance, GlobalKeys } from "#desktop-shell"
import { ShortcutRecordingUnavailable } from "#shared/desktop/keybindings/rpc.ts"
import { makeMatcherRegistrar } from "./makeMatcherRegistrar.ts"
import { makePortalRegistrar } from "./makePortalRegistrar.ts"
import { makeShellRegistrar } from "./makeShellRegistrar.ts"
import type { RegistrarEvents } from "./ShortcutRegistrar.ts"

/** The registrar for what this desktop offers. Fails while the user has not permitted it. */
export const makeRegistrar = Effect.fnUntraced(function* (
  keys: GlobalKeys,
  appearance: Appearance,
  events: RegistrarEvents
) {
  if (keys.kind === "grabs") return yield* makeShellRegistrar(keys, events)
  if (keys.kind === "portal") return yield* makePortalRegistrar(keys, events)
  // This kind has to be started first. When that gives false, the failure reaches
  // ShortcutListener, which tells the status Failed and keeps the error as its answer to
  // recordedKeys.
  if (!(yield* Effect.promise(() => keys.start()))) {
    return yield* new ShortcutRecordingUnavailable({ reason: "accessibilityPermissionRequired" })
  }
  return makeMatcherRegistrar(keys, appearance, events)
})

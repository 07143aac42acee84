/*
 * Asks the desktop for key combinations one by one and keeps track of who wants and who holds
 * them. byCommand has the wishes, byShellAccelerator the one holder of a combination. Registering
 * and unregistering change the wishes at once; what is asked of the desktop runs in fibers, and
 * its answers come back through the resolved event. Presses and releases go to the holder alone.
 */
import { Effect, FiberSet } from "effect"
import type { KeyGrabs } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { toGlobalShortcutAccelerator } from "../accelerators/toGlobalShortcutAccelerator.ts"
import type { RegistrarEvents, ShortcutRegistrar } from "./ShortcutRegistrar.ts"

const logger = getLogger("shortcuts")

interface Registration {
  readonly id: string
  readonly internalAccelerator: string
  /**
   * What the desktop gets. Different internal accelerators can share one: Ctrl+K and LeftCtrl+K
   * both become Ctrl+K.
   */
  readonly shellAccelerator: string
}

/**
 * Takes each key combination from the desktop. Commands may want the same one: the first has it until
 * it lets go.
 */
export const makeShellRegistrar = Effect.fnUntraced(function* (
  keys: KeyGrabs,
  { publish, onChange }: RegistrarEvents
) {
  const run = yield* FiberSet.makeRuntime()
  const byCommand = new Map<string, readonly Registration[]>()
  /** The one that has the keys now, or asks for them. */
  const byShellAccelerator = new Map<string, Registration>()
  const boundAccelerators = new Set<string>()
  const failedAccelerators = new Set<string>()
  // Combinations whose unregister call hasn't ended yet. They must not be registered meanwhile, or
  // the late unregister could take the new grab away.
  const pendingReleases = new Set<string>()

  // The map keeps insertion order, so the command that has been in it longest wins.
  const findWanted = (shellAccelerator: string): Registration | undefined =>
    [...byCommand.values()]
      .flat()
      .find((registration) => registration.shellAccelerator === shellAccelerator)

  const registerOneEffect = (registration: Registration) =>
    Effect.sync(() => {
      const { shellAccelerator } = registration
      if (pendingReleases.has(shellAccelerator) || byShellAccelerator.has(shellAccelerator)) return
      byShellAccelerator.set(shellAccelerator, registration)
      keys.register(shellAccelerator)
    })

  const unregisterOneEffect = Effect.fnUntraced(function* (shellAccelerator: string) {
    failedAccelerators.delete(shellAccelerator)
    boundAccelerators.delete(shellAccelerator)
    // The holder goes before the call, so presses that still arrive find nobody.
    if (!byShellAccelerator.delete(shellAccelerator)) return
    // An error is logged and swallowed: release must go on, or the combination would stay in
    // pendingReleases and couldn't be registered again.
    yield* Effect.tryPromise(() => keys.unregister(shellAccelerator)).pipe(
      Effect.catch((error) =>
        Effect.sync(() =>
          logger.warn("Error unregistering Linux global shortcut", {
            accelerator: shellAccelerator,
            error
          })
        )
      )
    )
  })

  /** Keys that are wanted again meanwhile are asked for once they are free. */
  const release = Effect.fnUntraced(function* (shellAccelerator: string) {
    pendingReleases.add(shellAccelerator)
    yield* unregisterOneEffect(shellAccelerator)
    pendingReleases.delete(shellAccelerator)
    // When a command lets go of Ctrl+K and wants it again at once, pendingReleases holds the
    // second request back; the wish is found in byCommand here and asked for.
    const wanted = findWanted(shellAccelerator)
    if (wanted) yield* registerOneEffect(wanted)
  })

  const onRegistrationResolved = (shellAccelerator: string, isBound: boolean): void => {
    const registration = byShellAccelerator.get(shellAccelerator)
    // An answer for keys let go meanwhile must not leave a state behind.
    if (!registration) return
    const { id, internalAccelerator: accelerator } = registration
    if (!isBound) {
      logger.warn("Linux global shortcut rejected by desktop portal", { id, accelerator })
      // It stays asked for: another keyboard layout may have the keys.
      boundAccelerators.delete(shellAccelerator)
      failedAccelerators.add(shellAccelerator)
    } else {
      logger.info("Linux global shortcut bound by desktop portal", { id, accelerator })
      failedAccelerators.delete(shellAccelerator)
      boundAccelerators.add(shellAccelerator)
    }
    onChange()
  }

  keys.on("resolved", onRegistrationResolved)
  keys.on("pressed", (shellAccelerator) => {
    const registration = byShellAccelerator.get(shellAccelerator)
    if (registration) publish({ _tag: "Pressed", id: registration.id })
  })
  keys.on("released", (shellAccelerator, heldMs) => {
    const registration = byShellAccelerator.get(shellAccelerator)
    if (registration) publish({ _tag: "Released", id: registration.id, heldMs })
  })

  return {
    holdsChords: true,

    registerUnsafe(id, accelerator) {
      const shellAccelerator = toGlobalShortcutAccelerator(accelerator)
      if (shellAccelerator === undefined) {
        logger.warn("Unsupported Linux global shortcut accelerator", { id, accelerator })
        return
      }
      const own = byCommand.get(id) ?? []
      if (own.some((registration) => registration.shellAccelerator === shellAccelerator)) return
      const registration = { id, internalAccelerator: accelerator, shellAccelerator }
      byCommand.set(id, [...own, registration])
      run(registerOneEffect(registration))
      onChange()
    },

    unregisterUnsafe(id) {
      const own = byCommand.get(id)
      if (!own) return
      byCommand.delete(id)
      for (const { shellAccelerator } of own) {
        // Another command holds these keys, or nobody does while they are being let go.
        if (byShellAccelerator.get(shellAccelerator)?.id !== id) continue
        // The heir takes over without a new request, and with the state as it is: bound stays
        // bound, refused stays refused. The leaving command must be out of byCommand by now, or it
        // could be found as its own heir.
        const heir = findWanted(shellAccelerator)
        if (heir) byShellAccelerator.set(shellAccelerator, heir)
        else run(release(shellAccelerator))
      }
      onChange()
    },

    stateOf(id, accelerator) {
      const shellAccelerator = toGlobalShortcutAccelerator(accelerator)
      if (shellAccelerator === undefined || failedAccelerators.has(shellAccelerator)) {
        return "refused"
      }
      const holder = byShellAccelerator.get(shellAccelerator)
      // Bound belongs to the combination, not to the command, so the holder is checked first:
      // while one command holds Ctrl+K, a second one gets refused though the keys are bound.
      if (holder && holder.id !== id) return "refused"
      return boundAccelerators.has(shellAccelerator) ? "bound" : "pending"
    }
  } satisfies ShortcutRegistrar
})

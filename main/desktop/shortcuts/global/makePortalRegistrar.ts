import { Effect, FiberHandle } from "effect"
import type { ShortcutPortal } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { toPortalTrigger } from "../accelerators/toPortalTrigger.ts"
import { describeCommand } from "./describeCommand.ts"
import type { RegistrarEvents, ShortcutRegistrar } from "./ShortcutRegistrar.ts"

const logger = getLogger("shortcuts")

interface Registration {
  readonly id: string
  readonly accelerator: string
  /** Missing for keys that the portal has no words for. It then asks the user for some. */
  readonly trigger: string | undefined
}

/** Several shortcuts change together, and each change may ask the user. */
const BIND_DELAY = "500 millis"

/** Lets the desktop watch the keys, and the user choose them there. */
export const makePortalRegistrar = Effect.fnUntraced(function* (
  portal: ShortcutPortal,
  { publish, onChange }: RegistrarEvents
) {
  const bindSoon = yield* FiberHandle.makeRuntime<never>()
  let wanted: ReadonlyMap<string, Registration> = new Map()
  /** Null until the desktop has answered. */
  let bound: ReadonlySet<string> | null = null

  const bind = Effect.gen(function* () {
    yield* Effect.sleep(BIND_DELAY)
    const shortcuts = [...wanted].map(([id, { id: commandId, trigger }]) => ({
      id,
      description: describeCommand(commandId),
      trigger
    }))
    const ids = yield* Effect.tryPromise(() => portal.bind(shortcuts)).pipe(
      Effect.catch((error) =>
        Effect.sync((): readonly string[] => {
          logger.warn("The desktop portal bound no global shortcuts", { error })
          return []
        })
      )
    )
    bound = new Set(ids)
    onChange()
  })

  const want = (registrations: ReadonlyMap<string, Registration>): void => {
    wanted = registrations
    bound = null
    bindSoon(bind)
  }

  portal.on("pressed", (id) => {
    const registration = wanted.get(id)
    if (registration) publish({ _tag: "Pressed", id: registration.id })
  })
  portal.on("released", (id, heldMs) => {
    const registration = wanted.get(id)
    if (registration) publish({ _tag: "Released", id: registration.id, heldMs })
  })

  return {
    holdsChords: true,

    registerUnsafe(id, accelerator) {
      const trigger = toPortalTrigger(accelerator)
      if (trigger === undefined) {
        logger.warn("Unsupported Linux global shortcut accelerator", { id, accelerator })
      }
      want(new Map(wanted).set(portalId(id, accelerator), { id, accelerator, trigger }))
    },

    unregisterUnsafe(id) {
      const others = [...wanted].filter(([, registration]) => registration.id !== id)
      if (others.length < wanted.size) want(new Map(others))
    },

    stateOf(id, accelerator) {
      if (!bound) return "pending"
      return bound.has(portalId(id, accelerator)) ? "bound" : "refused"
    }
  } satisfies ShortcutRegistrar
})

/** The desktop remembers the keys that it gave to an id, so that other keys need another one. */
function portalId(id: string, accelerator: string): string {
  return `${id}-${accelerator}`
}

import { Effect, PubSub, Stream } from "effect"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { DesktopAuthSession } from "../state/DesktopAuthState.ts"

/** Where a session has begun. `epoch` counts how often that began anew. */
interface AccountOrigin {
  readonly sessionVersion: number
  readonly epoch: number
}

/** Tells of every account that the pages show, and reads the settings of each new one once. */
export const makeAccountChanges = Effect.fnUntraced(function* (
  getSession: () => DesktopAuthSession | null,
  loadSettings: Effect.Effect<void, unknown>
) {
  const changes = yield* PubSub.unbounded<AccountIdentity>()
  /** The accounts whose settings were read, by `keyOf`. */
  const accountSettingsCache = new Set<string>()
  let accountOrigin: AccountOrigin | null = null

  const readSettings = Effect.fnUntraced(function* (identity: AccountIdentity) {
    const session = getSession()
    if (!session) return
    const isFirst = accountOrigin?.sessionVersion !== session.version
    if (isFirst) {
      accountOrigin = { sessionVersion: session.version, epoch: 0 }
      accountSettingsCache.clear()
    }
    const key = keyOf(accountOrigin!, identity)
    if (accountSettingsCache.has(key)) return
    accountSettingsCache.add(key)
    // The page has just read those of the first one.
    if (!isFirst) yield* Effect.ignore(loadSettings)
  })

  return {
    accountChanges: Stream.fromPubSub(changes),
    accountChanged: (identity: AccountIdentity): Effect.Effect<void> =>
      Effect.andThen(readSettings(identity), PubSub.publish(changes, identity)).pipe(Effect.asVoid)
  }
})

const keyOf = (
  { sessionVersion, epoch }: AccountOrigin,
  { organizationId, userId, workspaceId }: AccountIdentity
): string => JSON.stringify([sessionVersion, epoch, organizationId, userId, workspaceId])

import type { LocalPluginPendingKind } from "#shared/records/local-plugins/LocalPlugin.ts"

/** Whatever has been pending for longer began anew in between. */
export const MAX_PENDING_MS = 10 * 60 * 1000

interface RingStart {
  readonly pending: LocalPluginPendingKind
  readonly startedAt: number
}

const starts = new Map<string, RingStart>()

/** When the ring of a plugin began, so that one that is drawn again goes on where it was. */
export function ringStart(pluginKey: string, pending: LocalPluginPendingKind): number {
  const now = Date.now()
  const known = starts.get(pluginKey)
  if (known?.pending === pending && now - known.startedAt < MAX_PENDING_MS) return known.startedAt
  starts.set(pluginKey, { pending, startedAt: now })
  return now
}

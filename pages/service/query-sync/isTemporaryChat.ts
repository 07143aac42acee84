import { VISIBILITIES } from "#shared/records/chat/kinds.ts"
import { firstPageOf } from "./firstPageOf.ts"

interface Messages {
  readonly items?: readonly { readonly visibility?: unknown }[]
}

/**
 * Whether these are a temporary chat's messages. They belong to one window, and the main process would
 * put them on the disk.
 */
export function isTemporaryChat(path: string, data: unknown): boolean {
  if (path !== "message.all") return false
  const { items = [] } = (firstPageOf(data)?.pages[0] ?? data ?? {}) as Messages
  return items.some(({ visibility }) => visibility === VISIBILITIES.INCOGNITO)
}

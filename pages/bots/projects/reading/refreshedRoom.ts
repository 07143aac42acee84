import type { RoomPage } from "../room/posts.ts"

/**
 * The newest posts, with the older ones that were read before. Where so much has come that nobody knows what stands
 * between, the older ones have to be read again.
 */
export function refreshedRoom(known: RoomPage | undefined, fresh: RoomPage): RoomPage {
  const [first] = fresh.messages
  const place = known?.messages.findIndex(({ id }) => id === first?.id) ?? -1
  if (!known || place <= 0) return fresh
  return {
    messages: [...known.messages.slice(0, place), ...fresh.messages],
    olderCursor: known.olderCursor
  }
}

/** Whether posts have come that bring files along. */
export const hasNewFiles = (known: RoomPage, fresh: RoomPage): boolean =>
  fresh.messages.some(
    ({ id, files }) => files.length > 0 && !known.messages.some((post) => post.id === id)
  )

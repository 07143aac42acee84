import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { AvailableSurface } from "./surfaceAvailability.ts"

/** Surfaces with chats of their own, in the order in which one stands in for another. */
const NEW_CHAT_SURFACES: readonly AvailableSurface[] = ["work", "chat", "code"]

/** Where a new chat begins: on the surface that the user is on, if it has chats. */
export function chooseNewChatSurface(
  current: ProductSurface | null,
  isAvailable: (surface: AvailableSurface) => boolean
): AvailableSurface {
  const available = NEW_CHAT_SURFACES.filter(isAvailable)
  return available.find((surface) => surface === current) ?? available[0] ?? "work"
}

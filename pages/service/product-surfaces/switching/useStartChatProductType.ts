/*
 * Gathers the current path, the last surface and what the user may use, and leaves the choice
 * between chat and work to `getStartChatProductType`.
 */
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { useAccess } from "../../account/index.ts"
import { useAppNavigationSelector } from "../../navigation/index.ts"
import { useIsChatWorkMigrated } from "../access/isChatWorkMigrated.ts"
import { readSurfaceInputs } from "../access/readSurfaceInputs.ts"
import { getUnifiedProductSurfaceFlags } from "../access/surfaceFlags.ts"
import { getStartChatProductType } from "./getStartChatProductType.ts"
import { useLastProductSurface } from "./lastProductSurface.ts"

/** The product in which a chat begins that the user starts now. Null without any. */
export function useStartChatProductType(): ProductType | null {
  const pathname = useAppNavigationSelector((location) => location.pathname)
  const lastProductSurface = useLastProductSurface()
  const flags = getUnifiedProductSurfaceFlags(
    readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  )
  // Comes after the hooks, which have to run on every render. Without it, somebody who may use
  // neither product would get chat, the fallback.
  if (!flags.canUseChat && !flags.canUseWork) return null
  return getStartChatProductType({ ...flags, pathname, lastProductSurface })
}

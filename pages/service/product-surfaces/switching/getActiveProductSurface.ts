/*
 * Picks the surface of a page in three steps: the pages that bots share with code, then the
 * surface that owns the path, then the one the user came from. A candidate that is not usable
 * gives way to the first usable surface in the order of `productSurfaces`.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { SurfaceFlags } from "../access/surfaceFlags.ts"
import { productSurfaces } from "../productSurfaces.ts"
import { getRouteRestrictedProductSurface, isBotsVisitedRoute } from "./surfacePaths.ts"

export interface ActiveSurfaceInputs extends SurfaceFlags {
  readonly pathname: string
  /** Where the user was before. */
  readonly previousSurface?: ProductSurface | null | undefined
}

/** The surface that a page is shown on. Some pages stay with whichever the user came from. */
export function getActiveProductSurface({
  pathname,
  previousSurface,
  ...flags
}: ActiveSurfaceInputs): ProductSurface {
  const available = productSurfaces.filter((surface) => canUse(surface, flags))
  // With chat and code closed, work comes first and is the fallback. With nothing usable it is
  // chat, so the result alone does not prove access.
  const fallback = available[0] ?? "chat"
  const hasComeFrom = (surface: ProductSurface) =>
    previousSurface === surface && available.includes(surface)

  // Must come before the ownership check, which would claim /code/inbox for code.
  if (isBotsVisitedRoute(pathname) && hasComeFrom("bots")) return "bots"
  const restricted = getRouteRestrictedProductSurface(pathname)
  if (restricted) return available.includes(restricted) ? restricted : fallback
  return previousSurface && hasComeFrom(previousSurface) ? previousSurface : fallback
}

const canUse = (surface: ProductSurface, flags: SurfaceFlags): boolean =>
  ({
    chat: flags.canUseChat,
    work: flags.canUseWork,
    code: flags.canUseCode,
    bots: flags.canUseBots
  })[surface]

/*
 * Turns the wish for another surface, from a tab or a shortcut, into a navigation. Both ways run
 * through switchProductSurface, which closes the command palette, records the target as the last
 * surface, tracks the switch and pushes a route. Meanwhile an effect keeps the current path and
 * query under the active surface, in the same scope that lastRoutes is read with.
 */
import { useEffect } from "react"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import {
  getProductSurfaceSwitchRoute,
  getRouteRestrictedProductSurface,
  getSurfacesWithUnseenActivity,
  GoToSurfaceHandler,
  productSurfaces,
  rememberProductSurfaceRoute,
  setLastProductSurface,
  useHasUnseenLocalCodeSessions,
  useLastProductSurfaceRoutes,
  usePublishSurfaceAvailability
} from "../../../service/product-surfaces/index.ts"
import { commandPaletteState } from "../../palette/index.ts"
import { OskaSidebarTabs } from "./OskaSidebarTabs.tsx"
import type { SurfaceSwitchTrigger } from "./surfaceTabs.ts"
import { useProductSurfaces, useSurfaceRoutesScope } from "./useProductSurfaces.ts"
import { useSurfacesWithUnreadChats } from "./useSurfacesWithUnreadChats.ts"

/** Leads from surface to surface, by tabs, keys and the desktop's menu, back to where the user was. */
export function SurfaceSwitch() {
  const { activeSurface, flags, status } = useProductSurfaces()
  const { pathname, queryString, push } = useAppNavigation()
  const scope = useSurfaceRoutesScope()
  const lastRoutes = useLastProductSurfaceRoutes(scope)
  // The hook stands before the && so that it runs on each render. With the operands swapped it
  // would be skipped while canUseCode is false, and React needs the same hooks in the same order.
  const surfacesWithUnseenActivity = getSurfacesWithUnseenActivity({
    activeSurface,
    surfacesWithUnreadChats: useSurfacesWithUnreadChats(flags),
    hasUnseenCodeSessions: useHasUnseenLocalCodeSessions() && flags.canUseCode
  })
  const { canUseChat: chat, canUseCode: code, canUseWork: work } = flags
  usePublishSurfaceAvailability({ chat, code, work }, { enabled: true })

  // Path and query are dependencies, so the remembered place follows the user within a surface and
  // not just between surfaces.
  useEffect(
    () => rememberProductSurfaceRoute(scope, activeSurface, { pathname, queryString }),
    [scope, activeSurface, pathname, queryString]
  )
  useEffect(() => {
    // Pages that belong to no surface stay with this one then.
    if (getRouteRestrictedProductSurface(pathname) === activeSurface) {
      setLastProductSurface(activeSurface)
    }
  }, [activeSurface, pathname])

  const switchProductSurface = (
    targetSurface: ProductSurface,
    trigger: SurfaceSwitchTrigger
  ): void => {
    commandPaletteState.setOpen(false)
    // False on a page that belongs to no surface, so choosing the tab that is already active still
    // leads back from there. Where it is true, the same choice ends below, with the palette closed
    // but nothing recorded, tracked or pushed.
    const isAtHome = getRouteRestrictedProductSurface(pathname) === activeSurface
    if (targetSurface === activeSurface && isAtHome) return
    setLastProductSurface(targetSurface)
    track(TrackingEventName.PRODUCT_SURFACE_TAB_CLICKED, {
      has_unseen_activity: surfacesWithUnseenActivity.includes(targetSurface),
      product_surface: targetSurface,
      trigger
    })
    // Undefined for a surface without a remembered place. It is passed on as it is, so
    // getProductSurfaceSwitchRoute settles where such a switch lands.
    const lastRoute = lastRoutes[targetSurface]
    push(getProductSurfaceSwitchRoute({ pathname, search: queryString, targetSurface, lastRoute }))
  }
  return (
    <>
      <OskaSidebarTabs
        activeSurface={activeSurface}
        surfaceStatus={status}
        lastRoutes={lastRoutes}
        surfacesWithUnseenActivity={surfacesWithUnseenActivity}
        onSurfaceSelect={switchProductSurface}
      />
      {productSurfaces.map((surface) => (
        <GoToSurfaceHandler
          key={surface}
          surface={surface}
          enabled={status[surface] !== "unavailable"}
          onRun={() => switchProductSurface(surface, "shortcut")}
        />
      ))}
    </>
  )
}

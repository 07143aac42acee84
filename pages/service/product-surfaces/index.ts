export { isChatWorkMigrated, useIsChatWorkMigrated } from "./access/isChatWorkMigrated.ts"
export { canUseOskaWorkPlugins } from "./access/canUseOskaWorkPlugins.ts"
export { getHostProductType, useHostProductType, useServesChat } from "./access/hostProductType.ts"
export {
  getAvailableProductType,
  getProductTypeAvailability,
  type ProductTypeAvailability
} from "./access/productTypes.ts"
export { readSurfaceInputs } from "./access/readSurfaceInputs.ts"
export {
  getProductSurfaceStatus,
  getUnifiedProductSurfaceFlags,
  type SurfaceFlags,
  type SurfaceStatus
} from "./access/surfaceFlags.ts"
export { useCanUseOskaWorkPlugins } from "./access/useCanUseOskaWorkPlugins.ts"
export { usePublishSurfaceAvailability } from "./access/usePublishSurfaceAvailability.ts"
export {
  getSurfacesWithUnseenActivity,
  hasUnreadChatListedIn,
  type UnreadChats
} from "./activity/unseenActivity.ts"
export { useHasUnseenLocalCodeSessions } from "./activity/useHasUnseenLocalCodeSessions.ts"
export {
  buildPathWithContextRestoreNotification,
  readContextRestoreNotification,
  withoutContextRestoreNotification
} from "./home/contextRestoreNotification.ts"
export { resolveHomeHref, type IsChatWorkMigrated } from "./home/resolveHomeHref.ts"
export { resolveSurfaceGate, type SurfaceGateResult } from "./home/resolveSurfaceGate.ts"
export { productSurfaces } from "./productSurfaces.ts"
export { GoToSurfaceHandler } from "./shortcuts/GoToSurfaceHandler.tsx"
export { goToSurfaceCommand } from "./shortcuts/goToSurfaceCommand.ts"
export { ProductSurfaceShortcutHint } from "./shortcuts/ProductSurfaceShortcutHint.tsx"
export { getActiveProductSurface } from "./switching/getActiveProductSurface.ts"
export { getProductSurfaceSwitchRoute } from "./switching/getProductSurfaceSwitchRoute.ts"
export { useStartChatProductType } from "./switching/useStartChatProductType.ts"
export { getUrlChatIdFromPathname } from "./switching/getUrlChatIdFromPathname.ts"
export { setLastProductSurface, useLastProductSurface } from "./switching/lastProductSurface.ts"
export { getRouteRestrictedProductSurface } from "./switching/surfacePaths.ts"
export {
  rememberProductSurfaceRoute,
  useLastProductSurfaceRoutes,
  type LastProductSurfaceRoutes,
  type SurfaceRoutesScope
} from "./switching/lastProductSurfaceRoutes.ts"

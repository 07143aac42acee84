export {
  CODE_SESSION_PARAM,
  codeSessionIdFromAppLink,
  codeSessionIdOf,
  codeSessionPath
} from "./codeSessionIdOf.ts"
export { CONTEXT_RESTORE_PARAM, getLastPlaceQuery, TEMPORARY_CHAT_PARAM } from "./lastPlace.ts"
export { isCutShort, matchSurfaceHref, matchSurfaceRoute } from "./matchSurfaceRoute.ts"
export { AGENTS_ROUTE, type ProductSurface } from "./surfaceRoutes.ts"
export { parseShareContext, SHARE_CONTEXT_PARAM, type ShareContext } from "./shareContext.ts"

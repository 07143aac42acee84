export { hasAppsAccess } from "./hasAppsAccess.ts"

/** With the first of them that somebody opens. */
export const loadAppsPages = () => import("./pages.ts")

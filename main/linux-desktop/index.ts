export { introduceToDesktop } from "./introduceToDesktop.ts"
export { linuxTrayHost } from "./linuxTrayHost.ts"
export { refreshDesktopMimeCacheSync } from "./refreshDesktopMimeCache.ts"
export { writePortalEntry } from "./writePortalEntry.ts"

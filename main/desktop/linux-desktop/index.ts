export {
  appId,
  defaultLinuxDesktopEntryOptions,
  launchCommand,
  type LinuxDesktopEntryOptions
} from "./desktopEntryOptions.ts"
export { introduceToDesktop } from "./introduceToDesktop.ts"
export { refreshDesktopAfterUpdate } from "./refreshDesktopAfterUpdate.ts"
export { writePortalEntry } from "./writePortalEntry.ts"

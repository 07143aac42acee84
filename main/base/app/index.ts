export {
  CANVAS_RENDERER_HOSTS,
  DESKTOP_APP_DOMAIN,
  DESKTOP_APP_HOST,
  DESKTOP_APP_ORIGIN,
  FILE_PROTOCOL_SCHEME
} from "./addresses.ts"
export { DesktopApp } from "./DesktopApp.ts"
export { build, readAppIcon } from "./build.ts"
export { listen } from "./listen.ts"
export { readComputerName } from "./readComputerName.ts"
export { readCommand, type Command } from "./readCommand.ts"
export { getUnsavedMeetingsFolder } from "./getUnsavedMeetingsFolder.ts"
export { makeOffer, type OfferPlace } from "./makeOffer.ts"

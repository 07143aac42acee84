export { DesktopApp } from "./DesktopApp.ts"
export { build, readAppIcon } from "./build.ts"
export { listen } from "./listen.ts"

export { applicationMenu } from "./applicationMenu.ts"
export { trayMenu } from "./tray/trayMenu.ts"

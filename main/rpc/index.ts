export { checkSenders, type DesktopSurface, type SurfacePages } from "./checkSenders.ts"
export { IpcPorts, type IpcPortRequest } from "./IpcPorts.ts"
export { serveRpcs } from "./serveRpcs.ts"
export { Subscription } from "./Subscription.ts"

import type { Protocol } from "devtools-protocol"
import type { Permission } from "../interface/Session.ts"

/** Our rights in the browser's words. */
export const permissionNames: Readonly<
  Record<Permission, readonly Protocol.Browser.PermissionType[]>
> = {
  microphone: ["audioCapture"],
  camera: ["videoCapture"],
  notifications: ["notifications"],
  clipboard: ["clipboardReadWrite", "clipboardSanitizedWrite"],
  geolocation: ["geolocation"],
  "display-capture": ["displayCapture"]
}

/*
 * Asks the session bus whether a tray host is registered, and turns failures into answers too.
 */
import type { TrayHost } from "../interface/System.ts"
import { Bus } from "./bus/Bus.ts"

const watcher = {
  destination: "org.kde.StatusNotifierWatcher",
  path: "/StatusNotifierWatcher",
  interface: "org.freedesktop.DBus.Properties"
}

export async function findTrayHost(): Promise<TrayHost> {
  if (process.platform !== "linux") return "none"
  let bus: Bus | undefined
  try {
    bus = await Bus.connect("session")
    const property = [watcher.destination, "IsStatusNotifierHostRegistered"]
    const [hasHost] = await bus.call<[boolean]>(watcher, "Get", "ss", property)
    return hasHost ? "present" : "none"
  } catch (error) {
    // ServiceUnknown comes from a bus that works but has no watcher, so there is no tray; other
    // errors leave the question open.
    const isMissing =
      (error as { type?: string }).type === "org.freedesktop.DBus.Error.ServiceUnknown"
    return isMissing ? "none" : "unknown"
  } finally {
    bus?.disconnect()
  }
}

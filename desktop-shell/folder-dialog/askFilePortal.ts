/*
 * Asks the desktop's portal for a folder over a bus connection that serves this one question and
 * is closed however it ends. False lets the caller try another way, null means that no folder was
 * picked.
 */
import { fileURLToPath } from "node:url"
import { askPortal, portal, portalVersion } from "../system/bus/askPortal.ts"
import { Bus } from "../system/bus/Bus.ts"
import type { X11Window } from "../x11/X11Window.ts"

const fileChooser = portal("FileChooser")
/** Older ones offer files only. */
const firstWithFolders = 3

/** False where the desktop has no portal for folders. */
export async function askFilePortal(
  title: string,
  owner: X11Window | null
): Promise<string | null | false> {
  const bus = await Bus.connect("session").catch(() => null)
  if (!bus) return false
  try {
    // A version that cannot be read counts as 0, and so as too old.
    const version = await portalVersion(bus, fileChooser).catch(() => 0)
    if (version < firstWithFolders) return false
    const parent = owner ? `x11:${owner.id.toString(16)}` : ""
    const answer = await askPortal(bus, fileChooser, "OpenFile", "ssa{sv}", (options) => [
      parent,
      title,
      { ...options, directory: bus.variant("b", true), modal: bus.variant("b", true) }
    ])
    const [address] = (answer?.["uris"] ?? []) as readonly string[]
    return address === undefined ? null : fileURLToPath(address)
  } finally {
    bus.disconnect()
  }
}

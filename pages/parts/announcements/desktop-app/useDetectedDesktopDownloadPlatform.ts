import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  getBrowserDesktopDownloadPlatform,
  type DesktopDownloadPlatform
} from "./getBrowserDesktopDownloadPlatform.ts"

/** The system for which the page can offer the desktop app. Not every organization has it for Linux. */
export function useDetectedDesktopDownloadPlatform(): DesktopDownloadPlatform | null {
  const platform = useSyncExternalStore(hearNothing, () => getBrowserDesktopDownloadPlatform())
  const flags = useSession()?.session.organization.featureFlags
  return platform === "linux" && flags?.["oska_desktop_linux_download"] !== true ? null : platform
}

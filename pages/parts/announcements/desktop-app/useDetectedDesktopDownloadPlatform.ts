import { useSyncExternalStore } from "react"
import { useSession } from "../../../service/account/index.ts"
import {
  getBrowserDesktopDownloadPlatform,
  type DesktopDownloadPlatform
} from "./getBrowserDesktopDownloadPlatform.ts"

/** The system for which the page can offer the desktop app. Not every organization has it for Linux. */
export function useDetectedDesktopDownloadPlatform(): DesktopDownloadPlatform | null {
  const platform = useSyncExternalStore(never, () => getBrowserDesktopDownloadPlatform())
  const flags = useSession()?.session.organization.featureFlags
  return platform === "linux" && flags?.["oska_desktop_linux_download"] !== true ? null : platform
}

const never = () => () => {}

import { build } from "../../../base/app/index.ts"
import { installedDownload } from "./installedDownload.ts"

/** What servers hear of the app, behind what they hear of the browser. */
export function getDesktopUserAgentSuffix({
  isPackaged
}: {
  readonly isPackaged: boolean
}): string {
  const flavor = isPackaged ? "production" : "development"
  const segments = [process.platform, flavor, process.arch, installedDownload() ?? []].flat()
  return `Wendle-Desktop/${build.version} (${segments.join("; ")})`
}

import { build } from "./build.ts"

/** What servers hear of the app, behind what they hear of the browser. */
export function getDesktopUserAgentSuffix({
  isPackaged
}: {
  readonly isPackaged: boolean
}): string {
  const flavor = isPackaged ? "production" : "development"
  const segments = [process.platform, flavor, process.arch]
  return `Wendle-Desktop/${build.version} (${segments.join("; ")})`
}

export type DesktopDownloadPlatform = "mac" | "windows" | "linux"

interface BrowserFacts {
  readonly userAgent: string
  readonly maxTouchPoints: number
  readonly userAgentData?: { readonly platform: string }
}

/** For which system the desktop app would be downloaded here. Null where there is none. */
export function getBrowserDesktopDownloadPlatform({
  userAgent,
  maxTouchPoints,
  userAgentData
}: BrowserFacts = navigator): DesktopDownloadPlatform | null {
  if (/Windows/i.test(userAgent)) return "windows"
  // An iPad that asks for the desktop site says that it is a Mac.
  if (/Macintosh/i.test(userAgent)) return maxTouchPoints > 1 ? null : "mac"
  const isAndroid = /Android/i.test(userAgent) || userAgentData?.platform === "Android"
  return /Linux/i.test(userAgent) && !isAndroid ? "linux" : null
}

import type { Protocol } from "devtools-protocol"

const platforms: Readonly<Partial<Record<NodeJS.Platform, string>>> = {
  darwin: "macOS",
  linux: "Linux",
  win32: "Windows"
}

/** What servers hear of the browser: its own words, then the app's. */
export function describeUserAgent(
  { product, userAgent }: Protocol.Browser.GetVersionResponse,
  suffix: string
): Protocol.Emulation.SetUserAgentOverrideRequest {
  const [version = ""] = /\d+/.exec(product) ?? []
  return {
    // Without a display the browser calls itself otherwise, which is nobody's business.
    userAgent: `${userAgent.replace("HeadlessChrome", "Chrome")} ${suffix}`.trim(),
    // A new text empties the hints that go with it, unless they come along.
    userAgentMetadata: {
      brands: [{ brand: "Chromium", version }],
      platform: platforms[process.platform] ?? "",
      platformVersion: "",
      architecture: "",
      model: "",
      mobile: false
    }
  }
}

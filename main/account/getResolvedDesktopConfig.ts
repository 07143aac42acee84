/** The service that the app works with. */
export interface DesktopConfig {
  /** Its base address, which may carry a path. */
  readonly wendleURL: string
}

const defaultServiceURL = "https://oska-cloud.localhost/"

/** The service of `OSKA_SERVICE_URL`, else the one that the app comes with. */
export function getResolvedDesktopConfig(): DesktopConfig {
  return { wendleURL: process.env["OSKA_SERVICE_URL"] || defaultServiceURL }
}

export interface BrowserSettings {
  readonly profile: string
  readonly isHeadless: boolean
  /** Host patterns that lead to `port` on this machine. */
  readonly hostPatterns: readonly string[]
  readonly port: number
  /** Public key of the server at that port. */
  readonly pin: string
  /** Switches of the app. */
  readonly extra: ReadonlyMap<string, string | undefined>
}

const unwantedFeatures = [
  // A document that comes back from there would have lost its socket.
  "BackForwardCache",
  // A sandboxed frame in a process of its own can begin before our scripts are there.
  "IsolateSandboxedIframes",
  // Pages for the suggestions of an address bar, two for each window, that nobody sees.
  "WebUIOmniboxPopup",
  "WebUIOmniboxAimPopup"
]

const wantedFeatures = [
  // Without it ports don't tell their end to the other side.
  "MessagePortCloseEvent",
  // Lets a page keep the scripts of its frames from taking the focus.
  "BlockingFocusWithoutUserActivation"
]

/** Switches that the app and we fill together. */
const lists = new Set([
  "disable-features",
  "enable-blink-features",
  "host-resolver-rules",
  "ignore-certificate-errors-spki-list"
])

export function browserSwitches(settings: BrowserSettings): string[] {
  const { profile, isHeadless, hostPatterns, port, pin, extra } = settings
  const switches = new Map<string, string | undefined>([
    ["user-data-dir", profile],
    // Lives on when its last window closes.
    ["no-startup-window", undefined],
    ["remote-debugging-pipe", undefined],
    ["host-resolver-rules", hostPatterns.map((host) => `MAP ${host} 127.0.0.1:${port}`).join(",")],
    ["ignore-certificate-errors-spki-list", pin],
    // Hides the bar that warns of the two switches above.
    ["test-type", undefined],
    ["no-first-run", undefined],
    ["no-default-browser-check", undefined],
    // It mends a damaged profile without a word, since its user knows of no profile.
    ["noerrdialogs", undefined],
    ["password-store", "basic"],
    ["disable-background-networking", undefined],
    ["disable-component-update", undefined],
    ["disable-sync", undefined],
    // The app itself knows when a load that failed is worth another try.
    ["disable-auto-reload", undefined],
    // A minimized window goes on working.
    ["disable-background-timer-throttling", undefined],
    ["disable-renderer-backgrounding", undefined],
    ["disable-backgrounding-occluded-windows", undefined],
    ["enable-blink-features", wantedFeatures.join(",")],
    ["disable-features", unwantedFeatures.join(",")]
  ])
  if (isHeadless) switches.set("headless", "new")
  if (process.getuid?.() === 0) switches.set("no-sandbox", undefined)
  for (const [name, value] of extra) {
    const own = lists.has(name) && switches.get(name)
    switches.set(name, own ? `${own},${value}` : value)
  }
  return Array.from(switches, ([name, value]) =>
    value === undefined ? `--${name}` : `--${name}=${value}`
  )
}

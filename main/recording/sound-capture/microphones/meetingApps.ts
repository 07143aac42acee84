import type { MicApp } from "#shared/desktop/recording/audioHelper.ts"

/** A program in which meetings are held. */
export interface MeetingApp {
  /** Where all calls of it are of one provider, that provider's name. */
  readonly key: string
  readonly name: string
}

/** A meeting app, as it uses the microphone now. */
export interface MeetingAppOnMic extends MeetingApp {
  readonly micApp: MicApp
}

/** By the identifiers that systems give them, in lower case: bundles on macOS, and programs elsewhere. */
const meetingApps: readonly (MeetingApp & { readonly identifiers: readonly string[] })[] = [
  {
    key: "zoom",
    name: "Zoom",
    identifiers: ["us.zoom.xos", "us.zoom.zoom", "zoom", "zoom.exe"]
  },
  {
    key: "microsoft-teams",
    name: "Microsoft Teams",
    identifiers: [
      "com.microsoft.teams",
      "com.microsoft.teams2",
      "com.github.ismaelmartinez.teams_for_linux",
      "teams",
      "teams-for-linux",
      "teams.exe",
      "ms-teams.exe"
    ]
  },
  {
    key: "webex",
    name: "Webex",
    identifiers: [
      "com.webex.meetingmanager",
      "cisco-systems.spark",
      "com.cisco.webex",
      "webex",
      "ciscocollabhost",
      "ciscocollabhost.exe"
    ]
  },
  {
    key: "slack",
    name: "Slack",
    identifiers: ["com.tinyspeck.slackmacgap", "com.slack.slack", "slack", "slack.exe"]
  },
  {
    key: "discord",
    name: "Discord",
    identifiers: ["com.hnc.discord", "com.discordapp.discord", "discord", "discord.exe"]
  },
  {
    key: "signal",
    name: "Signal",
    identifiers: [
      "org.whispersystems.signal-desktop",
      "org.signal.signal",
      "signal-desktop",
      "signal.exe"
    ]
  },
  {
    key: "skype",
    name: "Skype",
    identifiers: ["com.skype.skype", "skypeforlinux", "skype", "skype.exe"]
  },
  // Many calls are held in a browser, which doesn't say whose they are.
  {
    key: "chrome",
    name: "Google Chrome",
    identifiers: ["com.google.chrome", "chrome", "google-chrome", "chrome.exe"]
  },
  {
    key: "chromium",
    name: "Chromium",
    identifiers: ["org.chromium.chromium", "chromium", "chromium-browser"]
  },
  {
    key: "edge",
    name: "Microsoft Edge",
    identifiers: ["com.microsoft.edgemac", "com.microsoft.edge", "msedge", "msedge.exe"]
  },
  {
    key: "firefox",
    name: "Firefox",
    identifiers: ["org.mozilla.firefox", "firefox", "firefox-esr", "firefox-bin", "firefox.exe"]
  },
  {
    key: "brave",
    name: "Brave",
    identifiers: ["com.brave.browser", "brave", "brave.exe"]
  },
  {
    key: "safari",
    name: "Safari",
    identifiers: ["com.apple.safari", "com.apple.webkit.gpu"]
  }
]

const browsers: ReadonlySet<string> = new Set([
  "chrome",
  "chromium",
  "edge",
  "firefox",
  "brave",
  "safari"
])

/** Any provider's calls can be held there. */
export const isBrowser = ({ key }: Pick<MeetingApp, "key">): boolean => browsers.has(key)

const byIdentifier = new Map(
  meetingApps.flatMap(({ key, name, identifiers }) =>
    identifiers.map((identifier) => [identifier, { key, name }] as const)
  )
)

/** Made by programs, to pass sound on: whoever talks sits at another one. In lower case. */
const NEVER_FOLLOWED_DEVICES: ReadonlySet<string> = new Set([
  "default",
  "zoomaudiodevice",
  "microsoft teams audio device",
  "cadefaultdeviceaggregate",
  "blackhole 2ch",
  "krisp microphone"
])

export const findMeetingApp = (identifier: string | undefined): MeetingApp | null =>
  byIdentifier.get(identifier?.toLowerCase() ?? "") ?? null

/** Those that use the microphone, each once. */
export function getMeetingApps(micApps: readonly MicApp[]): readonly MeetingAppOnMic[] {
  const found = new Map<string, MeetingAppOnMic>()
  for (const micApp of micApps) {
    const app = findMeetingApp(micApp.identifier)
    if (app && !found.has(app.key)) found.set(app.key, { ...app, micApp })
  }
  return [...found.values()]
}

export interface MicAppChange {
  readonly joinedMeetingApps: readonly MeetingAppOnMic[]
  readonly hasOwnerLeft: boolean
  /** No program at all uses the microphone any more. */
  readonly hasGoneQuiet: boolean
  readonly hasComeBack: boolean
}

/** What has changed since the last look. `ownerKey` names the meeting app that somebody waits for. */
export function compareMicApps({
  previousApps,
  nextApps,
  ownerKey
}: {
  readonly previousApps: readonly MicApp[] | null
  readonly nextApps: readonly MicApp[]
  readonly ownerKey: string | null
}): MicAppChange {
  const isUsed = nextApps.length > 0
  if (!previousApps) {
    return { joinedMeetingApps: [], hasOwnerLeft: false, hasGoneQuiet: false, hasComeBack: isUsed }
  }
  const wasUsed = previousApps.length > 0
  const previousKeys = new Set(getMeetingApps(previousApps).map(({ key }) => key))
  const next = getMeetingApps(nextApps)
  return {
    joinedMeetingApps: next.filter(({ key }) => !previousKeys.has(key)),
    hasOwnerLeft:
      ownerKey !== null && previousKeys.has(ownerKey) && !next.some(({ key }) => key === ownerKey),
    hasGoneQuiet: wasUsed && !isUsed,
    hasComeBack: !wasUsed && isUsed
  }
}

function getSoleMeetingAppOnMic(micApps: readonly MicApp[]): MeetingAppOnMic | null {
  const [app = null, ...others] = getMeetingApps(micApps)
  return others.length > 0 ? null : app
}

/** The microphone of the meeting, where there is no doubt about it. */
export function getMeetingAppMicName(micApps: readonly MicApp[]): string | null {
  const app = getSoleMeetingAppOnMic(micApps)
  if (!app) return null
  const names = new Set(
    micApps
      .filter(({ identifier }) => findMeetingApp(identifier)?.key === app.key)
      .flatMap(({ inputDevices = [] }) => inputDevices)
      .filter((name) => !NEVER_FOLLOWED_DEVICES.has(name.toLowerCase()))
  )
  const [name = null] = names
  return names.size === 1 ? name : null
}

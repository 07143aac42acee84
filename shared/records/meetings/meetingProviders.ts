/** Where calls are held, by what the links of invitations look like. */
export const meetingProviders = ["google-meet", "zoom", "microsoft-teams", "webex"] as const
export type MeetingProvider = (typeof meetingProviders)[number]

export const isMeetingProvider = (name: string): name is MeetingProvider =>
  (meetingProviders as readonly string[]).includes(name)

const hosts: readonly (readonly [MeetingProvider, RegExp])[] = [
  ["google-meet", /^meet\.google\.com$/],
  ["zoom", /(^|\.)zoom\.(us|com)$/],
  ["microsoft-teams", /^teams\.(microsoft|live)\.com$/],
  ["webex", /(^|\.)webex\.com$/]
]

/** Schemes by which a call opens in its own program. */
const schemes: ReadonlyMap<string, MeetingProvider> = new Map([
  ["zoommtg:", "zoom"],
  ["msteams:", "microsoft-teams"],
  ["webex:", "webex"]
])

export function findMeetingProvider(meetingUrl: string | null): MeetingProvider | null {
  const url = parse(meetingUrl)
  if (!url) return null
  const scheme = schemes.get(url.protocol)
  if (scheme || !isWebAddress(url)) return scheme ?? null
  return hosts.find(([, pattern]) => pattern.test(url.hostname))?.[0] ?? null
}

/** Strangers send invitations: their links may lead to web pages and to calls, and start nothing else. */
export function isMeetingLink(meetingUrl: string): boolean {
  const url = parse(meetingUrl)
  return url !== null && (isWebAddress(url) || schemes.has(url.protocol))
}

const isWebAddress = ({ protocol }: URL): boolean => protocol === "https:" || protocol === "http:"

function parse(url: string | null): URL | null {
  try {
    return url ? new URL(url) : null
  } catch {
    return null
  }
}

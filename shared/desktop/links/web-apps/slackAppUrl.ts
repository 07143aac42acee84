const TEAM_ID = /^[TE][A-Z0-9]{5,}$/

export interface SlackPlace {
  readonly channel: string
  /** Time stamps, such as "1612345678.123456". */
  readonly message?: string | undefined
  readonly threadTs?: string | undefined
}

/** Opens a conversation in the Slack app; null when the team's id is none. */
export function slackAppUrl(team: string, { channel, message, threadTs }: SlackPlace): URL | null {
  if (!TEAM_ID.test(team)) return null
  const url = new URL("slack://channel")
  url.searchParams.set("team", team)
  url.searchParams.set("id", channel)
  if (message) url.searchParams.set("message", message)
  if (threadTs) url.searchParams.set("thread_ts", threadTs)
  return url
}

export const updateChannels = ["latest", "beta"] as const
export type UpdateChannel = (typeof updateChannels)[number]

/** A version such as "1.4.0-beta.2" came from the channel that it names. */
export const channelOf = (appVersion: string): UpdateChannel =>
  /-beta\b/.test(appVersion) ? "beta" : "latest"

/**
 * A choice holds for versions from the channel in which it was made: whoever installs one from
 * another channel by hand has chosen anew.
 */
export function chooseChannel(
  appVersion: string,
  stored: { readonly channel: unknown; readonly channelDefault: unknown }
): UpdateChannel {
  const own = channelOf(appVersion)
  const chosen = updateChannels.find((channel) => channel === stored.channel)
  return chosen && stored.channelDefault === own ? chosen : own
}

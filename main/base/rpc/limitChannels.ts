import type { ChannelEvent, Channels } from "#desktop-shell"

/** The same channels for some senders only: requests of others fail, what else they say is not heard. */
export function limitChannels(
  channels: Channels,
  isAllowed: (event: ChannelEvent) => boolean
): Channels {
  return {
    handle: (channel, answer) =>
      channels.handle(channel, (event, ...args) => {
        if (!isAllowed(event)) throw new Error(`This page may not use the channel ${channel}`)
        return answer(event, ...args)
      }),
    on: (channel, listener) =>
      channels.on(channel, (event, ...args) => {
        if (isAllowed(event)) listener(event, ...args)
      }),
    post: (frames, channel, data) => channels.post(frames, channel, data)
  }
}

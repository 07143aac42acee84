/*
 * Handles the client's connection: its introduction, its channels, its credentials and the place
 * of a session's log. Channels are shared with sessions, so closing one first detaches it from
 * them and stops those left without any.
 */
import type { connectionMethods } from "#shared/desktop/agent-runtime/connection.ts"
import type { Channel } from "../connection/Channel.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import type { HandlersOf } from "./Handlers.ts"

export const connectionHandlers: HandlersOf<typeof connectionMethods> = {
  initialize: (options, runtime, channel) => {
    channel.introduce(options)
    return {
      processId: process.pid,
      logFile: runtime.journal.file,
      capabilities: { annotations: true, mcpServerApps: true }
    }
  },
  "channel/open": ({ channelId, purpose }, { connection }) => {
    // Opening a channel twice changes nothing: the first one stays, with its first purpose.
    if (!connection.channels.has(channelId)) connection.open(channelId, purpose)
  },
  "channel/close": async ({ channelId }, runtime) => {
    const channel = runtime.connection.channels.get(channelId)
    if (channel) await closeChannel(runtime, channel)
  },
  "platformCredentials/invalidate": (_, { credentials }) => credentials.forget(),
  "session/log/read": ({ sessionId }, { store, sessions }) => {
    const { conversation } = sessions.find(sessionId) ?? store.require(sessionId)
    const { file } = store.history(conversation).log
    return { log: { enabled: true, persisted: true, path: file, sessionId } }
  }
}

/** Its sessions stop, unless another connection has them open. */
async function closeChannel(runtime: Runtime, channel: Channel): Promise<void> {
  // The filter also does the detaching: delete gives true just for the sessions that had this
  // channel.
  const left = [...runtime.sessions].filter(({ channels }) => channels.delete(channel))
  for (const { queue } of left) queue.releaseEdits(channel)
  // Counts only after the detaching above, or the closing channel itself would keep its sessions
  // open. Sessions with a parent aren't closed here.
  const unused = left.filter(({ channels, parent }) => channels.size === 0 && !parent)
  await Promise.all(unused.map((session) => runtime.sessions.close(session)))
  runtime.connection.close(channel)
}

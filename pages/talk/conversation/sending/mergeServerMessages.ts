import { type ChatMessage, type ChatMessagesList, nameMessage } from "#shared/records/chat/index.ts"

/**
 * The page's messages with what the service tells of them. The service's copy of a message wins, and
 * what only the page has stays.
 */
export function mergeServerMessages(
  cached: ChatMessagesList | undefined,
  server: ChatMessagesList
): ChatMessagesList {
  if (!cached) return server
  const fresh = new Map(server.items.map((message) => [nameMessage(message), message]))
  const known = new Set(cached.items.map(nameMessage))
  /** By message: the version that the service shows. */
  const shown = new Map(
    server.items.filter(({ status }) => status === "active").map(({ id, version }) => [id, version])
  )
  const toShown = (message: ChatMessage): ChatMessage =>
    message.status === "active" && (shown.get(message.id) ?? message.version) !== message.version
      ? { ...message, status: "inactive" }
      : message
  return {
    ...cached,
    items: [
      ...cached.items.map((message) => toShown(fresh.get(nameMessage(message)) ?? message)),
      ...server.items.filter((message) => !known.has(nameMessage(message))).toReversed()
    ]
  }
}

import type { MessageKey } from "./ChatMessage.ts"

/** Names one version of a message, for maps and sets. */
export const nameMessage = ({ id, version }: MessageKey): string => `${id}@${version}`

export const isSameMessage = (a: MessageKey, b: MessageKey): boolean =>
  a.id === b.id && a.version === b.version

/** The key alone of whatever has one. */
export const toMessageKey = ({ id, version }: MessageKey): MessageKey => ({ id, version })

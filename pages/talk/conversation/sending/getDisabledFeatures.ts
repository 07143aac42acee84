/** How a chat began that this page has made. */
export interface ChatInitMetadata {
  /** Null until the service has made it. */
  readonly chatId: string | null
  readonly metadata: { readonly hasPastedText: boolean }
}

/**
 * The service learns about the user only from what the user has written: not from a pasted text, and not
 * from a chat that something else has begun.
 */
export function getDisabledFeatures({
  chatInitMetadata,
  chatId
}: {
  readonly chatInitMetadata: ChatInitMetadata | null
  readonly chatId: string | null
}): string[] {
  const isOwn = chatInitMetadata !== null && chatInitMetadata.chatId === chatId
  return isOwn && !chatInitMetadata.metadata.hasPastedText ? [] : ["memory-inference"]
}

// By these attributes copying and comments find messages on the page. Whoever draws a message sets them.
const MESSAGE_ID_ATTRIBUTE_NAME = "data-message-id"
const MESSAGE_VERSION_ATTRIBUTE_NAME = "data-message-version"
const MESSAGE_PART_TYPE_ATTRIBUTE_NAME = "data-message-part-type"

export interface MessageMetadata {
  readonly messageId: string
  readonly messageVersion: number
}

/** The message that an element belongs to. */
export function getElementParentMessageMetadata(element: Element | null): MessageMetadata | null {
  for (let parent = element; parent; parent = parent.parentElement) {
    const messageId = parent.getAttribute(MESSAGE_ID_ATTRIBUTE_NAME)
    const version = parent.getAttribute(MESSAGE_VERSION_ATTRIBUTE_NAME)
    if (messageId && version) return { messageId, messageVersion: Number(version) }
  }
  return null
}

export function getTextMessagePartQuerySelector(type: "answer"): string {
  return `[${MESSAGE_PART_TYPE_ATTRIBUTE_NAME}="${type}"]`
}

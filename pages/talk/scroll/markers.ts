// The shell finds its parts by these marks, inside the viewport:
//
//   data-chat-shell-scroll               the viewport itself
//     (its first child)                  the content
//       data-chat-shell-content-start    stays free above whatever is shown at the top
//       data-chat-shell-intrinsic-content
//         data-conversation-item-key     one item
//           data-message-id              one message, where an item has several
//           data-chat-shell-target       what counts as an item's top, when it is not the item's own
//           (its first child)
//             data-chat-shell-awaits     its content is on its way, and will have another size
//         data-chat-shell-before-item    a place before the item with that key
//       data-chat-shell-content-end      what stands after the items

/** The key of whatever stands after the items. */
export const CONTENT_END_ANCHOR_KEY = "content-end:"
/** Before an item's key: the key of the place before that item. */
export const BEFORE_ITEM_ANCHOR_PREFIX = "before-item:"
/** Before a message's id: the key of what shows that message within an item. */
export const MESSAGE_ANCHOR_PREFIX = "message:"
/** How much room is kept below an answer that does not fill the viewport yet. */
export const BOTTOM_FOLLOW_GAP_PROPERTY = "--chat-shell-follow-gap"

export const getContent = (viewport: HTMLElement): HTMLElement | null =>
  viewport.firstElementChild as HTMLElement | null

// What is as deep as shown above is looked up there: a search through all messages would cost more than
// everything else that happens in a frame.

const findPart = (viewport: HTMLElement, mark: string): HTMLElement | null =>
  findChild(getContent(viewport), mark)

function findChild(parent: HTMLElement | null, mark: string): HTMLElement | null {
  for (const child of parent?.children ?? []) {
    if (child.hasAttribute(mark)) return child as HTMLElement
  }
  return null
}

export const findContentStart = (viewport: HTMLElement): HTMLElement | null =>
  findPart(viewport, "data-chat-shell-content-start")

export const findIntrinsicContent = (viewport: HTMLElement): HTMLElement | null =>
  findPart(viewport, "data-chat-shell-intrinsic-content")

export const findContentEnd = (viewport: HTMLElement): HTMLElement | null =>
  findPart(viewport, "data-chat-shell-content-end")

export const findActiveExchange = (viewport: HTMLElement): HTMLElement | null =>
  findChild(findIntrinsicContent(viewport), "data-chat-shell-active-exchange")

export const findItems = (viewport: HTMLElement): readonly HTMLElement[] =>
  ([...(findIntrinsicContent(viewport)?.children ?? [])] as HTMLElement[]).filter((child) =>
    child.hasAttribute("data-conversation-item-key")
  )

/** An item, the place before one, a message in one, or what stands after all of them. */
export function findItemElement(root: HTMLElement, key: string): HTMLElement | null {
  if (key === CONTENT_END_ANCHOR_KEY) return findContentEnd(root)
  const prefix = anchorPrefixes.find((start) => key.startsWith(start))
  const mark = prefix ? anchorMarks[prefix] : "data-conversation-item-key"
  return root.querySelector(`[${mark}="${CSS.escape(key.slice(prefix?.length ?? 0))}"]`)
}

const anchorMarks = {
  [BEFORE_ITEM_ANCHOR_PREFIX]: "data-chat-shell-before-item",
  [MESSAGE_ANCHOR_PREFIX]: "data-message-id"
} as const
const anchorPrefixes = [BEFORE_ITEM_ANCHOR_PREFIX, MESSAGE_ANCHOR_PREFIX] as const

/** Whether an item will get its true size only later. */
export const awaitsContent = (item: HTMLElement): boolean =>
  item.firstElementChild?.hasAttribute("data-chat-shell-awaits") ?? false

export const findItemTarget = (item: HTMLElement, target: string): HTMLElement | null =>
  target ? item.querySelector(`[data-chat-shell-target="${CSS.escape(target)}"]`) : null

import type { DropPosition } from "../../../parts/chat-lists/index.ts"

/** Over which half of a box the pointer is. */
export function getPointerDropPosition(box: Element, clientY: number): DropPosition {
  const { top, height } = box.getBoundingClientRect()
  return clientY < top + height / 2 ? "before" : "after"
}

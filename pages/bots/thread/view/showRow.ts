import { findFocusable } from "../../../base/design-system/index.ts"
import type { Placement } from "../../../talk/scroll/index.ts"

const FLASH_MS = 1200

/** Leads the eye and the keyboard to a block that its reader has asked for. */
export function showRow({ top }: Placement, row: HTMLElement): void {
  // A thread that is only opened takes no focus from anybody.
  if (top !== "center") return
  findFocusable(row)[0]?.focus({ preventScroll: true })
  if (matchMedia("(prefers-reduced-motion: reduce)").matches) return
  row.animate(
    [{ backgroundColor: "var(--bg-state-pressed)" }, { backgroundColor: "transparent" }],
    {
      duration: FLASH_MS,
      easing: "ease-out"
    }
  )
}

/** In pixels: so much is seen above a card that stands at the end. */
const JUMP_MARGIN_PX = 24

/** Nothing more could be scrolled below it. */
export function isCardAtEnd(frame: HTMLElement | null, inboxItemId: string): boolean {
  const scroller = frame?.querySelector<HTMLElement>("[data-chat-shell-scroll]")
  const card = scroller?.querySelector(`[data-ask-id="${CSS.escape(inboxItemId)}"]`)
  if (!scroller || !card) return true
  const { top } = scroller.getBoundingClientRect()
  const contentTop = card.getBoundingClientRect().top - top + scroller.scrollTop
  return contentTop - JUMP_MARGIN_PX >= scroller.scrollHeight - scroller.clientHeight
}

/*
 * Shows a hint in a popover beside an element of the page, and tells it to screen readers. A check
 * for pauses comes first; below it, the hint looks for a visible anchor and draws nothing until
 * there is one. The popover is always open while rendered, so it goes away when the owner stops
 * rendering it after onDismiss.
 */
import { Popover } from "radix-ui"
import type { ReactNode } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { cn } from "../kit/cn.ts"
import { getItemText } from "../text/getItemText.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { useSivoCoachmarksPaused } from "./coachmarkHolds.ts"
import { HintAnnouncement } from "./HintAnnouncement.tsx"
import { useVisibleAnchor, type CoachmarkAnchor } from "./useVisibleAnchor.ts"

export interface SivoCoachmarkProps extends CoachmarkAnchor {
  readonly title: string
  /**
   * Drawn below the title, and also turned into plain text for the announcement.
   */
  readonly children?: ReactNode
  /**
   * A preference: Radix may flip the hint to the opposite side where it would not fit.
   */
  readonly side?: "top" | "right" | "bottom" | "left" | undefined
  /** The hint was read: its button or Escape was pressed. */
  readonly onDismiss: () => void
}

/** A hint beside an element of the page. It waits while coachmarks are paused. */
export function SivoCoachmark(props: SivoCoachmarkProps) {
  // A pause unmounts the hint entirely. Afterwards it looks for its anchor afresh, so `shown` is
  // called again if the anchor is visible.
  return useSivoCoachmarksPaused() ? null : <AnchoredCoachmark {...props} />
}
SivoCoachmark.displayName = "SivoCoachmark"

/**
 * What is left in `place` is the anchor's reference or selector and the two callbacks for its
 * coming and going.
 */
function AnchoredCoachmark({ title, children, side, onDismiss, ...place }: SivoCoachmarkProps) {
  const t = useUiTranslations("Ui.components.coachmark")
  const anchor = useVisibleAnchor(place)
  const modalInput = useSivoCoachmarkModalInput()
  // Must stay below the hooks, which have to run in the same order whether or not there is an
  // anchor.
  if (!anchor) return null
  return (
    <Popover.Root open onOpenChange={onDismiss}>
      <HintAnnouncement message={[title, getItemText(children)].filter(Boolean).join(". ")} />
      <Popover.Anchor virtualRef={{ current: anchor }} />
      <Popover.Portal>
        <Popover.Content
          {...modalInput}
          side={side}
          sideOffset={2}
          collisionPadding={8}
          aria-label={title}
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
          className={cn(
            "z-menu w-65 animate-settle rounded-card-md bg-inverted p-3 text-ui-sm shadow-menu",
            "text-inverted-default outline-none data-[side=top]:[--settle-from:4px]"
          )}
        >
          <div className="font-medium">{title}</div>
          <div className="text-inverted-muted">{children}</div>
          <SivoButton
            variant="soft"
            size="xs"
            inverted
            className="mt-2.5 bg-state-inverted"
            onClick={onDismiss}
          >
            {t("dismiss")}
          </SivoButton>
          <Popover.Arrow width={12} height={6} className="fill-(--bg-inverted)" />
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}

/**
 * Radix leaves the popover open when the event that would close it has its default prevented.
 */
function preventDefault(event: Event): void {
  event.preventDefault()
}

/**
 * Escape is not held back here, so it still reaches onOpenChange and with it onDismiss.
 */
const keepOpen = { onPointerDownOutside: preventDefault, onFocusOutside: preventDefault }

/** While a coachmark shows, people go on working beside it: neither a press nor the focus closes it. */
function useSivoCoachmarkModalInput() {
  return keepOpen
}

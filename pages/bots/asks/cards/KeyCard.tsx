import { useLayoutEffect, useRef, type KeyboardEvent } from "react"
import { confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"
import { InteractionCard, type InteractionCardProps } from "../../../talk/asking/index.ts"

/** A quiet card whose buttons have keys as long as it has the focus. */
export function KeyCard({ onKeyDown, ...card }: Omit<InteractionCardProps, "kind" | "ref">) {
  const ref = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const pane = ref.current?.parentElement?.closest("section")
    // Whoever has come here by the keyboard was faster than the card.
    if (pane === document.activeElement) ref.current?.focus({ preventScroll: true })
  }, [])
  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={ref}
        {...card}
        kind="question"
        onKeyDown={(event: KeyboardEvent<HTMLElement>) => {
          // What has the focus itself gets its keys first.
          const isOnCard = event.target === event.currentTarget
          if (!isOnCard && (event.key === "Enter" || event.key === " ")) event.stopPropagation()
          onKeyDown?.(event)
        }}
      />
    </SivoKeybindingBoundary>
  )
}

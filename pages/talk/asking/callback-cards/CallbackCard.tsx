import { useRef, type KeyboardEvent } from "react"
import { confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { InteractionCard, type InteractionCardProps } from "../InteractionCard.tsx"
import { isInSight } from "../isInSight.ts"
import { sendLettersToComposer } from "../sendLettersToComposer.ts"
import { useCardFocus } from "../useCardFocus.ts"

const cardKeys = new Set(["Enter", "Escape"])

/** A question in its place in the message. Its keys are those of the cards above the composer. */
export function CallbackCard(props: Omit<InteractionCardProps, "ref">) {
  const input = useChatInput()
  const card = useRef<HTMLElement>(null)
  useCardFocus(card)

  const handleKeyDown = (event: KeyboardEvent<HTMLElement>): void => {
    const isOnCard = event.target === event.currentTarget
    if (isOnCard && cardKeys.has(event.key) && !isInSight(event.currentTarget)) {
      // Nobody answers what they don't see.
      event.stopPropagation()
      event.currentTarget.scrollIntoView({ block: "center" })
    } else if (!isOnCard && (event.key === "Enter" || event.key === " ")) {
      // A button that has the focus is pressed itself.
      event.stopPropagation()
    }
    sendLettersToComposer(event, input.current)
  }

  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={card}
        onKeyDown={handleKeyDown}
        // The button that was pressed goes, and the card's keys have to stay.
        onClick={() => card.current?.focus({ preventScroll: true })}
        className="-mx-hang mb-0 max-h-none"
        {...props}
      />
    </SivoKeybindingBoundary>
  )
}

import type { KeyboardEvent, ReactNode } from "react"
import { confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import {
  IconChevronDownSm,
  IconChevronUpSm,
  IconShieldCheck,
  SivoButton
} from "../../base/design-system/index.ts"
import { SivoKeybindingBoundary } from "../../base/keybindings/index.ts"
import { InteractionCard, type InteractionCardProps } from "./InteractionCard.tsx"

export interface ConfirmationCardProps extends Omit<InteractionCardProps, "kind" | "aside"> {
  /** In the title's line. */
  readonly note?: ReactNode
  /** For a card whose details fold away. */
  readonly fold?: CardFold | undefined
  /** In place of the shield. */
  readonly mark?: ReactNode
}

interface CardFold {
  readonly isOpen: boolean
  readonly label: string
  readonly onChange: (isOpen: boolean) => void
}

/** Asks whether the assistant may do something. Its keys allow or refuse it while the card has the focus. */
export function ConfirmationCard({
  note,
  fold,
  mark,
  onKeyDown,
  ...cardProps
}: ConfirmationCardProps) {
  const handleKeyDown = (event: KeyboardEvent<HTMLElement>): void => {
    const isPress = event.key === "Enter" || event.key === " "
    // A button that has the focus is pressed itself, whatever the card's keys are.
    if (isPress && event.target !== event.currentTarget) event.stopPropagation()
    onKeyDown?.(event)
  }
  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        {...cardProps}
        kind="permission"
        onKeyDown={handleKeyDown}
        aside={
          <span className="flex items-center gap-2 pt-0.5 text-ui-xs font-regular text-muted">
            {note}
            {fold && <FoldButton {...fold} />}
            {mark ?? <IconShieldCheck size={16} aria-hidden />}
          </span>
        }
      />
    </SivoKeybindingBoundary>
  )
}

const FoldButton = ({ isOpen, label, onChange }: CardFold) => (
  <SivoButton
    variant="ghost"
    size="2xs"
    mode="icon-only"
    icon={isOpen ? IconChevronUpSm : IconChevronDownSm}
    aria-label={label}
    aria-expanded={isOpen}
    onClick={() => onChange(!isOpen)}
    className="aria-expanded:bg-transparent"
  />
)

/*
 * Renders a button that opens a menu of radio items. It keeps no choice of its own: the owner
 * passes `value`, hears of another through `onChange`, and has to pass that back before the mark
 * moves.
 */
import type { ReactNode } from "react"
import {
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../base/design-system/index.ts"

export interface ComposerOption {
  /**
   * Also the React key of the item, so it has to be unique among the options.
   */
  readonly value: string
  readonly name: string
  readonly description: string | undefined
}

export interface ComposerChoiceProps {
  /** What is chosen here. */
  readonly label: string
  readonly icon: ReactNode
  readonly value: string
  /**
   * Given apart from `options`, so the button can name the choice even while the list is empty or
   * lacks it. It is in the button's aria-label too, which keeps the name available where a narrow
   * bar hides the text.
   */
  readonly valueName: string
  readonly options: readonly ComposerOption[]
  readonly isLoading?: boolean
  readonly onChange: (value: string) => void
  /**
   * Handed to the menu's content only if it is set, so no explicit undefined gets there.
   */
  readonly onCloseAutoFocus?: ((event: Event) => void) | undefined
}

/** One of several, in the bar of a composer. Where that is narrow, its sign stands for it. */
export const ComposerChoice = ({
  label,
  icon,
  value,
  valueName,
  options,
  isLoading = false,
  onChange,
  onCloseAutoFocus
}: ComposerChoiceProps) => (
  <SivoDropdownMenu>
    <SivoDropdownMenuTrigger asChild>
      <SivoButton
        variant="ghost"
        aria-label={`${label}: ${valueName}`}
        isLoading={isLoading}
        className="min-w-0 shrink"
      >
        {icon}
        <span className="truncate @max-sm/chat-input-row:hidden">{valueName}</span>
        <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
      </SivoButton>
    </SivoDropdownMenuTrigger>
    <SivoDropdownMenuContent align="start" {...(onCloseAutoFocus && { onCloseAutoFocus })}>
      <SivoDropdownMenuRadioGroup value={value} onValueChange={onChange}>
        {options.map((option) => (
          <SivoDropdownMenuRadioItem
            key={option.value}
            value={option.value}
            description={option.description}
          >
            {option.name}
          </SivoDropdownMenuRadioItem>
        ))}
      </SivoDropdownMenuRadioGroup>
    </SivoDropdownMenuContent>
  </SivoDropdownMenu>
)

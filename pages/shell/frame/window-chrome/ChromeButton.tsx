import {
  SivoButton,
  SivoButtonTooltip,
  type IconComponent
} from "../../../base/design-system/index.ts"
import "./windowChrome.css"

export interface ChromeButtonProps {
  readonly label: string
  /** The keys that do the same, for people to read. */
  readonly shortcut: string | null
  readonly icon: IconComponent
  readonly isDisabled?: boolean
  /** What had the focus keeps it under a press: the button is about that. */
  readonly keepsFocus?: boolean
  readonly onClick: () => void
}

/** One of the small square buttons around the page. Its tooltip tells its name and keys. */
export function ChromeButton({
  label,
  shortcut,
  keepsFocus = false,
  ...buttonProps
}: ChromeButtonProps) {
  return (
    <SivoButton
      {...buttonProps}
      variant="ghost"
      size="sm"
      mode="icon-only"
      aria-label={label}
      onMouseDown={keepsFocus ? keepFocus : undefined}
      className="size-(--desktop-sidebar-toggle-size)"
    >
      {shortcut !== null && (
        <SivoButtonTooltip>
          {label}
          <span data-slot="shortcut" dir="ltr" className="tracking-wider text-inverted-muted">
            {shortcut}
          </span>
        </SivoButtonTooltip>
      )}
    </SivoButton>
  )
}

function keepFocus(event: { readonly preventDefault: () => void }): void {
  event.preventDefault()
}

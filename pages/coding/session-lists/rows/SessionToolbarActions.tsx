/*
 * Draws a row of icon buttons from a list of actions, in the order given.
 */
import {
  SivoButton,
  SivoButtonTooltip,
  type IconComponent
} from "../../../base/design-system/index.ts"

export interface SessionToolbarAction {
  /**
   * Serves as the React key, so it must differ between the actions of one toolbar.
   */
  readonly id: string
  /**
   * Used twice: as the accessible name of the button, which has no text, and as its tooltip.
   */
  readonly label: string
  readonly icon: IconComponent
  readonly isDisabled?: boolean | undefined
  /**
   * Changes only how the icon is filled. The button can still be clicked.
   */
  readonly isActive?: boolean | undefined
  readonly onSelect: () => void
}

export interface SessionToolbarActionsProps {
  readonly actions: readonly SessionToolbarAction[]
}

export function SessionToolbarActions({ actions }: SessionToolbarActionsProps) {
  return actions.map(({ id, label, icon, isDisabled, isActive, onSelect }) => (
    <SivoButton
      key={id}
      size="sm"
      variant="ghost-muted"
      mode="icon-only"
      icon={icon}
      aria-label={label}
      disabled={isDisabled}
      onClick={onSelect}
      className={isActive ? "[--icon-fill:currentColor]" : undefined}
    >
      <SivoButtonTooltip side="bottom">{label}</SivoButtonTooltip>
    </SivoButton>
  ))
}

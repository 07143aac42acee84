/*
 * Draws a small button that shows only its icon and gives the label to screen readers.
 */
import {
  type IconComponent,
  SivoButton,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"

interface ToolButtonProps extends SivoButtonProps {
  readonly icon: IconComponent
  /** Said where the icon doesn't say enough. */
  readonly label: string
}

/**
 * The caller's props come last and win over those set here.
 */
export const ToolButton = ({ label, ...buttonProps }: ToolButtonProps) => (
  <SivoButton variant="ghost" size="sm" mode="icon-only" aria-label={label} {...buttonProps} />
)

/*
 * Draws an icon-only button with fixed looks. `label` serves twice, as the accessible name and as
 * the tooltip, and the fixed props follow the spread, so they win over it.
 */
import {
  SivoButton,
  SivoButtonTooltip,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"

export interface MessageActionProps extends Pick<
  SivoButtonProps,
  "icon" | "isDisabled" | "isLoading" | "onClick" | "aria-pressed" | "className" | "ref"
> {
  readonly label: string
}

/** One button of a message's bar. */
export function MessageAction({ label, ...buttonProps }: MessageActionProps) {
  return (
    <SivoButton {...buttonProps} variant="ghost-muted" mode="icon-only" aria-label={label}>
      <SivoButtonTooltip side="bottom">{label}</SivoButtonTooltip>
    </SivoButton>
  )
}

/*
 * An icon-only button that puts `text` on the clipboard and trades its copy icon for a check while
 * `isCopied` holds. `aria-label` is required, for the button has no words of its own to name it.
 */
import { copyTextToClipboard } from "../clipboard/copyTextToClipboard.ts"
import { useCopied } from "../clipboard/useCopied.ts"
import { IconCopy } from "../icons/actions.tsx"
import { IconCheck } from "../icons/marks.tsx"
import { SivoButton, type SivoButtonProps } from "./SivoButton.tsx"
import { SivoButtonTooltip, type SivoButtonTooltipProps } from "./SivoButtonTooltip.tsx"

interface SivoCopyButtonProps extends Pick<SivoButtonProps, "variant" | "size" | "className"> {
  readonly text: string
  readonly "aria-label": string
  /**
   * Without it no tooltip element is made, and `tooltipPosition` has no effect.
   */
  readonly tooltip?: string
  readonly tooltipPosition?: SivoButtonTooltipProps["side"]
}

/** Copies a text, and shows for a moment that it has. */
export function SivoCopyButton({
  text,
  variant = "ghost",
  tooltip,
  tooltipPosition,
  ...buttonProps
}: SivoCopyButtonProps) {
  // Takes what the copying resolves to, so the check follows the outcome and not the click.
  const [isCopied, setCopied] = useCopied()
  return (
    <SivoButton
      {...buttonProps}
      variant={variant}
      mode="icon-only"
      icon={isCopied ? IconCheck : IconCopy}
      onClick={async () => setCopied(await copyTextToClipboard(text))}
    >
      {tooltip !== undefined && (
        <SivoButtonTooltip side={tooltipPosition}>{tooltip}</SivoButtonTooltip>
      )}
    </SivoButton>
  )
}

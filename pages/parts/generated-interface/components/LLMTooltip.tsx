/*
 * Gives its children a tooltip with plain text. A span around them is the trigger, and it takes
 * the id and the classes; the box with the text gets neither. Long words break there instead of
 * widening the box.
 */
import {
  cn,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

interface LLMTooltipProps extends OwnProps {
  readonly text: string
}

export function LLMTooltip({ text, className, children, ...ownProps }: LLMTooltipProps) {
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span
          {...ownProps}
          // Reached by keyboard too: it says something that stands nowhere else.
          tabIndex={0}
          className={cn("w-fit cursor-help rounded-xs", className)}
        >
          {children}
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent className="max-w-80 wrap-anywhere">{text}</SivoTooltipContent>
    </SivoTooltip>
  )
}

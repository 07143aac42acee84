/*
 * Draws a small square of a colour with a name beside it. The square is hidden from screen
 * readers, so the text has to say which colour it is: without a name, that is the colour as
 * written, "#d9822b" for one.
 */
import { SivoFlex, SivoTypography } from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

interface LLMSwatchProps extends OwnProps {
  readonly color: string
  readonly name?: string | undefined
}

export function LLMSwatch({
  color,
  name = color,
  children: _children,
  ...ownProps
}: LLMSwatchProps) {
  return (
    <SivoFlex {...ownProps} alignItems="center" gap={2}>
      <span
        aria-hidden
        // Only a colour can stand here: no address does.
        style={{ backgroundColor: color }}
        className="size-5 shrink-0 rounded-control inset-ring inset-ring-control"
      />
      <SivoTypography size="sm" className="min-w-0 wrap-anywhere">
        {name}
      </SivoTypography>
    </SivoFlex>
  )
}

import type { ComponentProps } from "react"
import type { SivoTooltipContent } from "../tooltip/SivoTooltip.tsx"

export interface SivoButtonTooltipProps extends ComponentProps<typeof SivoTooltipContent> {
  /** Has no effect: the tooltips of buttons share the delay of their provider. */
  readonly delayDuration?: number | undefined
}

/**
 * Among the children of a `SivoButton`: its tooltip. Draws nothing itself, for the content belongs
 * outside the button; the button reads its props.
 */
export function SivoButtonTooltip(_props: SivoButtonTooltipProps): null {
  return null
}

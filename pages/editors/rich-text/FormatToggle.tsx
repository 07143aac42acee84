import type { ReactNode } from "react"
import { SivoToggle } from "../../base/design-system/index.ts"

export interface FormatToggleProps {
  readonly label: string
  /** The selection has the format. */
  readonly isOn: boolean
  readonly onPress: () => void
  readonly children: ReactNode
}

/** A button that formats the selection, which keeps the focus. */
export const FormatToggle = ({ label, isOn, onPress, children }: FormatToggleProps) => (
  <SivoToggle
    aria-label={label}
    title={label}
    pressed={isOn}
    onMouseDown={(event) => event.preventDefault()}
    onClick={onPress}
  >
    {children}
  </SivoToggle>
)

import type { ReactNode } from "react"
import { SivoRadio } from "./SivoRadio.tsx"
import { SivoRadioContainer, SivoRadioLabel } from "./SivoRadioContainer.tsx"

export interface SivoRadioGroupItemProps {
  readonly value: string
  readonly isDisabled?: boolean | undefined
  readonly className?: string | undefined
  /** The label. */
  readonly children?: ReactNode
}

/** A choice of a `SivoRadioGroup` that needs no more than a label. */
export function SivoRadioGroupItem({
  value,
  isDisabled,
  className,
  children
}: SivoRadioGroupItemProps) {
  return (
    <SivoRadioContainer className={className}>
      <SivoRadio value={value} isDisabled={isDisabled} />
      <SivoRadioLabel>{children}</SivoRadioLabel>
    </SivoRadioContainer>
  )
}

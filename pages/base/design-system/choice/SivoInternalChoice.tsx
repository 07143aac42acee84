import { useContext, useId, useMemo, type ComponentProps } from "react"
import { ControlTextsContext } from "../field/controlTexts.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoTypographySpan, type SivoTextProps } from "../text/SivoTypography.tsx"

/**
 * What a checkbox, a radio and a switch have in common when they stand with their texts: a press
 * anywhere reaches the control, the label names it and the description describes it.
 */
export function SivoInternalChoice(props: ComponentProps<"label">) {
  const labelId = useId()
  const field = useContext(ControlTextsContext)
  const isInvalid = field?.isInvalid ?? false
  const descriptionIds = `${descriptionIdOf(labelId)} ${field?.descriptionIds ?? ""}`
  const controlTexts = useMemo(
    () => ({ labelId, descriptionIds, isInvalid }),
    [labelId, descriptionIds, isInvalid]
  )
  return (
    <ControlTextsContext value={controlTexts}>
      <label {...props} />
    </ControlTextsContext>
  )
}

export function SivoInternalChoiceLabel(props: SivoTextProps) {
  const { labelId } = useChoiceTexts()
  return <SivoTypographySpan id={labelId} size="sm" weight="medium" {...props} />
}

export function SivoInternalChoiceDescription(props: SivoTextProps) {
  const { labelId } = useChoiceTexts()
  return <SivoTypographySpan id={descriptionIdOf(labelId)} size="sm" variant="subtle" {...props} />
}

function useChoiceTexts() {
  return useRequiredContext(ControlTextsContext, "A choice's text must be used within a choice")
}

function descriptionIdOf(labelId: string): string {
  return `${labelId}-description`
}

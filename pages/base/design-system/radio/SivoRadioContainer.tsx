import { createContext, useMemo, type MouseEvent } from "react"
import { choiceVariants } from "../choice/choiceVariants.ts"
import {
  SivoInternalChoice,
  SivoInternalChoiceDescription,
  SivoInternalChoiceLabel
} from "../choice/SivoInternalChoice.tsx"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

const RadioContainerContext = createContext<{
  readonly styles: ReturnType<typeof choiceVariants>
} | null>(null)

export interface SivoRadioContainerProps
  extends VariantProps<typeof choiceVariants>, SivoPartProps {
  /** Called once for each press, wherever it lands. */
  readonly onClick?: ((event: MouseEvent<HTMLLabelElement>) => void) | undefined
}

/** A radio with its texts. A press on any of them reaches the radio. */
export function SivoRadioContainer({
  position,
  onClick,
  className,
  children
}: SivoRadioContainerProps) {
  const styles = choiceVariants({ position })
  const context = useMemo(() => ({ styles }), [styles])

  // A press on a text comes twice: the browser sends a second one to the radio. In a form the
  // radio's own press never gets up here, therefore the listener catches it on its way down.
  const onRadioClick = (event: MouseEvent<HTMLLabelElement>) => {
    const radio = event.currentTarget.querySelector("[role=radio]")
    if (!radio || radio.contains(event.target as Element)) onClick?.(event)
  }
  return (
    <RadioContainerContext value={context}>
      <SivoInternalChoice onClickCapture={onRadioClick} className={styles.base({ className })}>
        {children}
      </SivoInternalChoice>
    </RadioContainerContext>
  )
}

export function SivoRadioLabel({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    RadioContainerContext,
    "RadioLabel must be used within a RadioContainer"
  )
  return (
    <SivoInternalChoiceLabel className={styles.label({ className })}>
      {children}
    </SivoInternalChoiceLabel>
  )
}

export function SivoRadioDescription({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    RadioContainerContext,
    "RadioDescription must be used within a RadioContainer"
  )
  return (
    <SivoInternalChoiceDescription className={styles.description({ className })}>
      {children}
    </SivoInternalChoiceDescription>
  )
}

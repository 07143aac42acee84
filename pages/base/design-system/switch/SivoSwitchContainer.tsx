/*
 * Lays out a switch together with its label and description. The container works out one set of
 * styles from `position` and hands it down through a context. Both text parts take their own slot
 * from that set, so they need a container above them.
 */
import { createContext, useMemo } from "react"
import { choiceVariants } from "../choice/choiceVariants.ts"
import {
  SivoInternalChoice,
  SivoInternalChoiceDescription,
  SivoInternalChoiceLabel
} from "../choice/SivoInternalChoice.tsx"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

/**
 * Null stands for having no container above, the case that the messages in the text parts speak
 * of.
 */
const SwitchContainerContext = createContext<{
  readonly styles: ReturnType<typeof choiceVariants>
} | null>(null)

export interface SivoSwitchContainerProps
  extends VariantProps<typeof choiceVariants>, SivoPartProps {}

/** A switch with its texts. A press on any of them reaches the switch. */
export function SivoSwitchContainer({ position, className, children }: SivoSwitchContainerProps) {
  const styles = choiceVariants({ position })
  // A fresh object on every render would make all readers of the context render again; this one is
  // replaced only when `styles` is.
  const context = useMemo(() => ({ styles }), [styles])
  return (
    <SwitchContainerContext value={context}>
      <SivoInternalChoice className={styles.base({ className })}>{children}</SivoInternalChoice>
    </SwitchContainerContext>
  )
}

/**
 * The caller's `className` goes through the label slot, so it is added to the shared styles and
 * does not replace them.
 */
export function SivoSwitchLabel({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    SwitchContainerContext,
    "SwitchLabel must be used within a SwitchContainer"
  )
  return (
    <SivoInternalChoiceLabel className={styles.label({ className })}>
      {children}
    </SivoInternalChoiceLabel>
  )
}

export function SivoSwitchDescription({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    SwitchContainerContext,
    "SwitchDescription must be used within a SwitchContainer"
  )
  return (
    <SivoInternalChoiceDescription className={styles.description({ className })}>
      {children}
    </SivoInternalChoiceDescription>
  )
}

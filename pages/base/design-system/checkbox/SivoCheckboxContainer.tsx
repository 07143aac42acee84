/*
 * Lays out a checkbox together with an icon, a label and a description. The container puts one set
 * of styles into a context, and the parts take their classes from there, so they have to be
 * rendered somewhere inside it.
 */
import { createContext } from "react"
import { choiceVariants } from "../choice/choiceVariants.ts"
import {
  SivoInternalChoice,
  SivoInternalChoiceDescription,
  SivoInternalChoiceLabel
} from "../choice/SivoInternalChoice.tsx"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

/**
 * Null stands for a part outside a container, which `useRequiredContext` tells apart by it.
 */
const CheckboxContainerContext = createContext<{
  readonly styles: ReturnType<typeof choiceVariants>
} | null>(null)
/**
 * Made once for all containers, as the styles depend on no props. The object stays the same
 * between renders, so the context does not make the parts render again.
 */
const context = { styles: choiceVariants() }

/** A checkbox with its texts. A press on any of them reaches the checkbox. */
export function SivoCheckboxContainer({ className, children }: SivoPartProps) {
  return (
    <CheckboxContainerContext value={context}>
      <SivoInternalChoice className={context.styles.base({ className })}>
        {children}
      </SivoInternalChoice>
    </CheckboxContainerContext>
  )
}

/**
 * The caller's `className` goes through the style function, as in the other parts, and does not
 * replace the part's own classes.
 */
export function SivoCheckboxIcon({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    CheckboxContainerContext,
    "SivoCheckboxIcon must be used within a CheckboxContainer"
  )
  return (
    <div className={styles.icon({ className })} {...getDesignSystemInspectorAttrs("CheckboxIcon")}>
      {children}
    </div>
  )
}

export function SivoCheckboxLabel({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    CheckboxContainerContext,
    "SivoCheckboxLabel must be used within a CheckboxContainer"
  )
  return (
    <SivoInternalChoiceLabel className={styles.label({ className })}>
      {children}
    </SivoInternalChoiceLabel>
  )
}

export function SivoCheckboxDescription({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    CheckboxContainerContext,
    "SivoCheckboxDescription must be used within a CheckboxContainer"
  )
  return (
    <SivoInternalChoiceDescription className={styles.description({ className })}>
      {children}
    </SivoInternalChoiceDescription>
  )
}

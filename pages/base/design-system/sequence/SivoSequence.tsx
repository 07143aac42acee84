/*
 * Draws a wrapping row of steps with arrows between them. `SivoSequence` hands its slot styles
 * down through a context and `SivoSequenceArrow` takes its class from there, so an arrow needs a
 * sequence above it.
 */
import { createContext, type ComponentProps } from "react"
import { IconArrowRight } from "../icons/arrows.ts"
import type { IconComponent } from "../icons/IconComponent.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import { tv } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

const sequenceVariants = tv({
  base: "flex flex-wrap items-center gap-2",
  slots: { arrow: "size-4 shrink-0 text-subtle" }
})

const SequenceContext = createContext<{
  readonly styles: ReturnType<typeof sequenceVariants>
} | null>(null)

/**
 * The variants take no options here, so one result made at load serves every sequence. Its
 * identity never changes, so redrawing a sequence does not by itself redraw arrows through the
 * context.
 */
const context = { styles: sequenceVariants() }

/** Steps that lead to each other, with a `SivoSequenceArrow` between them. */
export function SivoSequence({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <SequenceContext value={context}>
      <div {...elementProps} className={context.styles.base({ className })} />
    </SequenceContext>
  )
}

export interface SivoSequenceArrowProps {
  readonly icon?: IconComponent | undefined
  readonly className?: string | undefined
}

export function SivoSequenceArrow({
  icon: Icon = IconArrowRight,
  className
}: SivoSequenceArrowProps) {
  const { styles } = useRequiredContext(
    SequenceContext,
    "SequenceArrow must be used within an Sequence"
  )
  return (
    <Icon
      aria-hidden
      className={styles.arrow({ className })}
      {...getDesignSystemInspectorAttrs("SequenceArrow")}
    />
  )
}

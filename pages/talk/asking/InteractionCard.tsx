import { useId, type ComponentProps, type ReactNode } from "react"
import { cn, tv, type VariantProps } from "../../base/design-system/index.ts"

const cardVariants = tv({
  base: [
    // In a low window it scrolls, and the composer stays.
    "mb-2 max-h-[max(120px,100dvh-164px)] overflow-x-clip overflow-y-auto",
    "animate-settle rounded-card-md bg-card text-ui-sm shadow-card ring-1 ring-control",
    "outline-none [--settle-from:4px] focus:ring-focus"
  ],
  slots: {
    head: "flex items-start gap-2.5 px-hang py-2.25 text-ui-md font-strong",
    body: "grid gap-2.5 px-hang pb-3.5"
  },
  variants: {
    kind: {
      permission: { head: "border-b border-default bg-basic-yellow-subtle", body: "pt-3" },
      question: { head: "pt-3 pb-2" }
    }
  }
})

export interface InteractionCardProps
  extends Omit<ComponentProps<"section">, "title">, Required<VariantProps<typeof cardVariants>> {
  /** What the assistant wants to know. */
  readonly title: ReactNode
  /** At the end of the title's line. */
  readonly aside?: ReactNode
}

/** A question of the assistant, above the composer. The answer waits for it. */
export function InteractionCard({
  kind,
  title,
  aside,
  className,
  children,
  ...sectionProps
}: InteractionCardProps) {
  const titleId = useId()
  const styles = cardVariants({ kind })
  return (
    <section
      tabIndex={-1}
      {...sectionProps}
      aria-labelledby={titleId}
      className={cn(styles.base(), className)}
    >
      <header className={styles.head()}>
        <h2 id={titleId} className="min-w-0 flex-1 wrap-anywhere">
          {title}
        </h2>
        {aside}
      </header>
      <div className={styles.body()}>{children}</div>
    </section>
  )
}

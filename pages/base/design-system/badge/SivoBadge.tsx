/*
 * Draws a small coloured label and the icon, spinner or dot that may stand in it. The badge works
 * out its own classes from its colour, while the parts read theirs from the context that it sets
 * around its children. A part therefore has to be rendered somewhere below a badge, and throws
 * elsewhere.
 */
import { createContext, type ComponentProps } from "react"
import type { IconComponent } from "../icons/IconComponent.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { withShrinkingText } from "../text/withShrinkingText.tsx"
import { badgeVariants } from "./badgeVariants.ts"

export interface SivoBadgeProps
  extends VariantProps<typeof badgeVariants>, Omit<ComponentProps<"span">, "color"> {}

/**
 * Null stands for "no badge around", which is how a misplaced part is noticed.
 */
const BadgeContext = createContext<{ styles: ReturnType<typeof badgeVariants> } | null>(null)

/** The parts take nothing from the colour, so one record serves every badge. */
const context = { styles: badgeVariants() }

export function SivoBadge({ color, className, children, ...elementProps }: SivoBadgeProps) {
  // Without a colour the variants fall back to neutral. The caller's className goes through the
  // base slot, together with the badge's own classes.
  return (
    <BadgeContext value={context}>
      <span {...elementProps} className={badgeVariants({ color }).base({ className })}>
        {withShrinkingText(children)}
      </span>
    </BadgeContext>
  )
}

export interface SivoBadgeIconProps {
  readonly icon: IconComponent
  readonly className?: string | undefined
}

export function SivoBadgeIcon({ icon: Icon, className }: SivoBadgeIconProps) {
  const { styles } = useRequiredContext(BadgeContext, "BadgeIcon must be used within a Badge")
  return (
    <Icon className={styles.icon({ className })} {...getDesignSystemInspectorAttrs("BadgeIcon")} />
  )
}

export function SivoBadgeSpinner() {
  const { styles } = useRequiredContext(BadgeContext, "BadgeSpinner must be used within a Badge")
  // Takes the classes of the icon slot, so that it occupies the place an icon would.
  return <SivoLoader size="xs" variant="currentColor" aria-hidden className={styles.icon()} />
}

export function SivoBadgeDot({ className }: { readonly className?: string | undefined }) {
  const { styles } = useRequiredContext(BadgeContext, "BadgeDot must be used within a Badge")
  // The fill is the badge's text colour: a red badge gets a red dot without the dot knowing the
  // colour.
  return (
    <svg
      viewBox="0 0 100 100"
      className={styles.dot({ className })}
      {...getDesignSystemInspectorAttrs("BadgeDot")}
    >
      <circle cx="50" cy="50" r="45" fill="currentColor" />
    </svg>
  )
}

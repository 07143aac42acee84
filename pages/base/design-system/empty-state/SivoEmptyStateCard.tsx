import { Slot } from "radix-ui"
import { useMemo, type ReactElement, type ReactNode } from "react"
import { ButtonContext } from "../button/ButtonContext.ts"
import { buttonVariants } from "../button/buttonVariants.ts"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import { SivoCard } from "../card/SivoCard.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { cn } from "../kit/cn.ts"
import { SivoTypographyH3, SivoTypographyP } from "../text/SivoTypography.tsx"

export interface SivoEmptyStateCardProps {
  readonly icon?: IconComponent | undefined
  readonly title: ReactNode
  readonly description?: ReactNode
  readonly className?: string | undefined
  /** The way on: a `SivoEmptyStateCardAction`. */
  readonly children?: ReactNode
}

/** Stands where a list or a view has nothing to show yet, and says how that changes. */
export function SivoEmptyStateCard({
  icon: Icon,
  title,
  description,
  className,
  children
}: SivoEmptyStateCardProps) {
  return (
    <SivoCard
      className={cn(
        "flex flex-col items-center bg-card px-[min(--spacing(15),12%)] py-7 text-center",
        className
      )}
    >
      {Icon && <Icon aria-hidden size={40} className="icon-accent mb-3" />}
      <SivoTypographyH3 className="max-w-full text-balance">{title}</SivoTypographyH3>
      {description && (
        <SivoTypographyP variant="muted" size="default" className="mt-1.5 max-w-full text-balance">
          {description}
        </SivoTypographyP>
      )}
      {children && <div className="mt-3.5 flex flex-wrap justify-center gap-2">{children}</div>}
    </SivoCard>
  )
}

export function SivoEmptyStateCardAction({
  variant = "ghost-informative",
  ...buttonProps
}: SivoButtonProps) {
  return <SivoButton {...buttonProps} size="sm" variant={variant} />
}

export interface EmptyStateActionAsChildProps {
  readonly variant?: SivoButtonProps["variant"]
  /** A single element, such as a link of the router. */
  readonly children: ReactElement
}

/** Gives its child the look of the action, and its icons their place. */
export function EmptyStateActionAsChild({ variant, children }: EmptyStateActionAsChildProps) {
  const styles = buttonVariants({ variant })
  const context = useMemo(() => ({ styles }), [styles])
  return (
    <ButtonContext value={context}>
      <Slot.Root className={styles.base()}>{children}</Slot.Root>
    </ButtonContext>
  )
}

/*
 * Draws small rounded badges from one set of class variants, either as a plain span or as a
 * button. Both bases hand variant and className to the same tv call, so they look alike, and a
 * badge without a variant gets the filled look. The dashed add button and the pulsing placeholder
 * build on the button and take its height and disabled styling from there.
 */
import type { ComponentProps } from "react"
import { IconPlus, tv, type VariantProps } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

// The look of repositories on the project's page.

const repositoryBadgeVariants = tv({
  base: "flex h-7 max-w-full min-w-0 items-center gap-1.5 rounded-control px-2 text-ui-sm [button&]:hover:bg-state-hover [button&]:off:opacity-45",
  variants: {
    variant: {
      blue: "bg-muted",
      dashed: "border border-dashed border-darker text-muted"
    }
  },
  defaultVariants: { variant: "blue" }
})

type Look = VariantProps<typeof repositoryBadgeVariants>

export const BadgeContainer = ({
  variant,
  className,
  ...spanProps
}: ComponentProps<"span"> & Look) => (
  <span {...spanProps} className={repositoryBadgeVariants({ variant, className })} />
)

/**
 * A bare HTML button submits the form around it, so type falls back to "button".
 */
export const BadgeButton = ({
  variant,
  className,
  type = "button",
  ...buttonProps
}: ComponentProps<"button"> & Look) => (
  <button
    {...buttonProps}
    type={type}
    className={repositoryBadgeVariants({ variant, className })}
  />
)

export function AddRepositoryBadge({ onClick, disabled }: ComponentProps<"button">) {
  const t = useTranslations("Code.project_dialogs.form")
  return (
    <BadgeButton variant="dashed" disabled={disabled} onClick={onClick}>
      <IconPlus aria-hidden size={14} className="shrink-0" />
      {t("add_repositories")}
    </BadgeButton>
  )
}

/**
 * Disabled and hidden from assistive technology: it holds the place of a badge, but can be neither
 * pressed nor announced.
 */
export const RepositoryBadgePlaceholder = () => (
  <BadgeButton variant="blue" disabled aria-hidden className="w-40 animate-pulse opacity-60" />
)

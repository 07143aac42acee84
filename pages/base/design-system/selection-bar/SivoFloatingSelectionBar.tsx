/*
 * Shows how many items are selected, a button for each action and one that clears the selection.
 * The bar holds no state: the caller passes the count and must lower it to 0 after `onClear` for
 * the bar to go.
 */
import type { ComponentProps, ReactNode } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import { SivoButtonTooltip } from "../button/SivoButtonTooltip.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconXmark } from "../icons/IconXmark.ts"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/**
 * What a button needs is taken from the button's own props and handed on to it. `id` serves only
 * as the React key, so it must be unique among the actions.
 */
export interface SivoFloatingSelectionBarAction extends Pick<
  SivoButtonProps,
  "variant" | "onClick" | "isDisabled" | "isLoading"
> {
  readonly id: string
  readonly label: string
  readonly leadIcon?: IconComponent | undefined
  readonly tooltip?: ReactNode
}

export interface SivoFloatingSelectionBarProps extends ComponentProps<"section"> {
  readonly selectedCount: number
  readonly actions: readonly SivoFloatingSelectionBarAction[]
  readonly onClear: () => void
}

/** Floats over the end of a list while items of it are selected, with what can be done to them. */
export function SivoFloatingSelectionBar({
  selectedCount,
  actions,
  onClear,
  className,
  ...elementProps
}: SivoFloatingSelectionBarProps) {
  const t = useUiTranslations("Ui.components.selectionBar")
  // Stands after the translation hook, since React needs the same hooks in each render, also while
  // nothing is selected.
  if (selectedCount === 0) return null
  // A caller may replace the label through `elementProps`, while its class is added to the bar's
  // own. With no actions, the count and the clear button remain.
  return (
    <section
      aria-label={t("label")}
      {...elementProps}
      className={cn(
        "sticky bottom-4 z-sticky mx-auto flex w-fit max-w-full animate-settle flex-wrap items-center gap-1",
        "rounded-dialog bg-inverted p-1.5 text-ui-sm text-inverted-default shadow-menu [--settle-from:8px]",
        className
      )}
    >
      <span dir="auto" role="status" className="px-2">
        {t("count", { count: selectedCount })}
      </span>
      {actions.map(({ id, label, leadIcon, tooltip, variant = "soft", ...buttonProps }) => (
        <SivoButton key={id} {...buttonProps} inverted variant={variant} icon={leadIcon}>
          {label}
          {tooltip && <SivoButtonTooltip>{tooltip}</SivoButtonTooltip>}
        </SivoButton>
      ))}
      <SivoButton
        inverted
        variant="ghost"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("clear")}
        onClick={onClear}
      />
    </section>
  )
}

/*
 * Draws one toast: a mark for its variant, the title with an optional description, the caller's
 * actions and a close button. It keeps no state and cannot take itself away. Whether it may be
 * closed, and how, comes in through `isDismissible` and `close`, which `toast` fills in when it
 * hands the drawing to the platform.
 */
import type { ReactNode } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconTriangleWarning } from "../icons/IconTriangleWarning.ts"
import { IconXmark } from "../icons/IconXmark.ts"
import { IconCheck, IconCircleInfo } from "../icons/marks.tsx"
import { cn } from "../kit/cn.ts"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { SivoTypographyDiv } from "../text/SivoTypography.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

export type SivoToastVariant = "default" | "success" | "error" | "warning" | "info" | "loading"

/** What a caller may say about a toast. */
export interface SivoToastContent {
  readonly title: ReactNode
  readonly description?: ReactNode
  /**
   * Spread over the defaults of the button, so an action may set its own variant, size or class.
   * Pressing one does not call `close`: an action that should take the toast along has to dismiss
   * it in its own `onClick`.
   */
  readonly actions?: readonly SivoButtonProps[] | undefined
  readonly variant?: SivoToastVariant | undefined
}

/**
 * What `toast` works out from its options. A toast with actions is dismissible unless the options
 * say otherwise; one without is dismissible only if they ask for it.
 */
export interface SivoToastProps extends SivoToastContent {
  readonly isDismissible: boolean
  readonly close: () => void
}

/**
 * "default" and "loading" have no entry. For them the lookup falls back to an empty array, `Icon`
 * is undefined and no icon is drawn; "loading" shows a loader in its place.
 */
const icons: Readonly<Partial<Record<SivoToastVariant, readonly [IconComponent, string]>>> = {
  success: [IconCheck, "text-success"],
  error: [IconTriangleWarning, "text-danger"],
  warning: [IconTriangleWarning, "text-warning"],
  info: [IconCircleInfo, "text-muted"]
}

export function SivoToast({
  title,
  description,
  actions,
  variant = "default",
  isDismissible,
  close
}: SivoToastProps) {
  const t = useUiTranslations("Ui.components.toast")
  const [Icon, iconColor] = icons[variant] ?? []
  return (
    <div className="flex items-start gap-2.5 rounded-card-md bg-overlay py-2 ps-3 pe-2 text-ui-sm text-default">
      {Icon && <Icon size={16} className={cn("mt-1.5", iconColor)} aria-hidden />}
      {variant === "loading" && <SivoLoader size="sm" className="mt-1.5" aria-hidden />}
      <div className="min-w-0 flex-1 py-1.25">
        <div className={description ? "font-medium" : undefined}>{title}</div>
        {description && (
          <SivoTypographyDiv size="sm" variant="muted">
            {description}
          </SivoTypographyDiv>
        )}
      </div>
      {actions?.map((action, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- a toast's actions never change places
        <SivoButton key={index} variant="ghost" size="xs" className="mt-0.5" {...action} />
      ))}
      {isDismissible && (
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={IconXmark}
          className="mt-0.5"
          aria-label={t("close")}
          onClick={close}
        />
      )}
    </div>
  )
}

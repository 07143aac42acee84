/*
 * Draws three icon buttons that zoom out, zoom in and fit, and leaves the zooming itself to the
 * callbacks of its parent. The bar is transparent until the group around it is hovered or has
 * focus, but it stays in the tree, so the keyboard can reach it.
 */
import type { ReactNode } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconMagnifierMinus, IconMagnifierPlus } from "../icons/actions.tsx"
import { IconExpand } from "../icons/arrows.ts"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/**
 * Zooming out uses the inverse, so one step in and one step out cancel each other, as long as no
 * scale limit cuts in.
 */
const BUTTON_ZOOM = 1.5

export interface SivoZoomButtonsProps {
  /**
   * The factor multiplies the present scale: 1.5 enlarges, about 0.67 shrinks.
   */
  readonly onZoom: (factor: number) => void
  readonly onFit: () => void
  readonly className?: string
  /** Stands before the buttons. */
  readonly children?: ReactNode
}

/** Over a corner of what is zoomed, while the pointer or the focus is in the `group/preview` around it. */
export function SivoZoomButtons({ onZoom, onFit, className, children }: SivoZoomButtonsProps) {
  const t = useUiTranslations("Ui.components.svgPreview")
  // The labels also serve as React keys, so the three must differ.
  const buttons = [
    { icon: IconMagnifierMinus, label: t("zoomOut"), onClick: () => onZoom(1 / BUTTON_ZOOM) },
    { icon: IconMagnifierPlus, label: t("zoomIn"), onClick: () => onZoom(BUTTON_ZOOM) },
    { icon: IconExpand, label: t("fit"), onClick: onFit }
  ]
  return (
    <div
      className={cn(
        "absolute end-2 bottom-2 flex items-center gap-0.5 rounded-control bg-card opacity-0 ring-1 ring-darker transition-opacity group-focus-within/preview:opacity-100 group-hover/preview:opacity-100",
        className
      )}
    >
      {children}
      {buttons.map(({ label, ...buttonProps }) => (
        <SivoButton
          key={label}
          {...buttonProps}
          variant="ghost"
          size="xs"
          mode="icon-only"
          aria-label={label}
        />
      ))}
    </div>
  )
}

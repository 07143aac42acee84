/*
 * Renders a switch between preview and code, with a close button beside it, for types that have a
 * preview. Other types get the button alone, or nothing without onClose. No state is kept here:
 * the mode comes in as viewMode, and a choice only goes out through onViewModeChange.
 */
import type { ComponentProps } from "react"
import {
  cn,
  IconXmark,
  SivoButton,
  SivoButtonTooltip,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { hasCanvaPreview } from "../canvas-preview/index.ts"

/**
 * Whatever the group reports other than "preview" is passed on as "code".
 */
export type CanvaCodeViewMode = "code" | "preview"

export interface CanvaControlsBarProps extends Omit<ComponentProps<"div">, "children"> {
  readonly type: string
  readonly viewMode?: CanvaCodeViewMode
  /**
   * Without it the switch still shows, but disabled.
   */
  readonly onViewModeChange?: ((viewMode: CanvaCodeViewMode) => void) | undefined
  readonly onClose?: (() => void) | undefined
  readonly isDisabled?: boolean
}

/** Chooses between a document's text and what it looks like, if that is something else, and closes it. */
export function CanvaControlsBar({
  type,
  viewMode = "code",
  onViewModeChange,
  onClose,
  isDisabled = false,
  className,
  ...elementProps
}: CanvaControlsBarProps) {
  const t = useTranslations("Chat.canvas.frame")
  const close = onClose && (
    <SivoButton
      mode="icon-only"
      variant="ghost"
      size="sm"
      icon={IconXmark}
      isDisabled={isDisabled}
      aria-label={t("close")}
      onClick={onClose}
    >
      <SivoButtonTooltip>{t("close")}</SivoButtonTooltip>
    </SivoButton>
  )
  // Without the wrapping div, className and the other element props have no effect.
  if (!hasCanvaPreview(type)) return close
  return (
    <div {...elementProps} className={cn("flex shrink-0 items-center gap-2", className)}>
      <SivoToggleGroup
        aria-label={t("view")}
        value={viewMode}
        onValueChange={(value) => onViewModeChange?.(value === "preview" ? "preview" : "code")}
        isDisabled={isDisabled || !onViewModeChange}
      >
        <SivoToggleGroupItem value="preview">{t("preview")}</SivoToggleGroupItem>
        <SivoToggleGroupItem value="code">{t("code")}</SivoToggleGroupItem>
      </SivoToggleGroup>
      {close}
    </div>
  )
}

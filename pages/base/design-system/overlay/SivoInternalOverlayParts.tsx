import { Dialog } from "radix-ui"
import type { ComponentProps } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconXmark } from "../icons/IconXmark.ts"
import { cn } from "../kit/cn.ts"
import { SivoFlex, type SivoFlexProps } from "../layout/SivoFlex.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/** The tracing paper behind everything modal. It comes softly and goes quickly. */
export const scrimClasses = [
  "fixed inset-0 z-dialog bg-scrim",
  "motion-safe:data-[state=open]:animate-fade-in motion-safe:data-[state=closed]:animate-fade-out"
]

/**
 * For what stays in sight while the rest of an overlay scrolls. What passes by is covered up to the
 * overlay's edge. In a very low window all of it scrolls, or nothing else would be seen.
 */
const stickyClasses = [
  "relative z-1 [@media(min-height:400px)]:sticky",
  "before:absolute before:-inset-x-5 before:-inset-y-4.5 before:-z-1 before:bg-overlay"
]
export const stickyHeaderClasses = [stickyClasses, "top-0 before:-bottom-1"]
export const stickyFooterClasses = [stickyClasses, "bottom-0 before:-top-2"]

export function SivoInternalOverlayScrim({
  className,
  ...overlayProps
}: ComponentProps<typeof Dialog.Overlay>) {
  return (
    <Dialog.Overlay
      data-sivo-fullscreen-overlay
      {...overlayProps}
      className={cn(scrimClasses, className)}
    />
  )
}

export function SivoInternalOverlayTitle({
  className,
  ...titleProps
}: ComponentProps<typeof Dialog.Title>) {
  return (
    <Dialog.Title
      {...titleProps}
      className={cn("text-lg leading-tight font-semibold tracking-tight", className)}
    />
  )
}

export function SivoInternalOverlayDescription({
  className,
  ...descriptionProps
}: ComponentProps<typeof Dialog.Description>) {
  return (
    <Dialog.Description {...descriptionProps} className={cn("text-sm text-muted", className)} />
  )
}

/** The header of sheets and alert dialogs. */
export function SivoInternalOverlayHeader({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      direction="column"
      gap={2}
      data-slot="header"
      {...flexProps}
      className={cn("text-center sm:text-start", className)}
    />
  )
}

/** The actions of sheets and alert dialogs: the first is the lowest, or from `sm` on the leftmost. */
export function SivoInternalOverlayFooter({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      direction={{ xs: "column-reverse", sm: "row" }}
      justifyContent={{ sm: "end" }}
      gap={2}
      {...flexProps}
      className={cn(stickyFooterClasses, "sm:flex-wrap", className)}
    />
  )
}

/** For what holds a header and the close button: keeps the header's texts clear of the button. */
export const headerBesideCloseButtonClasses = [
  "[:where(&>[data-slot=header])]:px-8",
  "sm:[:where(&>[data-slot=header])]:ps-0"
]

/** Stands last, so that the focus begins in the content. */
export function SivoInternalOverlayCloseButton() {
  const t = useUiTranslations("Ui.components.overlay")
  return (
    <Dialog.Close asChild>
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("close")}
        className="absolute end-3.5 top-4"
      />
    </Dialog.Close>
  )
}

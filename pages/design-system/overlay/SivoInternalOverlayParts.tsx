import { Dialog } from "radix-ui"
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
export function SivoInternalOverlayFooter(props: SivoFlexProps) {
  return (
    <SivoFlex
      direction={{ xs: "column-reverse", sm: "row" }}
      justifyContent={{ sm: "end" }}
      gap={2}
      {...props}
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

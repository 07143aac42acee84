/*
 * Builds a modal panel along one side of the window from the Radix dialog. `useSheetWidth` holds
 * the width and the handlers of the edge; the content writes that width into `--sheet-width`,
 * which `sheetVariants` reads. Title, scrim and close button work through the dialog's context, so
 * they belong inside `SivoSheet`.
 */
import { Dialog, Direction } from "radix-ui"
import { useRef, type ComponentProps, type CSSProperties } from "react"
import { cn } from "../kit/cn.ts"
import { SivoInternalModalContent } from "../overlay/SivoInternalModalContent.tsx"
import {
  headerBesideCloseButtonClasses,
  SivoInternalOverlayCloseButton,
  SivoInternalOverlayScrim
} from "../overlay/SivoInternalOverlayParts.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { sheetVariants } from "./sheetVariants.ts"
import { useSheetWidth, type SheetResizeOptions, type SheetSide } from "./useSheetWidth.ts"

export {
  SivoInternalOverlayDescription as SivoSheetDescription,
  SivoInternalOverlayFooter as SivoSheetFooter,
  SivoInternalOverlayHeader as SivoSheetHeader,
  SivoInternalOverlayScrim as SivoSheetOverlay
} from "../overlay/SivoInternalOverlayParts.tsx"

/** A dialog along one side of the window. */
export const SivoSheet = Dialog.Root
export const SivoSheetClose = Dialog.Close

export interface SivoSheetContentProps extends ComponentProps<typeof Dialog.Content> {
  /** Where text ends, unless said otherwise. */
  readonly side?: SheetSide | undefined
  readonly resizable?: boolean | SheetResizeOptions | undefined
}

export function SivoSheetContent({
  side: givenSide,
  resizable = false,
  className,
  style,
  children,
  ...contentProps
}: SivoSheetContentProps) {
  const t = useUiTranslations("Ui.components.sheet")
  // In right-to-left text the end is on the left, so a sheet without `side` opens there.
  const textEnd = Direction.useDirection() === "rtl" ? "left" : "right"
  const side = givenSide ?? textEnd
  // Measured when a drag starts, since the stylesheet may draw the sheet narrower than the state
  // says. In a window of 400 pixels a width of 476 is capped at 400 - 48 = 352, and the drag then
  // goes on from 352.
  const panel = useRef<HTMLDivElement>(null)
  const { width, handleProps } = useSheetWidth(panel, side, resizable)
  const styles = sheetVariants({ side })
  // `--sheet-width` comes after the caller's `style`, so a caller cannot replace it.
  return (
    <Dialog.Portal>
      <SivoInternalOverlayScrim />
      <SivoInternalModalContent
        {...contentProps}
        style={{ ...style, "--sheet-width": `${width}px` } as CSSProperties}
        className={styles.base({ className })}
      >
        <div ref={panel} className={styles.body({ className: headerBesideCloseButtonClasses })}>
          {children}
        </div>
        {resizable && (
          <div
            role="separator"
            tabIndex={0}
            aria-orientation="vertical"
            aria-label={t("resize")}
            {...handleProps}
            className={styles.handle()}
          />
        )}
        <SivoInternalOverlayCloseButton />
      </SivoInternalModalContent>
    </Dialog.Portal>
  )
}

export function SivoSheetTitle({ className, ...titleProps }: ComponentProps<typeof Dialog.Title>) {
  return (
    <Dialog.Title {...titleProps} className={cn("text-lg font-semibold text-default", className)} />
  )
}

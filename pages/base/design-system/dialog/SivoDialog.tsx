/*
 * Puts the app's look on the Radix dialog: a scrim and a modal box, drawn in a portal, with a body
 * and, if wanted, a close button. Root and Close are passed on as they are, so Radix holds the
 * open state and links the parts, which have to stand inside the root. Header and footer are plain
 * flex boxes to be placed among the children.
 */
import { Dialog } from "radix-ui"
import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import type { VariantProps } from "../kit/tv.ts"
import { SivoFlex, type SivoFlexProps } from "../layout/SivoFlex.tsx"
import { SivoInternalModalContent } from "../overlay/SivoInternalModalContent.tsx"
import {
  headerBesideCloseButtonClasses,
  scrimClasses,
  SivoInternalOverlayCloseButton,
  stickyFooterClasses,
  stickyHeaderClasses
} from "../overlay/SivoInternalOverlayParts.tsx"
import { dialogVariants } from "./dialogVariants.ts"

export {
  SivoInternalOverlayDescription as SivoDialogDescription,
  SivoInternalOverlayTitle as SivoDialogTitle
} from "../overlay/SivoInternalOverlayParts.tsx"

export const SivoDialog = Dialog.Root

/** Closes the dialog. With `asChild` its only child does. */
export const SivoDialogClose = Dialog.Close

export interface SivoDialogContentProps
  extends VariantProps<typeof dialogVariants>, ComponentProps<typeof Dialog.Content> {
  /**
   * Left out, it follows the size: every size but "palette" has the button.
   */
  readonly hasCloseButton?: boolean | undefined
}

export function SivoDialogContent({
  size,
  hasCloseButton = size !== "palette",
  className,
  children,
  ...contentProps
}: SivoDialogContentProps) {
  // The box and the body are styled apart: the caller's classes go to the box, and the body gets
  // the header classes only when there is a close button to stand beside.
  const styles = dialogVariants({ size })
  return (
    <Dialog.Portal>
      <Dialog.Overlay className={cn(scrimClasses)} />
      <SivoInternalModalContent {...contentProps} className={styles.base({ className })}>
        <div
          className={styles.body({ className: hasCloseButton && headerBesideCloseButtonClasses })}
        >
          {children}
        </div>
        {hasCloseButton && <SivoInternalOverlayCloseButton />}
      </SivoInternalModalContent>
    </Dialog.Portal>
  )
}

/**
 * Direction and slot name stand before the spread, so a caller can replace them; the classes come
 * after it and are merged with the caller's.
 */
export function SivoDialogHeader({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      direction="column"
      data-slot="header"
      {...flexProps}
      className={cn(stickyHeaderClasses, "space-y-1.5 text-center sm:text-start", className)}
    />
  )
}

/**
 * On narrow screens the buttons are stacked in reverse, so the last one, at the end of the row on
 * wider screens, comes out on top.
 */
export function SivoDialogFooter({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      direction={{ xs: "column-reverse", sm: "row" }}
      justifyContent={{ sm: "end" }}
      {...flexProps}
      className={cn(stickyFooterClasses, "gap-2 sm:flex-wrap", className)}
    />
  )
}

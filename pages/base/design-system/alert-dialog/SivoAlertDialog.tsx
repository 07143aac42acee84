/*
 * Dresses the parts of the Radix alert dialog in the styles of the design system. The root hands
 * its open state to the other parts through context, so they have to be rendered inside it. The
 * content brings its own portal and scrim, and both buttons lend their looks to Radix parts that
 * close the dialog.
 */
import { AlertDialog } from "radix-ui"
import type { ComponentProps } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import { dialogVariants } from "../dialog/dialogVariants.ts"
import { cn } from "../kit/cn.ts"
import { SivoInternalModalContent } from "../overlay/SivoInternalModalContent.tsx"
import { scrimClasses, stickyHeaderClasses } from "../overlay/SivoInternalOverlayParts.tsx"

export {
  SivoInternalOverlayFooter as SivoAlertDialogFooter,
  SivoInternalOverlayHeader as SivoAlertDialogHeader
} from "../overlay/SivoInternalOverlayParts.tsx"

/** A question that wants an answer: only its buttons and Escape close it. */
export const SivoAlertDialog = AlertDialog.Root

/**
 * Resolved once for the module, as no prop here chooses a variant.
 */
const styles = dialogVariants()

export function SivoAlertDialogContent({
  className,
  children,
  ...contentProps
}: ComponentProps<typeof AlertDialog.Content>) {
  // `className` comes after the spread and goes through `styles.base`, so a caller adds to the
  // classes instead of replacing them.
  return (
    <AlertDialog.Portal>
      <AlertDialog.Overlay className={cn(scrimClasses)} />
      <SivoInternalModalContent
        as={AlertDialog.Content}
        {...contentProps}
        className={styles.base({ className })}
      >
        <div className={styles.body()}>{children}</div>
      </SivoInternalModalContent>
    </AlertDialog.Portal>
  )
}

export function SivoAlertDialogTitle({
  className,
  ...titleProps
}: ComponentProps<typeof AlertDialog.Title>) {
  // Radix labels the dialog with this element, so a dialog without it has no name for a screen
  // reader.
  return (
    <AlertDialog.Title
      {...titleProps}
      className={cn(stickyHeaderClasses, "text-title-sm", className)}
    />
  )
}

export function SivoAlertDialogDescription({
  className,
  ...descriptionProps
}: ComponentProps<typeof AlertDialog.Description>) {
  return (
    <AlertDialog.Description
      {...descriptionProps}
      className={cn("text-ui-md text-muted", className)}
    />
  )
}

/** Has the focus when the dialog opens, so that a key pressed too early does no harm. */
export function SivoAlertDialogCancel(props: SivoButtonProps) {
  // `asChild` puts the closing behaviour on the `SivoButton` instead of a second button around it.
  return (
    <AlertDialog.Cancel asChild>
      <SivoButton variant="secondary" {...props} />
    </AlertDialog.Cancel>
  )
}

export function SivoAlertDialogAction(props: SivoButtonProps) {
  // The button's own click handler runs before that of Radix, so calling `preventDefault` in it
  // keeps the dialog open.
  return (
    <AlertDialog.Action asChild>
      <SivoButton {...props} />
    </AlertDialog.Action>
  )
}

/*
 * Builds a drawer on the Radix dialog: the root holds the open state, and the content brings
 * scrim, panel and grip through a portal. The root also marks the page behind while the drawer is
 * open, and passes `autoFocus` down by context, because the focus is handled in the content.
 * Closing by the grip goes through `Dialog.Close`, so it reaches `onOpenChange` like other ways of
 * closing.
 */
import { Dialog } from "radix-ui"
import { createContext, useContext, useMemo, useState, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { useRootMark } from "../kit/useRootMark.ts"
import { SivoFlex, type SivoFlexProps } from "../layout/SivoFlex.tsx"
import { SivoGrid, type SivoGridProps } from "../layout/SivoGrid.tsx"
import { SivoInternalModalContent } from "../overlay/SivoInternalModalContent.tsx"
import { SivoInternalOverlayScrim } from "../overlay/SivoInternalOverlayParts.tsx"
import { SivoDrawerGrip } from "./SivoDrawerGrip.tsx"
import "./drawer.css"

export {
  SivoInternalOverlayDescription as SivoDrawerDescription,
  SivoInternalOverlayScrim as SivoDrawerOverlay,
  SivoInternalOverlayTitle as SivoDrawerTitle
} from "../overlay/SivoInternalOverlayParts.tsx"

interface DrawerOptions {
  /** The focus moves into the drawer when it opens. */
  readonly autoFocus: boolean
}

const DrawerContext = createContext<DrawerOptions>({ autoFocus: true })

export interface SivoDrawerProps
  extends Partial<DrawerOptions>, ComponentProps<typeof Dialog.Root> {
  /** The page behind steps back while the drawer is open. */
  readonly shouldScaleBackground?: boolean
}

/** A panel that rises over the page from the lower edge of the window. */
export function SivoDrawer({
  shouldScaleBackground = true,
  autoFocus = true,
  onOpenChange,
  ...rootProps
}: SivoDrawerProps) {
  // A copy of the state that Radix keeps when the owner passes no `open`; without it the mark on
  // the page could not follow an uncontrolled drawer.
  const [isOpenByItself, setIsOpenByItself] = useState(rootProps.defaultOpen ?? false)
  // A passed `open` wins, even `false`. If the owner ignores a request to close, the drawer and
  // its mark both stay.
  const isOpen = rootProps.open ?? isOpenByItself
  useRootMark("data-is-under-drawer", shouldScaleBackground && isOpen)
  // Keeps the same object between renders, so that readers of the context do not render again
  // without a change.
  const options = useMemo(() => ({ autoFocus }), [autoFocus])
  return (
    <DrawerContext value={options}>
      <Dialog.Root
        {...rootProps}
        onOpenChange={(opens) => {
          // Noted before the owner is told, and harmless when the owner controls `open`, since the
          // copy is then not read.
          setIsOpenByItself(opens)
          onOpenChange?.(opens)
        }}
      />
    </DrawerContext>
  )
}

export const SivoDrawerClose = Dialog.Close

export function SivoDrawerContent({
  onOpenAutoFocus,
  className,
  children,
  ...contentProps
}: ComponentProps<typeof Dialog.Content>) {
  const { autoFocus } = useContext(DrawerContext)
  // The grip must be a direct child of the content, because it moves its `parentElement`. It
  // stands beside the scrolling `div`, so it stays in place while the content scrolls. The
  // transition on `translate` lets the drawer glide back once the grip removes its inline styles.
  return (
    <Dialog.Portal>
      <SivoInternalOverlayScrim />
      <SivoInternalModalContent
        {...contentProps}
        onOpenAutoFocus={(event) => {
          // The handler of the caller runs first and sees the event untouched; then the default
          // move of the focus is called off if `autoFocus` is false.
          onOpenAutoFocus?.(event)
          if (!autoFocus) event.preventDefault()
        }}
        className={cn(
          "fixed inset-x-0 bottom-0 z-dialog mx-auto flex max-h-[calc(100dvh-48px)] w-160 max-w-full",
          "rounded-t-dialog bg-overlay pt-7 text-ui-sm text-default ring-1 ring-darker shadow-dialog",
          "outline-none",
          "transition-[translate] duration-base [--slide-from:0_100%]",
          "motion-safe:data-[state=open]:animate-slide-in",
          "motion-safe:data-[state=closed]:animate-fade-out",
          className
        )}
      >
        <div className="flex flex-1 flex-col gap-4 overflow-y-auto px-5 pb-5">{children}</div>
        <SivoDrawerGrip />
      </SivoInternalModalContent>
    </Dialog.Portal>
  )
}

export function SivoDrawerHeader({ className, ...gridProps }: SivoGridProps) {
  return (
    <SivoGrid gap={1.5} {...gridProps} className={cn("text-center sm:text-start", className)} />
  )
}

/**
 * `mt-auto` pushes the footer to the lower edge when the drawer is taller than its content.
 */
export function SivoDrawerFooter({ className, ...flexProps }: SivoFlexProps) {
  return <SivoFlex direction="column" gap={2} {...flexProps} className={cn("mt-auto", className)} />
}

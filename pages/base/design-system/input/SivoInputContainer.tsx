/*
 * Builds the frame that an input shares with its icons and buttons. The container works out the
 * classes of all its parts once, from its variant and size, and passes them down by context; each
 * part picks its own slot from there. So the parts need no size of their own, but they have to
 * stand inside a container.
 */
import { useMemo, type ComponentProps, type MouseEvent } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { InputContainerContext } from "./InputContainerContext.ts"
import { inputContainerVariants } from "./inputVariants.ts"

export interface SivoInputContainerProps
  extends ComponentProps<"div">, VariantProps<typeof inputContainerVariants> {}

/** One edge around an input and the icons and buttons that belong to it. */
export function SivoInputContainer({
  variant,
  size,
  className,
  ...elementProps
}: SivoInputContainerProps) {
  const styles = inputContainerVariants({ variant, size })
  // The context value stays the same object while `styles` does, which spares the parts a render.
  const context = useMemo(() => ({ styles }), [styles])
  // A caller's own `onMouseDown` replaces `focusInput`, as it is spread later. The class comes
  // last because it already includes the caller's.
  return (
    <InputContainerContext value={context}>
      <div onMouseDown={focusInput} {...elementProps} className={styles.base({ className })} />
    </InputContainerContext>
  )
}

/** A press beside the text, on the edge or an icon, is meant for the input. */
function focusInput(event: MouseEvent<HTMLDivElement>): void {
  // These take their presses themselves, also when the target is an icon within a button.
  if ((event.target as Element).closest("input, button, a")) return
  // Without this the browser would move the focus after the handler has run, and take it from the
  // input again.
  event.preventDefault()
  event.currentTarget.querySelector("input")?.focus()
}

export interface SivoInputIconProps {
  readonly icon: IconComponent
  readonly className?: string | undefined
}

export function SivoInputLeadIcon({ icon: Icon, className }: SivoInputIconProps) {
  const { styles } = useRequiredContext(
    InputContainerContext,
    "SivoInputLeadIcon must be used within an InputContainer"
  )
  return (
    <Icon
      aria-hidden
      className={styles.leadIcon({ className })}
      {...getDesignSystemInspectorAttrs("InputLeadIcon")}
    />
  )
}

/**
 * Its slot has the same classes as that of the lead icon: it stands at the end only by its place
 * among the children.
 */
export function SivoInputTailIcon({ icon: Icon, className }: SivoInputIconProps) {
  const { styles } = useRequiredContext(
    InputContainerContext,
    "SivoInputTailIcon must be used within an InputContainer"
  )
  return (
    <Icon
      aria-hidden
      className={styles.tailIcon({ className })}
      {...getDesignSystemInspectorAttrs("InputTailIcon")}
    />
  )
}

/** A small button at the end of an input, such as the one that empties it. */
export function SivoInputTailButton({ className, ...buttonProps }: SivoButtonProps) {
  const { styles } = useRequiredContext(
    InputContainerContext,
    "SivoInputTailButton must be used within an InputContainer"
  )
  // The caller can replace `type` and `variant`. The default type keeps a press from submitting a
  // form around it.
  return (
    <SivoButton
      type="button"
      variant="none"
      {...buttonProps}
      className={styles.tailButton({ className })}
    />
  )
}

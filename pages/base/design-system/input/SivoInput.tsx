/*
 * Draws a text input that fits itself to its surroundings: alone it has an edge of its own, within
 * a container it leaves that to the container.
 */
import { useContext, useImperativeHandle, useRef, type ComponentProps } from "react"
import { useControlTexts } from "../field/controlTexts.ts"
import type { VariantProps } from "../kit/tv.ts"
import { InputContainerContext } from "./InputContainerContext.ts"
import { inputVariants } from "./inputVariants.ts"
import { useInputAutofocusHandler } from "./useInputAutofocusHandler.ts"
import "./input.css"

export interface SivoInputProps
  extends
    Omit<ComponentProps<"input">, "size">,
    Pick<VariantProps<typeof inputVariants>, "variant" | "size"> {
  /**
   * Wins over `disabled` when both are given.
   */
  readonly isDisabled?: boolean | undefined
}

export function SivoInput({
  variant,
  size,
  disabled,
  isDisabled = disabled,
  autoFocus,
  className,
  ref,
  ...inputProps
}: SivoInputProps) {
  const isInContainer = useContext(InputContainerContext) !== null
  const inputRef = useRef<HTMLInputElement>(null)
  // The component needs the element itself for the autofocus, so the caller's ref is handed the
  // same one.
  useImperativeHandle(ref, () => inputRef.current as HTMLInputElement, [])
  // `autoFocus` was taken out of the props above, so this hook alone sets the focus.
  useInputAutofocusHandler(inputRef, autoFocus)
  return (
    <input
      {...inputProps}
      {...useControlTexts(inputProps)}
      disabled={isDisabled}
      ref={inputRef}
      className={inputVariants({
        variant: variant ?? (isInContainer ? "unstyled" : undefined),
        size,
        className
      })}
    />
  )
}

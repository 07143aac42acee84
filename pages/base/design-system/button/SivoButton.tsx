/*
 * Renders a button or a link from one set of props, and wraps it in a tooltip when it has one to
 * show. Variant and size come from the props first, then from a surrounding group. The computed
 * styles pass down through a context to the icons among the children. Being busy and being
 * disabled both replace the click handler, but differ in whether the element keeps the focus.
 */
import {
  useContext,
  useMemo,
  type AnchorHTMLAttributes,
  type ButtonHTMLAttributes,
  type MouseEvent,
  type Ref
} from "react"
import type { IconComponent } from "../icons/IconComponent.ts"
import { createSlotLists } from "../kit/slots.ts"
import type { VariantProps } from "../kit/tv.ts"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { withShrinkingText } from "../text/withShrinkingText.tsx"
import {
  HasTooltipsContext,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../tooltip/SivoTooltip.tsx"
import { ButtonContext, ButtonGroupContext } from "./ButtonContext.ts"
import { buttonVariants } from "./buttonVariants.ts"
import { SivoButtonTooltip, type SivoButtonTooltipProps } from "./SivoButtonTooltip.tsx"

type LinkProps = Pick<AnchorHTMLAttributes<HTMLElement>, "href" | "target" | "rel" | "download">

export interface SivoButtonProps
  extends VariantProps<typeof buttonVariants>, LinkProps, ButtonHTMLAttributes<HTMLElement> {
  readonly icon?: IconComponent | undefined
  /**
   * Wins over the native disabled when both are given, even if it is false.
   */
  readonly isDisabled?: boolean | undefined
  /** Shows a loader and takes no press, but keeps its look and the focus. */
  readonly isLoading?: boolean | undefined
  readonly ref?: Ref<HTMLElement> | undefined
}

/** A button, or with `href` a link that looks like one. A mere icon tells its name as its tooltip. */
export function SivoButton({
  variant,
  size,
  mode,
  shape,
  inverted,
  icon: Icon,
  disabled,
  isDisabled = disabled,
  isLoading = false,
  className,
  onClick,
  children,
  ...elementProps
}: SivoButtonProps) {
  const group = useContext(ButtonGroupContext)
  // The variant is applied here and not at the base slot, because the icons inside share these
  // styles through the context.
  const styles = buttonVariants({ variant: variant ?? group?.variant })
  const context = useMemo(() => ({ styles }), [styles])
  // Picks the first tooltip out of the children; it is undefined if there is none.
  const [tooltip] = createSlotLists(children, { tooltip: SivoButtonTooltip }).tooltip
  const hasTooltips = useContext(HasTooltipsContext)
  // An icon without visible text gets a tooltip from its label, unless a title already makes the
  // browser show one.
  const isNameless = mode === "icon-only" && hasTooltips && elementProps.title === undefined

  // The cast lets one piece of JSX serve both elements.
  const Element = (elementProps.href === undefined ? "button" : "a") as "button"
  // The order of the spreads counts. A caller's type replaces the default, while the switched-off
  // attributes come later and so remove a caller's href. Busy sets aria-disabled alone, which
  // leaves the element focusable.
  const button = (
    <Element
      // Else it would send the form that it stands in.
      type={elementProps.href === undefined ? "button" : undefined}
      {...(elementProps as ButtonHTMLAttributes<HTMLButtonElement>)}
      {...(isDisabled && switchedOff(Element))}
      {...(isLoading && { "aria-busy": true, "aria-disabled": true })}
      onClick={isLoading || isDisabled ? preventPress : onClick}
      className={styles.base({ size: size ?? group?.size, mode, shape, inverted, className })}
    >
      {isLoading ? (
        <SivoLoader size="xs" variant="currentColor" aria-hidden />
      ) : (
        Icon && <Icon aria-hidden className={styles.asideIcon()} />
      )}
      {mode !== "icon-only" && (
        <ButtonContext value={context}>{withShrinkingText(children)}</ButtonContext>
      )}
    </Element>
  )
  const name = isNameless ? elementProps["aria-label"] : undefined
  // An icon without an aria-label has nothing to tell, so it stays a bare button.
  if (!tooltip && name === undefined) return button
  const { delayDuration: _, ...contentProps } = (tooltip?.props ?? {
    children: name
  }) as SivoButtonTooltipProps
  // With asChild the button itself is the trigger, so no second element is put around it.
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>{button}</SivoTooltipTrigger>
      <SivoTooltipContent {...contentProps} />
    </SivoTooltip>
  )
}

/** A link cannot be disabled; without an address it leads nowhere. */
function switchedOff(element: string) {
  // An anchor without href loses its link role, so the role is given back by hand.
  return element === "button"
    ? { disabled: true }
    : { href: undefined, role: "link", "aria-disabled": true }
}

function preventPress(event: MouseEvent<HTMLElement>): void {
  // Stops a busy submit button from sending its form. The event still bubbles to handlers further
  // up.
  event.preventDefault()
}

import type { HTMLAttributes, ReactNode, Ref } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import { SivoButtonTooltip } from "../button/SivoButtonTooltip.tsx"
import { IconLink } from "../icons/actions.tsx"
import { IconBookBookmark } from "../icons/files.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconCheck } from "../icons/marks.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTooltipProvider } from "../tooltip/SivoTooltip.tsx"

/** The group of small buttons at the end of a page's top bar. */
export function SivoPageLayoutQuickActions({ children }: { readonly children?: ReactNode }) {
  return (
    <SivoTooltipProvider>
      <SivoFlex alignItems="center" gap={2} shrink={0} className="order-2 ms-auto">
        {children}
      </SivoFlex>
    </SivoTooltipProvider>
  )
}

type PopupProps = Pick<
  HTMLAttributes<HTMLElement>,
  "aria-haspopup" | "aria-expanded" | "aria-controls"
>

export interface SivoPageLayoutQuickActionProps extends PopupProps {
  /** The name of the button, and its tooltip where there is no other. */
  readonly label: string
  readonly icon: IconComponent
  readonly tooltip?: ReactNode
  /** Makes it a link, which opens in a new tab and is never off or busy. */
  readonly href?: string | undefined
  readonly onClick?: SivoButtonProps["onClick"]
  readonly isDisabled?: boolean | undefined
  readonly isLoading?: boolean | undefined
  readonly "data-state"?: string | undefined
  readonly className?: string | undefined
  readonly ref?: Ref<HTMLElement> | undefined
}

export function SivoPageLayoutQuickAction({
  label,
  icon,
  tooltip = label,
  href,
  onClick,
  className,
  ...buttonProps
}: SivoPageLayoutQuickActionProps) {
  const formProps =
    href === undefined
      ? ({ type: "button", ...buttonProps } as const)
      : { href, target: "_blank", rel: "noopener noreferrer" }
  return (
    <SivoButton
      {...formProps}
      size="sm"
      variant="ghost-muted"
      mode="icon-only"
      icon={icon}
      aria-label={label}
      onClick={onClick}
      className={className}
    >
      <SivoButtonTooltip>{tooltip}</SivoButtonTooltip>
    </SivoButton>
  )
}

export function SivoPageLayoutDocumentationAction(
  props: Omit<SivoPageLayoutQuickActionProps, "icon">
) {
  return <SivoPageLayoutQuickAction icon={IconBookBookmark} {...props} />
}

export interface SivoPageLayoutCopyLinkActionProps extends Pick<
  SivoPageLayoutQuickActionProps,
  "label" | "tooltip" | "onClick" | "isDisabled"
> {
  /** While the caller confirms that the link was copied. */
  readonly copied: boolean
}

export function SivoPageLayoutCopyLinkAction({
  copied,
  isDisabled = false,
  ...actionProps
}: SivoPageLayoutCopyLinkActionProps) {
  return (
    <SivoPageLayoutQuickAction
      {...actionProps}
      icon={copied ? IconCheck : IconLink}
      isDisabled={isDisabled || copied}
      // Off, but not pale: the check mark is an answer.
      className={copied ? "off:opacity-100" : undefined}
    />
  )
}

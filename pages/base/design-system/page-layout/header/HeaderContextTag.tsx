/*
 * Draws a small tag that is a link, a copy button or plain text, depending on which props it gets,
 * and puts a tooltip around it when there is something to say. The tooltip hands its own props to
 * the tag, which spreads them on whichever element it draws. A separate search tells a parent
 * whether such a tag stands among its children.
 */
import {
  Children,
  isValidElement,
  useEffect,
  useState,
  type HTMLAttributes,
  type ReactNode
} from "react"
import { copyTextToClipboard } from "../../clipboard/copyTextToClipboard.ts"
import { IconCopy } from "../../icons/actions.tsx"
import { IconCheck } from "../../icons/marks.tsx"
import { cn } from "../../kit/cn.ts"
import { SivoTooltip, SivoTooltipContent, SivoTooltipTrigger } from "../../tooltip/SivoTooltip.tsx"
import {
  getHeaderContextTagClickableAriaLabel,
  getHeaderContextTagCopyAriaLabel
} from "./headerContextTagLabels.ts"

interface TagProps {
  /** What the value is, such as "Project". */
  readonly title?: ReactNode
  readonly value?: ReactNode
  /** Makes the tag a link. */
  readonly href?: string | undefined
  readonly target?: string | undefined
  readonly linkAriaLabel?: string | undefined
  /** Makes the tag a button that copies this text. */
  readonly copyText?: string | undefined
  readonly copyAriaLabel?: string | undefined
}

export interface HeaderContextTagProps extends TagProps {
  readonly tooltip?: ReactNode
}

/** Says below the title where the page belongs, such as its project. */
export function HeaderContextTag({ tooltip, ...tagProps }: HeaderContextTagProps) {
  const [isTooltipOpen, setIsTooltipOpen] = useState(false)
  return (
    <HeaderContextTagTooltip content={tooltip} open={isTooltipOpen} onOpenChange={setIsTooltipOpen}>
      <Tag {...tagProps} />
    </HeaderContextTagTooltip>
  )
}

/** Whether one stands among the children, however deep. */
export function hasHeaderContextTag(children: ReactNode): boolean {
  // Goes by the elements as they are written, through fragments and wrappers alike. A tag that
  // another component draws only in its own output is not found, since nothing is rendered here.
  return Children.toArray(children).some(
    (child) =>
      isValidElement<{ readonly children?: ReactNode }>(child) &&
      (isHeaderContextTagElement(child) || hasHeaderContextTag(child.props.children))
  )
}

export interface HeaderContextTagTooltipProps {
  readonly content?: ReactNode
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
  readonly children: ReactNode
}

function HeaderContextTagTooltip({
  content,
  open,
  onOpenChange,
  children
}: HeaderContextTagTooltipProps) {
  // `false` counts as no tooltip, so a caller can write `isLong && name`. A content of 0 still
  // gets one.
  if (content === undefined || content === null || content === false) return children
  return (
    <SivoTooltip delayDuration={0} open={open} onOpenChange={onOpenChange}>
      <SivoTooltipTrigger asChild>{children}</SivoTooltipTrigger>
      <SivoTooltipContent>{content}</SivoTooltipContent>
    </SivoTooltip>
  )
}

/** `elementProps` come from the tooltip around it. */
function Tag({
  title,
  value,
  href,
  target,
  linkAriaLabel,
  copyText,
  copyAriaLabel,
  ...elementProps
}: TagProps & Omit<HTMLAttributes<HTMLElement>, "title">) {
  const [isCopied, setIsCopied] = useState(false)
  useEffect(() => {
    // The check mark goes back to the copy icon after two seconds. The cleanup stops the timer
    // when the tag is removed before that. Copying again in the meantime leaves the state as it
    // is, so the two seconds are not started anew.
    if (!isCopied) return undefined
    const timer = setTimeout(() => setIsCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [isCopied])

  // Asks whether a prop was given, not whether it has text, just as the branches below do, so the
  // hover style and the element always agree.
  const isPressable = href !== undefined || copyText !== undefined
  const className = cn(
    "inline-flex h-5 items-center gap-1 rounded-xs bg-muted px-1.5 text-ui-xs text-default no-underline",
    isPressable && "transition-colors hover:bg-state-pressed"
  )
  const text = (
    <>
      {title && <span className="text-subtle">{title}</span>}
      {value}
    </>
  )
  // Comes before the copy button: a tag with both `href` and `copyText` is a link and copies
  // nothing.
  if (href !== undefined) {
    return (
      <a
        {...elementProps}
        href={href}
        target={target}
        rel={target === "_blank" ? "noopener noreferrer" : undefined}
        aria-label={getHeaderContextTagClickableAriaLabel({ linkAriaLabel, target, title, value })}
        className={className}
      >
        {text}
      </a>
    )
  }
  if (copyText !== undefined) {
    // Follows the result of the last copy, which the click handler puts into the state once the
    // clipboard has answered.
    const CopyIcon = isCopied ? IconCheck : IconCopy
    return (
      <button
        {...elementProps}
        type="button"
        aria-label={getHeaderContextTagCopyAriaLabel({ copyAriaLabel, copyText, title, value })}
        onClick={() => void copyTextToClipboard(copyText).then(setIsCopied)}
        className={className}
      >
        {text}
        <CopyIcon size={12} aria-hidden className="text-muted" />
      </button>
    )
  }
  return (
    <span {...elementProps} className={className}>
      {text}
    </span>
  )
}

function isHeaderContextTagElement(element: { readonly type: unknown }): boolean {
  // Compares the component itself and not a name, so a wrapper around the tag does not match; it
  // is found only if the tag stands in the wrapper's children.
  return element.type === HeaderContextTag
}

/*
 * Shows the text under a page title in one of three forms: a placeholder when the skeleton hook
 * asks for one, a field to write in, or a plain paragraph cut to fit. The `editable` flag chooses
 * between the last two and is taken off before the remaining props are passed on. Both share one
 * muted text style and one limit of 240.
 */
import type { HTMLAttributes } from "react"
import { cn } from "../../kit/cn.ts"
import { SivoSkeleton } from "../../loading/SivoSkeleton.tsx"
import { SivoTextTruncator } from "../../text/SivoTextTruncator.tsx"
import { typographyVariants } from "../../text/typographyVariants.ts"
import { useIsPageLayoutSkeleton } from "../PageLayoutContext.ts"
import { EditableText, type EditableTextProps } from "./EditableText.tsx"
import { HEADER_SKELETON_CLASS } from "./headerSkeletonClass.ts"
import { removeClassName } from "./removeClassName.ts"

const HEADER_DESCRIPTION_MAX_LENGTH = 240
const textClasses = typographyVariants({ size: "sm", variant: "muted" })

interface StaticDescriptionProps extends HTMLAttributes<HTMLElement> {
  readonly children?: string | undefined
}

export type HeaderDescriptionProps = { readonly skeleton?: boolean | undefined } & (
  | ({ readonly editable?: false | undefined } & StaticDescriptionProps)
  | ({ readonly editable: true } & EditableTextProps)
)

export function HeaderDescription({ skeleton, ...props }: HeaderDescriptionProps) {
  if (useIsPageLayoutSkeleton(skeleton)) {
    return <SivoSkeleton className={HEADER_SKELETON_CLASS.description} />
  }
  if (props.editable) {
    const { editable: _, ...fieldProps } = props
    return <HeaderDescriptionEditable {...fieldProps} />
  }
  const { editable: _, ...textProps } = props
  return <HeaderDescriptionStatic {...textProps} />
}

/**
 * The default `""` matters when no children are given: `Array.from(undefined)` would throw in the
 * cut below.
 */
function HeaderDescriptionStatic({ children = "", ...textProps }: StaticDescriptionProps) {
  return (
    <SivoTextTruncator
      {...removeClassName(textProps)}
      tag="p"
      lines={2}
      className={cn("max-w-measure", textClasses)}
    >
      {enforceHeaderDescriptionMaxLength(children)}
    </SivoTextTruncator>
  )
}

/**
 * The limit stands before the spread, so a caller's own `maxLength` wins; the class stands after
 * it, so a caller's `className` is overwritten.
 */
function HeaderDescriptionEditable(props: EditableTextProps) {
  return (
    <EditableText maxLength={HEADER_DESCRIPTION_MAX_LENGTH} {...props} className={textClasses} />
  )
}

/**
 * `Array.from` steps by code point: 239 letters and one emoji of two code units make 240 entries,
 * so the emoji stays whole although the string's `length` is 241.
 */
function enforceHeaderDescriptionMaxLength(text: string): string {
  // By characters, not by code units: half of an emoji shows as a broken one.
  return Array.from(text).slice(0, HEADER_DESCRIPTION_MAX_LENGTH).join("")
}

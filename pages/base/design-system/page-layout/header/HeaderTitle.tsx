/*
 * Renders the page's main heading as a placeholder, as plain text or as an editable field, and
 * stays an `h1` in both text forms. The page header also reads this element's props directly,
 * `value` when editable and `children` otherwise, to repeat the title in the top bar.
 */
import { SivoSkeleton } from "../../loading/SivoSkeleton.tsx"
import { SivoTypographyH1, type SivoTextProps } from "../../text/SivoTypography.tsx"
import { typographyVariants } from "../../text/typographyVariants.ts"
import { useIsPageLayoutSkeleton } from "../PageLayoutContext.ts"
import { EditableText, type EditableTextProps } from "./EditableText.tsx"
import { HEADER_SKELETON_CLASS } from "./headerSkeletonClass.ts"
import { removeClassName } from "./removeClassName.ts"

export type HeaderTitleProps = { readonly skeleton?: boolean | undefined } & (
  | ({ readonly editable?: false | undefined } & SivoTextProps)
  | ({ readonly editable: true } & EditableTextProps)
)

/**
 * The hook runs before any return, so the order of hooks is the same whichever form is drawn.
 */
export function HeaderTitle({ skeleton, ...props }: HeaderTitleProps) {
  if (useIsPageLayoutSkeleton(skeleton)) {
    return <SivoSkeleton className={HEADER_SKELETON_CLASS.title} />
  }
  if (props.editable) {
    const { editable: _, ...fieldProps } = props
    return <HeaderTitleEditable {...fieldProps} />
  }
  const { editable: _, ...textProps } = props
  return <HeaderTitleStatic {...textProps} />
}

/**
 * Size and weight come before the spread and can be overridden by the caller; `className` is
 * stripped and cannot.
 */
function HeaderTitleStatic(props: SivoTextProps) {
  return <SivoTypographyH1 size="2xl" weight="medium" {...removeClassName(props)} />
}

function HeaderTitleEditable(props: EditableTextProps) {
  return (
    <h1>
      <EditableText
        {...props}
        className={typographyVariants({ size: "2xl", weight: "medium", className: "voice-page" })}
      />
    </h1>
  )
}

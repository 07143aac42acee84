/*
 * Draws a text area for a comment on a reaction, with a count such as 12/500 below it. The count
 * and the browser's limit both measure UTF-16 units, so many an emoji takes two of the 500.
 */
import type { ComponentProps } from "react"
import { SivoTextarea } from "../../../base/design-system/index.ts"

export const MAX_REACTION_COMMENT_LENGTH = 500

interface ReactionCommentFieldProps {
  /** As the form binds it. */
  readonly field: ComponentProps<"textarea"> & { readonly value: string }
  readonly label: string
  readonly placeholder: string
}

/** What somebody adds to a reaction in own words. */
export function ReactionCommentField({ field, label, placeholder }: ReactionCommentFieldProps) {
  // The form's props are spread first, so the label, placeholder, limit and class set here win
  // over them.
  return (
    <div>
      <SivoTextarea
        {...field}
        aria-label={label}
        placeholder={placeholder}
        maxLength={MAX_REACTION_COMMENT_LENGTH}
        className="resize-none"
      />
      <p className="mt-1 text-end text-ui-xs text-muted">
        {field.value.length}/{MAX_REACTION_COMMENT_LENGTH}
      </p>
    </div>
  )
}

import { useMemo } from "react"
import { AnnotationList, type AnnotationListProps } from "./AnnotationList.tsx"
import { toCommentView } from "./AnnotationView.ts"
import { readReviewComments } from "./readReviewComments.ts"

export interface AnnotationCardsProps extends Pick<
  AnnotationListProps,
  "translations" | "className"
> {
  /** As the message holds them. */
  readonly comments: readonly unknown[]
}

/** The comments that went with a message, to be read. */
export function AnnotationCards({ comments, ...list }: AnnotationCardsProps) {
  const items = useMemo(() => readReviewComments(comments).map(toCommentView), [comments])
  return <AnnotationList items={items} {...list} />
}
